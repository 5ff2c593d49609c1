#include "runtime/widgets/LineView.h"

#include <algorithm>

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LineView, Widget)

void LineView::Describe(ClassTable<LineView>& t) {
  t.Field("points", &LineView::points).Field("width", &LineView::width);
  t.Field("blend", &LineView::blend);
}

Rect LineView::Area() {
  if (points.empty()) return {};
  Vec2 low = points.front(), high = low;
  for (Vec2 point : points) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return {low.x - width / 2, low.y - width / 2, high.x - low.x + width, high.y - low.y + width};
}

void LineView::Draw(Canvas& canvas) {
  canvas.DrawLine(Owner()->World(), points, width, {colour, blend});
}
