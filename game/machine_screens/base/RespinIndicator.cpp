/*
 * Swaps the control bars for the respin display when a run of respins begins, and back when it
 * ends. At a spin's end the current spin type is compared with the next token to find that change;
 * at its start a display that is still off tells of a run begun elsewhere. Both then call Refresh,
 * where shownRespins_ keeps the last count so that a rise can be told from the countdown.
 */
#include "game/machine_screens/base/RespinIndicator.h"

#include <utility>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/machines/jackpots/HoldAndRespinSlotMachine.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(RespinIndicator, BaseMachineAnimationEffects)

void RespinIndicator::Describe(ClassTable<RespinIndicator>& t) {
  using Self = RespinIndicator;
  t.Field("scaleRoot", &Self::scaleRoot).Field("respinDelay", &Self::respinDelay);
  t.Field("announcement", &Self::announcement);
  t.Field("respinsRemainingLabels", &Self::respinsRemainingLabels);
  t.Field("spinsTotalWonLabel", &Self::spinsTotalWonLabel);
}

static constexpr float kReadingSeconds = 1.5f;  // for what they have paid

void RespinIndicator::Show() {
  announcement->SetActive(true);
  scaleRoot->SetActive(true);
  for (CountUpLabel* label : spinsTotalWonLabel) label->FinishAt(0);
}

void RespinIndicator::Hide() { scaleRoot->SetActive(false); }

Decimal RespinIndicator::Total() const {
  // The cast is to a reference, so it throws on a machine of another type; an heir for such a
  // machine must override Total.
  return dynamic_cast<HoldAndRespinSlotMachine&>(PlayedMachine()).RespinTotal();
}

void RespinIndicator::OnSpinStarted(const Notification&) {
  const bool isResumed = PlayedMachine().spinType == SpinType::RESPIN && !scaleRoot->IsOn();
  if (isResumed) {
    Show();
    announcement->SetActive(false);
    GameControlUI::Instance()->HideAllControls();
    for (CountUpLabel* label : spinsTotalWonLabel) label->FinishAt(Total());
    // Taken over before Refresh, which would otherwise see a rise from the old count, say 0 to 3,
    // and celebrate a refill that did not just happen.
    shownRespins_ = PlayedMachine().GetTokenCount(SpinType::RESPIN);
  }
  Refresh();
}

void RespinIndicator::OnSpinEnded(const Notification&) {
  const bool was = PlayedMachine().spinType == SpinType::RESPIN;
  // Only a difference between the two acts: from RESPIN to RESPIN the display stays as it is and
  // just the numbers change.
  const bool will = PlayedMachine().NextToken() == SpinType::RESPIN;
  if (will && !was) {
    Show();
    GameControlUI::Instance()->HideAllControls();
    ReelsManager::Instance()->AddExtraWaitTimeAfterResults(respinDelay);
  } else if (was && !will) {
    Hide();
    GameControlUI::Instance()->ShowAllControls();
    ReelsManager::Instance()->AddExtraWaitTimeAfterResults(kReadingSeconds);
  }
  Refresh();
  if (!will) return;
  // Not at a spin's start, when the machine knows already what the reels have yet to show.
  for (CountUpLabel* label : spinsTotalWonLabel) label->SetText(Total());
}

void RespinIndicator::Refresh() {
  constexpr float kRefillSeconds = 0.6f;
  const int respins = PlayedMachine().GetTokenCount(SpinType::RESPIN);
  // The exchange stores the new count and yields the old one: 1 to 3 is a refill, 3 to 2 is not.
  const bool refilled = std::exchange(shownRespins_, respins) < respins;
  for (Label* label : respinsRemainingLabels) {
    label->SetText(Str(respins));
    if (refilled) Tween::PunchScale(label->Owner(), {0.7f, 0.7f, 0}, kRefillSeconds, 4);
  }
  if (refilled) ReelsManager::Instance()->AddExtraWaitTimeAfterResults(kRefillSeconds);
}
