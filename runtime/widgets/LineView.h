#pragma once
// A line through points, "0 0; 100 50; 200 0", with round corners and soft edges.
#include <vector>

#include "runtime/draw/Canvas.h"
#include "runtime/widgets/Widget.h"

class LineView : public Widget {
 public:
  static void Describe(ClassTable<LineView>& t);

  std::vector<Vec2> points;
  float width = 6;
  Blend blend = Blend::Normal;

  Rect Area() override;
  void Draw(Canvas& canvas) override;
};
