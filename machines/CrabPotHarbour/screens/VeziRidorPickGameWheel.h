#pragma once
// Crab Pot Harbour. The wheel that a pick of the bonus game may reveal. The rules have chosen its
// wedge and counted it into the bonus already:
//
//   VeziRidorPickGameWheel::Show(machine.wheelValues, machine.wheelResultIndex, [] { PickOn(); });
#include <functional>

#include "game/machine_screens/base/TapToSpinWheel.h"

class Button;

class VeziRidorPickGameWheel : public TapToSpinWheel {
 public:
  static void Describe(ClassTable<VeziRidorPickGameWheel>& t);
  // Queues it. The values are coins, and as many at every showing.
  static void Show(std::vector<Decimal> wheelValues, int wheelResultIndex,
                   std::function<void()> finished);

  Ref<Button> spinButton;
  Ref<Label> spinButtonText1, spinButtonText2;
  std::function<void()> WheelfinishCallback;  // just before it closes

  void OnEnabled() override;

 private:
  std::vector<Decimal> Amounts() const override { return wheelValues_; }
  int WinningWedge() const override { return wheelResultIndex_; }
  Routine OfferButton() override;
  Routine AnswerButton() override;
  Routine CloseWheel() override;
  void ToggleSpinButton(bool active);

  std::vector<Decimal> wheelValues_;
  int wheelResultIndex_ = 0;
};
