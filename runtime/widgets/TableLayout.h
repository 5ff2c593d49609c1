#pragma once
// Things of different sizes side by side, or below each other, or both: every column is as wide as
// its widest, every row as high as its highest. From its object's place to the right and down.
//   <TableLayout columns="1" gap="0 12"/>                   a stack
//   <TableLayout gap="16 0" centre="Both"/>                 a row around its middle
#include "runtime/draw/Canvas.h"
#include "runtime/widgets/GridLayout.h"

class TableLayout : public Layout {
 public:
  static void Describe(ClassTable<TableLayout>& t);

  int columns = 0;  // 0: all in one row
  Vec2 gap{12, 12};
  Centring centre = Centring::None;
  Align align = Align::Centre;  // of each within its column

 protected:
  void Place(const std::vector<Object*>& objects) override;
};
