/*
 * Places objects line by line in a grid. It counts in whole cells first, and only the last step
 * turns these into distances, with y downwards.
 */
#include "runtime/widgets/GridLayout.h"

#include <algorithm>

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(GridLayout, Layout)

void GridLayout::Describe(ClassTable<GridLayout>& t) {
  t.Field("cell", &GridLayout::cell).Field("perLine", &GridLayout::perLine);
  t.Field("direction", &GridLayout::direction).Field("centre", &GridLayout::centre);
  t.Field("centresLines", &GridLayout::centresLines);
}

void GridLayout::Place(const std::vector<Object*>& objects) {
  int count = static_cast<int>(objects.size());
  if (count == 0) return;
  int inLine = perLine > 0 ? std::min(perLine, count) : count;
  // Rounded up: 7 objects with 5 in a line need (7 + 4) / 5 = 2 lines.
  int lines = (count + inLine - 1) / inLine;
  bool isRow = direction == Direction::Horizontal;
  Vec2 last = isRow ? Vec2{inLine - 1.f, lines - 1.f} : Vec2{lines - 1.f, inLine - 1.f};
  Vec2 start;
  // The middles of 5 cells span 4, so that the first starts at -2.
  if (centre == Centring::Horizontal || centre == Centring::Both) start.x = -last.x / 2;
  if (centre == Centring::Vertical || centre == Centring::Both) start.y = -last.y / 2;
  for (int i = 0; i < count; ++i) {
    auto along = static_cast<float>(i % inLine), across = static_cast<float>(i / inLine);
    // Of those 7, the second line holds 2 and moves by (5 - 2) / 2 = 1.5 cells; full lines move by
    // 0.
    if (centresLines) along += (inLine - std::min(inLine, count - i / inLine * inLine)) / 2.f;
    Vec2 at = start + (isRow ? Vec2{along, across} : Vec2{across, along});
    Put(objects[i], {at.x * cell.x, -at.y * cell.y});
  }
}
