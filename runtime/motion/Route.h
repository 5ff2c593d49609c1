#pragma once
// A way through points at an even pace: a smooth Catmull-Rom curve, or straight from one to the
// next.
#include <vector>

#include "runtime/math/Geometry.h"

class Route {
 public:
  Route() = default;
  explicit Route(std::vector<Vec3> points, bool smooth = true);

  Vec3 At(float part) const;  // 0 is the first point, 1 the last
  float Length() const { return lengths_.empty() ? 0 : lengths_.back(); }

 private:
  Vec3 Between(std::size_t segment, float t) const;

  std::vector<Vec3> points_;
  bool smooth_ = true;
  std::vector<float> lengths_;  // from the start to each subdivision
};
