#pragma once
// Rows (or columns) of cells of one size, from its object's place to the right and down.
//   <GridLayout cell="240 260" perLine="5" centre="Horizontal"/>
#include "core/Enum.h"
#include "runtime/widgets/Layout.h"

NAMED_ENUM(Centring, None, Horizontal, Vertical, Both)
NAMED_ENUM(Direction, Horizontal, Vertical)

class GridLayout : public Layout {
 public:
  static void Describe(ClassTable<GridLayout>& t);

  Vec2 cell{200, 200};
  int perLine = 0;                              // 0: all in one
  Direction direction = Direction::Horizontal;  // of a line
  Centring centre = Centring::None;
  bool centresLines = false;  // each for itself, so that a short last one stands in the middle

 protected:
  void Place(const std::vector<Object*>& objects) override;
};
