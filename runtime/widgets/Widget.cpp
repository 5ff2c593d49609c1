#include "runtime/widgets/Widget.h"

#include "runtime/scene/Describe.h"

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

bool Widget::Covers(Vec2 world) { return Area().Contains(Owner()->ToLocal(world).XY()); }
