#pragma once
// One pay line over the reels. It draws itself from the left, and leaves free what is lit: the line
// leads from one winning symbol to the next, not across them.
#include <vector>

#include "runtime/motion/Tween.h"
#include "runtime/widgets/Widget.h"

class LineMaker : public Widget {
 public:
  static void Describe(ClassTable<LineMaker>& t);

  std::vector<Vec2> linePoints;     // in the space of its object
  std::vector<Ref<Object>> points;  // a template's line leads through these
  float thickness = 9;

  void SetLineActive(bool active, float delay = 0);
  void UpdateLineRendererPosition() { LoadPositions(); }  // after its points have moved
  void LoadPositions();
  void ScaleThickness(float from, float to, float duration, float delay = 0);

  void OnStart() override;
  Rect Area() override;
  void Draw(Canvas& canvas) override;

 private:
  void Show(bool active) { SetLineActive(active); }

  float grown_ = 0;  // 0 to 1
  double shownAt_ = 0;
  float width_ = 0;
  Tween growing_, widening_;
};
