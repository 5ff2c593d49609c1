#include "runtime/widgets/TapArea.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TapArea, Widget)

void TapArea::Describe(ClassTable<TapArea>&) {}

void TapArea::OnEnabled() {
  // What it covers may have been raised above its neighbours.
  for (const auto& component : Owner()->Components()) {
    Widget* other = component->AsWidget();
    if (other && depth == 0) depth = other->depth;
  }
}

Rect TapArea::Area() {
  if (size != Vec2()) return Widget::Area();
  for (const auto& component : Owner()->Components()) {
    Widget* other = component->AsWidget();
    if (!other || !other->IsOn()) continue;
    bool asksOthers = other->size == Vec2() && dynamic_cast<TapArea*>(other);  // as this one does
    if (!asksOthers) return other->Area();
  }
  return Bounds(Owner(), Owner());
}
