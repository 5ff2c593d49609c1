#include "runtime/widgets/TableLayout.h"

#include <algorithm>

#include "runtime/scene/Describe.h"
#include "runtime/widgets/Widget.h"

REGISTER_COMPONENT(TableLayout, Layout)

void TableLayout::Describe(ClassTable<TableLayout>& t) {
  t.Field("columns", &TableLayout::columns).Field("gap", &TableLayout::gap);
  t.Field("centre", &TableLayout::centre).Field("align", &TableLayout::align);
}

void TableLayout::Place(const std::vector<Object*>& objects) {
  if (objects.empty()) return;
  std::size_t inRow = columns > 0 ? columns : objects.size();
  std::vector<float> widths(std::min(inRow, objects.size()));
  std::vector<float> heights((objects.size() + inRow - 1) / inRow);
  std::vector<Rect> bounds;  // around each one's own place
  for (std::size_t i = 0; i < objects.size(); ++i) {
    Rect area = Widget::Bounds(objects[i], Owner());
    Vec2 place = objects[i]->Position().XY();
    bounds.push_back({area.x - place.x, area.y - place.y, area.width, area.height});
    widths[i % inRow] = std::max(widths[i % inRow], area.width);
    heights[i / inRow] = std::max(heights[i / inRow], area.height);
  }
  auto whole = [](const std::vector<float>& lengths, float space) {
    float sum = space * (lengths.size() - 1);
    for (float length : lengths) sum += length;
    return sum;
  };
  Vec2 at;  // the upper left of the cell
  bool across = centre == Centring::Horizontal || centre == Centring::Both;
  float left = across ? -whole(widths, gap.x) / 2 : 0;
  if (centre == Centring::Vertical || centre == Centring::Both) at.y = whole(heights, gap.y) / 2;
  for (std::size_t i = 0; i < objects.size(); ++i) {
    if (i % inRow == 0) at.x = left;
    const Rect& own = bounds[i];
    float space = (widths[i % inRow] - own.width) * static_cast<float>(align) / 2;
    float height = heights[i / inRow];
    Put(objects[i], {at.x + space - own.x, at.y - (height + own.height) / 2 - own.y});
    at.x += widths[i % inRow] + gap.x;
    if ((i + 1) % inRow == 0) at.y -= height + gap.y;
  }
}
