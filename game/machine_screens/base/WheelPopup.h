#pragma once
// The window of a machine's prize wheel. It grants nothing: the rules have drawn the prize before.
#include "runtime/scene/Component.h"

class WheelPopup : public Component {
 protected:
  static Routine PressedByKeyOrAutospin();  // the wheel's button
  static void RevealSpinWin();  // the balance and the win label have waited for the wheel
};
