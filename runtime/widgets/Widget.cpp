#include "runtime/widgets/Widget.h"

#include <algorithm>
#include <cmath>

#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(Widget, Component)

void Widget::Describe(ClassTable<Widget>& t) {
  t.Field("depth", &Widget::depth).Field("colour", &Widget::colour);
  t.Field("alpha", &Widget::Alpha, &Widget::SetAlpha);
  t.Field("size", &Widget::size).Field("pivot", &Widget::pivot);
}

Vec2 Widget::Size() {
  if (size.x != 0 && size.y != 0) return size;
  Vec2 natural = NaturalSize();
  return {size.x != 0 ? size.x : natural.x, size.y != 0 ? size.y : natural.y};
}

Rect Widget::Area() {
  Vec2 full = Size();
  return {-pivot.x * full.x, -pivot.y * full.y, full.x, full.y};
}

bool Widget::Covers(Vec2 world) {
  Rect area = Area();
  // What gives way under a finger doesn't slip away from it.
  if (Pointer::Pressed() == this) {
    area = Rect::Around(area.Centre(), Vec2{area.width, area.height} * 1.15f);
  }
  return area.Contains(Owner()->ToLocal(world).XY());
}

Widget::Frame Widget::InUnits() {
  Frame frame{Owner()->World(), Area()};
  if (!IsSizedByScale()) return frame;
  Vec3 scale = Owner()->Scale();
  Vec2 by{std::abs(scale.x), std::abs(scale.y)};
  if (by.x == 0 || by.y == 0) return frame;
  frame.place.x = frame.place.x / by.x;
  frame.place.y = frame.place.y / by.y;
  frame.area = {frame.area.x * by.x, frame.area.y * by.y, frame.area.width * by.x,
                frame.area.height * by.y};
  return frame;
}

namespace {

struct Box {
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};

  void Add(const Affine& place, const Rect& area) {
    for (Vec2 corner : {Vec2{area.x, area.y}, Vec2{area.Right(), area.y}, Vec2{area.x, area.Top()},
                        Vec2{area.Right(), area.Top()}}) {
      Vec3 at = place.Point(corner);
      low = {std::min(low.x, at.x), std::min(low.y, at.y)};
      high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
  }

  void Add(const Object* object, const Affine& toSpace) {
    if (!object->IsOn()) return;
    for (const auto& component : object->Components()) {
      if (!component->IsOn()) continue;
      Affine place = toSpace * object->World();
      if (Panel* panel = component->AsPanel(); panel && panel->clips) {
        return Add(place, panel->clip);
      }
      // What only catches the pointer lies over the rest and shows nothing.
      Widget* widget = component->AsWidget();
      if (widget && !(widget->CatchesPointer() && widget->size == Vec2())) {
        Add(place, widget->Area());
      }
    }
    for (const Object* child : object->Children()) Add(child, toSpace);
  }
};

}  // namespace

Rect Widget::Bounds(const Object* object, const Object* space) {
  Box box;
  box.Add(object, space ? space->World().Inverse() : Affine());
  if (box.low.x > box.high.x) return {};
  return {box.low.x, box.low.y, box.high.x - box.low.x, box.high.y - box.low.y};
}
