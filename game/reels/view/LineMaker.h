#pragma once
// One pay line over the reels. It draws itself from the left, and leaves free what is lit: the line
// leads from one winning symbol to the next, not across them.
#include <vector>

#include "runtime/motion/Tween.h"
#include "runtime/widgets/Widget.h"

class LineMaker : public Widget {
 public:
  static void Describe(ClassTable<LineMaker>& t);

  std::vector<Vec2> points;  // in the space of its object
  float thickness = 9;

  void SetLineActive(bool active, float delay = 0);
  Rect Area() override;
  void Draw(Canvas& canvas) override;

 private:
  float grown_ = 0;  // 0 to 1
  double shownAt_ = 0;
  Tween growing_;
};
