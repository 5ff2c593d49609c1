#pragma once
// Gives the widget of a button a colour for each of its states, in place of the button's own tints.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Button;

class ButtonColours : public Component {
 public:
  static void Describe(ClassTable<ButtonColours>& t);
  static ButtonColours& Of(Button& button);  // added on first use, in the colour that it has
  Colour normal, hover, pressed, disabled;
  void OnLateFrame() override;
};
