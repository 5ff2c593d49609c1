/*
 * Each late frame the component picks one of four colours from the state of the button and writes
 * it to the sprite beside it; Of finds the component or adds it.
 */
#include "game/ui/themes/ButtonColours.h"

#include <algorithm>

#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ButtonColours, Component)
void ButtonColours::Describe(ClassTable<ButtonColours>& t) {
  t.Field("normal", &ButtonColours::normal).Field("hover", &ButtonColours::hover);
  t.Field("pressed", &ButtonColours::pressed).Field("disabled", &ButtonColours::disabled);
}

ButtonColours& ButtonColours::Of(Button& button) {
  if (auto* known = button.Get<ButtonColours>()) return *known;
  // Both tints go back to the default colour so that they don't mix with the colours set here.
  button.pressTint = button.offTint = Colour();
  auto* made = button.Owner()->Add<ButtonColours>();
  if (auto* face = button.Get<Sprite>()) made->normal = face->colour;
  return *made;
}

void ButtonColours::OnLateFrame() {
  auto* button = Get<Button>();
  auto* face = Get<Sprite>();
  if (!button || !face) return;
  // Disabled wins over pressed, and pressed over hover.
  Colour c = !button->IsUsable()            ? disabled
             : button->IsPressed()          ? pressed
             : Pointer::Hovered() == button ? hover
                                            : normal;
  // A channel of 1.2 is written as 1.
  face->colour = {std::min(c.r, 1.f), std::min(c.g, 1.f), std::min(c.b, 1.f), std::min(c.a, 1.f)};
}
