#include "runtime/widgets/Pin.h"

#include <algorithm>

#include "runtime/scene/Describe.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Widget.h"

Vec2 PointAt(const Rect& box, Side side) {
  int column = side == Side::Left || side == Side::TopLeft || side == Side::BottomLeft      ? 0
               : side == Side::Right || side == Side::TopRight || side == Side::BottomRight ? 2
                                                                                            : 1;
  int row = side == Side::Bottom || side == Side::BottomLeft || side == Side::BottomRight ? 0
            : side == Side::Top || side == Side::TopLeft || side == Side::TopRight        ? 2
                                                                                          : 1;
  return {box.x + box.width * column / 2, box.y + box.height * row / 2};
}

REGISTER_COMPONENT(Pin, Component)

void Pin::Describe(ClassTable<Pin>& t) {
  t.Field("side", &Pin::side).Field("offset", &Pin::offset).Field("to", &Pin::to);
  t.Field("fit", &Pin::fit).Field("margin", &Pin::margin).Field("safe", &Pin::safe);
  t.Field("above", &Pin::above);
  t.Field("once", &Pin::once).Call("Place", &Pin::Place);
}

void Pin::OnEnabled() {
  camera_ = Camera::For(Owner());
  Place();
}

void Pin::OnLateFrame() {
  if (!once || window_ != SceneView::Size()) Place();
}

Rect Pin::Container() const {
  const Object* parent = Owner()->Parent();
  if (to) {
    // Its own picture counts, not what else is pinned to it.
    Widget* widget = to->Get<Widget>();
    if (!widget) return Widget::Bounds(to, parent);
    Affine place = parent ? parent->World().Inverse() * to->World() : to->World();
    Rect area = widget->Area();
    Vec2 low = place.Point(Vec2{area.x, area.y}).XY();
    Vec2 high = place.Point(Vec2{area.Right(), area.Top()}).XY();
    return {low.x, low.y, high.x - low.x, high.y - low.y};
  }
  Rect seen = camera_ ? camera_->CurrentView().Visible() : SceneView::Visible();
  if (safe) {
    Rect part = SceneView::SafePart();
    seen = {seen.x + part.x * seen.width, seen.y + part.y * seen.height, part.width * seen.width,
            part.height * seen.height};
  }
  if (!parent) return seen;
  Vec2 low = parent->ToLocal(Vec2{seen.x, seen.y}).XY();
  Vec2 high = parent->ToLocal(Vec2{seen.Right(), seen.Top()}).XY();
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void Pin::Place() {
  window_ = SceneView::Size();
  Rect room = Container();
  Vec2 at = PointAt(room, side) + offset;
  if (fit != Fit::None) at.y += (above - 0.5f) * std::max(FitTo(room).y - room.height, 0.f);
  if (Owner()->Position().XY() != at) Owner()->SetPosition(at);
}

Vec2 Pin::FitTo(const Rect& room) {
  Widget* widget = Get<Widget>();
  if (!widget) return {};
  Vec2 full{room.width - 2 * margin.x, room.height - 2 * margin.y};
  Vec2 natural = widget->NaturalSize();
  if (natural.x <= 0 || natural.y <= 0) natural = {1, 1};
  Vec2 by{full.x / natural.x, full.y / natural.y};
  Vec2 wanted = widget->Size();
  if (widget->IsSizedByScale()) wanted = Owner()->Scale().XY();
  switch (fit) {
    case Fit::None:
      break;
    case Fit::Cover:
      wanted = natural * std::max(by.x, by.y);
      break;
    case Fit::Inside:
      wanted = natural * std::min(by.x, by.y);
      break;
    case Fit::Width:
      wanted.x = full.x;
      break;
    case Fit::Height:
      wanted.y = full.y;
      break;
    case Fit::Stretch:
      wanted = full;
      break;
  }
  if (widget->IsSizedByScale())
    Owner()->SetScale(Vec3(wanted, Owner()->Scale().z));
  else
    widget->size = wanted;
  return wanted;
}
