#pragma once
// The way to the bonus wheel: a countdown that turns into a call to spin, and a badge for the power
// that shortens the wait. <Object base="wheel/Button"/>
#include <string>

#include "core/DateTime.h"
#include "game/app/time/FrameSkipper.h"
#include "runtime/scene/Event.h"

class Label;

class BonusWheelButton : public FrameSkipper {
 public:
  static void Describe(ClassTable<BonusWheelButton>& t);
  static std::string Clock(TimeSpan left);  // "3:59:07"

  void UpdateLogic() override;
  void OnCreated() override;
  void OnEnabled() override { UpdateLogic(); }

 private:
  void ButtonClicked();
  Routine AwaitReturn(Ref<Component> window);

  Ref<Object> button, timerGroup, notifierIcon;
  Ref<Label> timerLabel;
  Ref<Object> powerGroup, x2hourPowerObject;  // either may be missing
  // In a window it takes the place of the house's free credits, and the wheel opens over that
  // window.
  bool standsInWindow = false;
  Event onReturn;  // from there
};
