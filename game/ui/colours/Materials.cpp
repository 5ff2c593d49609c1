/*
 * Finds the widgets that share a picture, and sets a widget's colour or drawing depth.
 */
#include "game/ui/colours/Materials.h"

#include "runtime/motion/MovingField.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Sprite.h"

std::vector<Widget*> Materials::Users(const Object* object, bool shared) {
  Widget* own = object->Get<Widget>();
  if (!own) return {};
  std::vector<Widget*> users{own};
  auto* sprite = dynamic_cast<Sprite*>(own);
  if (!shared || !sprite) return users;
  // Inactive sprites count too, so they already match when they are shown.
  for (Sprite* other : Scenes::FindAll<Sprite>(Inactive::Include)) {
    if (other != sprite && other->Picture() == sprite->Picture()) users.push_back(other);
  }
  return users;
}

void Materials::SetColour(Widget* widget, std::string_view property, Colour colour) {
  // If the property gives no usable field, the widget's plain colour is set instead.
  if (MovingField field(widget, property); field) {
    field.Set({colour.r, colour.g, colour.b, colour.a});
  } else {
    widget->colour = colour;
  }
}

void Materials::Sort(Widget* widget, std::string_view layer, int order) {
  constexpr int kForeground = 1000;
  // Order 5 gives 1005 in the foreground and 5 in other layers.
  widget->depth = order + (layer == "foreground" ? kForeground : 0);
}
