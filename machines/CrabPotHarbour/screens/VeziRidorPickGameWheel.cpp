/*
 * Runs the bonus wheel as a popup and returns control to the pick game once the wheel has been
 * seen. Show hands the coin values, the wedge chosen beforehand and a callback to the window, and
 * the base class gets the first two through Amounts and WinningWedge. The other overrides switch
 * the button on and off around the tap and, at the end, bring in the coins and call back.
 */
#include "machines/CrabPotHarbour/screens/VeziRidorPickGameWheel.h"

#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(VeziRidorPickGameWheel, TapToSpinWheel)
void VeziRidorPickGameWheel::Describe(ClassTable<VeziRidorPickGameWheel>& t) {
  using W = VeziRidorPickGameWheel;
  t.Field("spinButton", &W::spinButton);
  t.Field("spinButtonText1", &W::spinButtonText1).Field("spinButtonText2", &W::spinButtonText2);
}

void VeziRidorPickGameWheel::Show(std::vector<Decimal> wheelValues, int wheelResultIndex,
                                  std::function<void()> finished) {
  auto* window = ConnectionlessPopupManager::EnableWindow<VeziRidorPickGameWheel>(0, true);
  window->wheelValues_ = std::move(wheelValues);
  window->wheelResultIndex_ = wheelResultIndex;
  window->WheelfinishCallback = std::move(finished);
}

void VeziRidorPickGameWheel::OnEnabled() {
  // Off before the base starts, so that no tap counts until OfferButton turns it on.
  ToggleSpinButton(false);
  TapToSpinWheel::OnEnabled();
}

void VeziRidorPickGameWheel::ToggleSpinButton(bool active) {
  spinButton->SetUsable(active);
  spinButtonText1->colour = spinButtonText2->colour =
      active ? Colour() : Colour{0.8f, 0.8f, 0.8f, 0.8f};
}

Routine VeziRidorPickGameWheel::OfferButton() {
  ToggleSpinButton(true);
  PlayButtonLoop(0.7f);
  co_return;
}

Routine VeziRidorPickGameWheel::AnswerButton() {
  ToggleSpinButton(false);
  co_return;
}

Routine VeziRidorPickGameWheel::CloseWheel() {
  co_await Seconds(1.5f);
  CoinsGroup->SetActive(true);
  co_await PlayTween(wheelTweenPosition, false, 0.7f, 1);
  co_await Seconds(1);
  // An empty std::function would throw when called, hence the test.
  if (WheelfinishCallback) WheelfinishCallback();
}
