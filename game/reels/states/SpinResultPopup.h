#pragma once
// The base of badges that show when a spin has brought something.
#include "core/Enum.h"
#include "game/reels/states/SpinListener.h"

class MachineFront;

NAMED_ENUM(VisiblityConditions, DoNothing, Show, Hide)

class SpinResultPopup : public SpinListener {
 public:
  static void Describe(ClassTable<SpinResultPopup>& t);
  Ref<Object> root;  // the badge
  VisiblityConditions spinStart = VisiblityConditions::Show, spinEnd = VisiblityConditions::Hide;
  bool tweenOnSpinStart = true, tweenOnSpinEnd = true;
  float hideDelay = 2.5f, showDelay = 0, tweenDelay = 0;

  void Show();  // if the spin has earned it
  void Hide();
  void ResetTweens();

  void OnCreated() override;
  void OnEnabled() override;
  void OnSpinStarted() override { Schedule(spinStart); }
  void OnSpinEnded() override;

 private:
  virtual bool IsEarned(const MachineFront& machine) const = 0;
  virtual bool TweensOnShow() const = 0;
  void Schedule(VisiblityConditions what);
};
