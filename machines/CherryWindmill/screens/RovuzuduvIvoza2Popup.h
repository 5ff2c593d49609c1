#pragma once
// Cherry Windmill's wheel. After its stop a sign tells the prize, and coins fall as it leaves.
#include "game/machine_screens/base/TapToSpinWheel.h"

class RovuzuduvIvoza2Popup : public TapToSpinWheel {
 public:
  static void Describe(ClassTable<RovuzuduvIvoza2Popup>& t);

  Ref<Object> spinBtn, spinButtonTransform;
  Ref<Tweener> spinButtonAlphaTween;
  Ref<Object> minigameValueGo;
  Ref<Label> minigameValueLabel;
  Ref<Tweener> minigameValueTweenPosition;
  Ref<BaseLightEffects> minigameValueLightEffects;

  void OnDisabled() override;

 private:
  std::vector<Decimal> Amounts() const override;
  int WinningWedge() const override;
  Routine OfferButton() override;
  Routine AnswerButton() override;
  Routine CloseWheel() override;
  void ShowMinigameValueGo();
};
