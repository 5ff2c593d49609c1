#pragma once
// What artists call a material is here a widget's picture with its colours: all sprites that show
// one picture share it.
#include <string_view>
#include <vector>

#include "runtime/widgets/Widget.h"

namespace Materials {
// The object's widget, or with `shared` every one that has its material; none without a widget.
std::vector<Widget*> Users(const Object* object, bool shared);
// A property is a colour field of the widget, such as "bottom"; any other name means its colour.
void SetColour(Widget* widget, std::string_view property, Colour colour);
// The layer "foreground" lies before all else in the same panel.
void Sort(Widget* widget, std::string_view layer, int order);
}  // namespace Materials
