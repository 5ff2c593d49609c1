/*
 * Presents a jackpot win in two steps. When the engine ends the spin, the table lights the paying
 * row and copies its texts to the win panel; when the spin as a whole ends, the panel grows into
 * view with a sound. The flag hasWinToShow_ links the two steps. The panel itself must go through
 * SetupUI before TweenIn, and it ends in Hide, either by its own timer or at the start of a paid
 * spin.
 */
#include "machines/BlazingPepperBazaar/screens/DuvudidIrarezTopUI.h"

#include <utility>

#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"

REGISTER_COMPONENT(DuvudidIrarezWinInfo, BaseMachineAnimationEffects)
REGISTER_COMPONENT(DuvudidIrarezTopUI, JackpotTable)

// --- the win

void DuvudidIrarezWinInfo::Describe(ClassTable<DuvudidIrarezWinInfo>& t) {
  using Self = DuvudidIrarezWinInfo;
  t.Field("payoutGroup", &Self::payoutGroup).Field("delayDuration", &Self::delayDuration);
  t.Field("stage1Duration", &Self::stage1Duration).Field("ease1", &Self::ease1);
  t.Field("stage2Duration", &Self::stage2Duration).Field("ease2", &Self::ease2);
  t.Field("hold", &Self::hold).Call("TweenOut", &Self::TweenOut);
}

void DuvudidIrarezWinInfo::Hide() {
  Tween::Kill(Owner());
  // Drops a TweenOut that is still pending, which could otherwise close the panel of a later win
  // too early.
  CancelCalls();
  Owner()->SetScale(0);
  payoutGroup->SetActive(false);
  hold->SetActive(false);
}

void DuvudidIrarezWinInfo::SetupUI(const std::string& count, const std::string& payout) {
  Hide();
  payoutGroup->SetupUI(count, payout);
  // TweenIn reads this switch: when it is on, the panel closes by itself, as the player may not be
  // the one to start the next spin.
  hold->SetActive(IsFeatureNext() || SlotsEngine::Instance()->HasState(SlotsEngineState::AUTOSPIN));
}

void DuvudidIrarezWinInfo::TweenIn(Vec3 start, Vec3 end, bool isFreeSpin) {
  payoutGroup->SetActive(true);
  Owner()->SetWorldPosition(start);
  Tween::MoveInWorld(Owner(), end, stage1Duration).Ease(ease1);
  Tween::Scale(Owner(), 1, stage1Duration).Ease(ease1);
  constexpr float kGlance = 0.5f;
  // The time runs from the start of the growth, hence the added stage1Duration. If that is 0.4 s,
  // the panel starts to close after 0.9 s, or after 0.4 s plus delayDuration when a free spin
  // follows.
  if (hold->IsOn()) CallLater("TweenOut", stage1Duration + (isFreeSpin ? delayDuration : kGlance));
}

void DuvudidIrarezWinInfo::TweenOut() {
  Tween::Complete(Owner());  // a quick player finds it still growing
  // Only the height shrinks, so the panel folds flat; Hide then brings the whole scale to 0, from
  // which the next TweenIn grows.
  Tween::Scale(Owner(), Vec3{1, 0, 1}, stage2Duration).Ease(ease2).OnComplete(this, [this] {
    Hide();
  });
}

void DuvudidIrarezWinInfo::OnSpinStarted(const Notification&) {
  // payoutGroup is active only between TweenIn and Hide, so a panel that is not out is left alone.
  // During free spins, closing is left to the timer.
  if (PlayedMachine().spinType != SpinType::FREESPIN && payoutGroup->IsActive()) TweenOut();
}

// --- the table

void DuvudidIrarezTopUI::Describe(ClassTable<DuvudidIrarezTopUI>& t) {
  using Self = DuvudidIrarezTopUI;
  t.Field("winGroup", &Self::winGroup).Field("animEndPosition", &Self::animEndPosition);
  t.Field("jackpotSound", &Self::jackpotSound);
}

void DuvudidIrarezTopUI::OnSpinStarted(const Notification&) {
  HideHighlights();
  UpdateUI();
}

void DuvudidIrarezTopUI::OnBetSelectionChange(const Notification&) {
  HideHighlights();
  UpdateUI();
}

// The pool is empty by now, but its row still shows what it paid.
void DuvudidIrarezTopUI::OnSlotsEngine_SpinEnded(const Notification&) {
  const std::optional<int> pool = PoolsMachine().WonPool();
  // Null if no pool was won, if the bet does not qualify or if the table has no row for that pool;
  // nothing is then shown at either step.
  JackpotPayoutGroup* row = pool && betIsEligible() ? GroupOf(*pool) : nullptr;
  hasWinToShow_ = row && PlayedMachine().finalCreditPayout.Sign() > 0;
  if (!hasWinToShow_) return;
  row->Win(true);
  winGroup->SetupUI(row->GetMultiplier(), row->GetPayout());
}

void DuvudidIrarezTopUI::OnSpinEnded(const Notification&) {
  // Reads and clears the flag in one go, so that each win is presented once.
  if (!std::exchange(hasWinToShow_, false)) return;
  const Vec3 place = animEndPosition->WorldPosition();
  // Start and end are the same place, so the panel grows where it stands and does not travel.
  winGroup->TweenIn(place, place, PlayedMachine().NextToken() == SpinType::FREESPIN);
  Sound::Play(jackpotSound);
}
