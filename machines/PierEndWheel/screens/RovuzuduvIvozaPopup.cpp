/*
 * Takes the bonus window from its entrance to the prize on the reels. Once enabled it fills the
 * wheel, sets it turning and lets the stop button work; a click, or else the spin routine itself,
 * brakes the wheel, and the wheel's onPunchComplete event then starts the count-up and the
 * closing. The prize is the machine's minigameHitCreditValue from start to end, so the moment of
 * the stop has no effect on it.
 */
#include "machines/PierEndWheel/screens/RovuzuduvIvozaPopup.h"

#include <algorithm>

#include "core/Random.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/ui/layout/OutOfSight.h"
#include "game/ui/text/CountUpLabel.h"
#include "game/ui/wheels/LightEffects.h"
#include "machines/PierEndWheel/RovuzuduvIvozaSlotMachine.h"
#include "machines/PierEndWheel/screens/StoppableWheelManager.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(RovuzuduvIvozaPopup, Component)
void RovuzuduvIvozaPopup::Describe(ClassTable<RovuzuduvIvozaPopup>& t) {
  using P = RovuzuduvIvozaPopup;
  t.Field("titleTweenPos", &P::titleTweenPos).Field("wheelTweenPos", &P::wheelTweenPos);
  t.Field("winGroupTweenPos", &P::winGroupTweenPos).Field("shineTweenAlpha", &P::shineTweenAlpha);
  t.Field("darkenBGTweenAlpha", &P::darkenBGTweenAlpha);
  t.Field("rovuzuduvIvoza", &P::rovuzuduvIvoza).Field("stopButton", &P::stopButton);
  t.Field("wheelLightEffects", &P::wheelLightEffects).Field("winGroup", &P::winGroup);
  t.Field("winAmountLabel", &P::winAmountLabel).Field("winLightEffects", &P::winLightEffects);
  t.Field("winAmountCountDuration", &P::winAmountCountDuration);
  t.Field("fallingCoinsEffect", &P::fallingCoinsEffect).Field("stopGroup", &P::stopGroup);
}

// Null when another machine is being played. OnEnabled tests for that before it starts the spin,
// while MarkWheelSymbol needs this machine to be the played one.
static const RovuzuduvIvozaSlotMachine* PlayedWheelMachine() {
  return dynamic_cast<RovuzuduvIvozaSlotMachine*>(&PlayedMachine());
}

// Puts the prize first, because STOP_AT_WEDGE is 0, then draws decoys without putting them back.
// With 24 decoys left, 19 are drawn to make up 20 wedges; with 12, the list ends at 13.
std::vector<Decimal> RovuzuduvIvozaPopup::GetWheelValues(const RovuzuduvIvozaSlotMachine& machine) {
  std::vector<Decimal> decoys = machine.WheelPrizes();
  // The machine's last prize is kept out of the decoys. WheelPrizes must give at least one value,
  // as pop_back on an empty vector is undefined.
  decoys.pop_back();
  // Takes out each copy of the won prize, so that it stands on the winning wedge alone.
  std::erase(decoys, machine.minigameHitCreditValue);
  std::vector<Decimal> values = {machine.minigameHitCreditValue};
  while (values.size() < NO_OF_WEDGES && !decoys.empty()) {
    const auto drawn = decoys.begin() + Random::Looks().Next(static_cast<int>(decoys.size()));
    values.push_back(*drawn);
    decoys.erase(drawn);
  }
  return values;
}

// Used twice in a spin: with zero before the wheel, which adds the win without a label, and with
// the real prize as the window closes.
void RovuzuduvIvozaPopup::MarkWheelSymbol(const Decimal& prize) {
  const RovuzuduvIvozaSlotMachine& machine = *PlayedWheelMachine();
  const int reel = machine.numberOfReels - 1;
  ReelWinCycler::Instance()->AddWinProperty({.reelSymbolPos = {{reel, machine.wheelRow}},
                                             .colour = {1, 0, 0, 1},
                                             .cyclWithOthers = false,
                                             .rewardValue = prize});
  if (prize.IsZero()) return;
  // At once: its turn among the wins may not come before the next spin.
  if (auto* box = WinBoxes::Instance()->GetWinBoxHighlighter(reel, machine.wheelRow)) {
    box->SetValue(prize, true);
    box->ShowLabel();
  }
}

