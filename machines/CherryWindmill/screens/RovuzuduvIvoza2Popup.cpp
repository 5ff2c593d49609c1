/*
 * Runs a bonus wheel from the tap on its button to the reveal of the win. The prize is already
 * settled in the machine's minigameHitCreditValue: WinningWedge only looks up where it stands
 * among the Amounts, and the sign prints the same value. OfferButton and AnswerButton bring and
 * remove the button, and CloseWheel shows the sign and slides both it and the wheel away.
 * OnDisabled hides what the next showing must not start with.
 */
#include "machines/CherryWindmill/screens/RovuzuduvIvoza2Popup.h"

#include <algorithm>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "game/ui/wheels/LightEffects.h"
#include "machines/PierEndWheel/RovuzuduvIvozaSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(RovuzuduvIvoza2Popup, TapToSpinWheel)
void RovuzuduvIvoza2Popup::Describe(ClassTable<RovuzuduvIvoza2Popup>& t) {
  using P = RovuzuduvIvoza2Popup;
  t.Field("spinBtn", &P::spinBtn).Field("spinButtonTransform", &P::spinButtonTransform);
  t.Field("spinButtonAlphaTween", &P::spinButtonAlphaTween);
  t.Field("minigameValueGo", &P::minigameValueGo);
  t.Field("minigameValueLabel", &P::minigameValueLabel);
  t.Field("minigameValueTweenPosition", &P::minigameValueTweenPosition);
  t.Field("minigameValueLightEffects", &P::minigameValueLightEffects);
}

void RovuzuduvIvoza2Popup::OnDisabled() {
  TapToSpinWheel::OnDisabled();
  spinBtn->SetActive(false);
  minigameValueGo->SetActive(false);
}

std::vector<Decimal> RovuzuduvIvoza2Popup::Amounts() const {
  const auto* machine = dynamic_cast<RovuzuduvIvozaSlotMachine*>(&PlayedMachine());
  return machine ? machine->WheelPrizes() : std::vector<Decimal>();
}

// When two wedges hold the same prize the first one is taken, and a prize that no wedge holds
// gives wedge 0, as does an empty list.
int RovuzuduvIvoza2Popup::WinningWedge() const {
  const std::vector<Decimal> amounts = Amounts();
  const auto won = std::ranges::find(amounts, PlayedMachine().minigameHitCreditValue);
  return won == amounts.end() ? 0 : static_cast<int>(won - amounts.begin());
}

Routine RovuzuduvIvoza2Popup::OfferButton() {
  co_await Seconds(0.5f);
  spinBtn->SetActive(true);
  // Starts from nothing, so the tween to 1 makes the button grow; its loop begins only once it has
  // full size.
  spinButtonTransform->SetScale(Vec3{0, 0, 1});
  Tween::Scale(spinButtonTransform, 1, 0.5f).Ease(Ease::BackInOut).OnComplete(this, [this] {
    PlayButtonLoop();
  });
  spinButtonAlphaTween->Restart(true);
}

Routine RovuzuduvIvoza2Popup::AnswerButton() {
  spinButtonAlphaTween->PlayBackward();
  Tween::Kill(spinButtonTransform.Get());  // it may still be coming
  co_await Finished(Tween::Scale(spinButtonTransform, 0, 0.5f).Ease(Ease::BackInOut));
  spinBtn->SetActive(false);
}

Routine RovuzuduvIvoza2Popup::CloseWheel() {
  co_await Seconds(2);
  ShowMinigameValueGo();
  co_await Seconds(2);
  CoinsGroup->SetActive(true);
  co_await PlayTween(minigameValueTweenPosition, false, 0.4f);
  minigameValueGo->SetActive(false);  // a tall window would show it below
  co_await PlayTween(wheelTweenPosition, false, 0.7f);
  co_await Seconds(1);
  RevealSpinWin();
}

void RovuzuduvIvoza2Popup::ShowMinigameValueGo() {
  minigameValueGo->SetActive(true);
  minigameValueLabel->SetText(
      FormatNumber(PlayedMachine().minigameHitCreditValue, Game::numberFormatInt));
  minigameValueLightEffects->ChangeState(BaseLightEffects::STATE::REWARD);
  minigameValueLightEffects->PlayIdleAnimations();
  // Started without waiting, so its 0.6 seconds pass within the two seconds that CloseWheel then
  // waits.
  Start(PlayTween(minigameValueTweenPosition, true, 0.6f));
}