void RovuzuduvIvozaPopup::OnCreated() {
  stopButton->onClick.Add(this, [this] { onStopClicked(); });
  rovuzuduvIvoza->onPunchComplete.Add(this, [this] { Start(ShowWinAmount()); });
}

void RovuzuduvIvozaPopup::OnEnabled() {
  winGroup->SetActive(false);
  stopGroup->SetActive(true);
  // Stays so until StartTheWheelSpin has filled the wheel and set it turning. An earlier click
  // would call Stop on a wheel that may have no wedges yet.
  stopButton->SetUsable(false);
  constexpr float kTopOfWheel = 500;
  BeginBelowWindow(wheelTweenPos, kTopOfWheel);
  PlayEntrance(true);
  if (PlayedWheelMachine()) Start(StartTheWheelSpin());
}

// The same tweens serve both ways: forward as the window opens, backward as it closes.
void RovuzuduvIvozaPopup::PlayEntrance(bool forward) {
  for (Tweener* tween : {titleTweenPos, wheelTweenPos, darkenBGTweenAlpha}) tween->Restart(forward);
  for (Tweener* shine : shineTweenAlpha) shine->Restart(forward);
}

Routine RovuzuduvIvozaPopup::StartTheWheelSpin() {
  co_await NextFrame();  // wheel and lights wake after their window
  const std::vector<Decimal> values = GetWheelValues(*PlayedWheelMachine());
  // The wedges are made on the first opening and refilled on later ones.
  if (rovuzuduvIvoza->wedgeDataList.empty())
    rovuzuduvIvoza->Initialize(values);
  else
    rovuzuduvIvoza->UpdateData(values);
  rovuzuduvIvoza->Spin();
  for (BaseLightEffects* lights : wheelLightEffects) lights->Idle1();
  stopButton->SetUsable(true);

  // The button already works during this wait, so the player may stop the wheel before the key or
  // autospin is asked for.
  co_await Seconds(wheelTweenPos->delay + wheelTweenPos->duration);
  co_await PressedByKeyOrAutospin();
  // Does nothing if a click came first, since that click has made the button unusable.
  onStopClicked();
}

void RovuzuduvIvozaPopup::onStopClicked() {
  // The button's state doubles as the mark that a stop is still due. It is cleared before Stop is
  // called, so a second click or the waiting routine can't brake the wheel again.
  if (!stopButton->IsUsable()) return;
  stopButton->SetUsable(false);
  rovuzuduvIvoza->Stop(STOP_AT_WEDGE);
  for (BaseLightEffects* lights : wheelLightEffects) {
    lights->ForceStopAllAnimations();
    lights->PlaySpinAnimation();
  }
}

Routine RovuzuduvIvozaPopup::ShowWinAmount() {
  stopGroup->SetActive(false);
  winGroup->SetActive(true);
  winGroupTweenPos->Restart(true);
  // Clears the amount of an earlier bonus before the group slides in.
  winAmountLabel->UiLabel()->SetText("");
  winLightEffects->Idle1();
  co_await Seconds(winGroupTweenPos->delay + winGroupTweenPos->duration + 0.1f);
  winAmountLabel->countDuration = winAmountCountDuration;
  winAmountLabel->SetText(PlayedMachine().minigameHitCreditValue, 0);
  co_await Seconds(winAmountCountDuration);
  fallingCoinsEffect->Play();
  co_await Seconds(fallingCoinsEffect->duration);
  co_await CloseWinGroup();
}

Routine RovuzuduvIvozaPopup::CloseWinGroup() {
  winLightEffects->ForceStopAllAnimations();
  winGroup->SetActive(false);
  PlayEntrance(false);
  co_await Seconds(darkenBGTweenAlpha->delay + darkenBGTweenAlpha->duration);
  // The win and the symbol's value come out after the background has cleared, so the reels don't
  // tell the prize while the wheel is still up.
  RevealSpinWin();
  MarkWheelSymbol(PlayedMachine().minigameHitCreditValue);
  SetActive(false);
}
