/*
 * Finds places on a path by the share of its length travelled, so the pace stays even however far
 * apart the points are. The constructor stores running lengths of short straight steps, and At
 * searches them.
 */
#include "runtime/motion/Route.h"

#include <algorithm>

static constexpr std::size_t kSteps = 10;  // subdivisions between two points

Route::Route(std::vector<Vec3> points, bool smooth) : points_(std::move(points)), smooth_(smooth) {
  if (points_.size() < 2) return;
  lengths_.push_back(0);
  Vec3 last = points_.front();
  for (std::size_t segment = 0; segment + 1 < points_.size(); ++segment) {
    for (std::size_t step = 1; step <= kSteps; ++step) {
      Vec3 next = Between(segment, static_cast<float>(step) / kSteps);
      lengths_.push_back(lengths_.back() + (next - last).Length());
      last = next;
    }
  }
}

Vec3 Route::Between(std::size_t segment, float t) const {
  Vec3 a = points_[segment], b = points_[segment + 1];
  if (!smooth_) return Lerp(a, b, t);
  // The ends continue as they came.
  Vec3 before = segment > 0 ? points_[segment - 1] : a * 2 - b;
  Vec3 after = segment + 2 < points_.size() ? points_[segment + 2] : b * 2 - a;
  // A Catmull-Rom curve: it gives a at t 0 and b at t 1, so it passes through the points.
  return (a * 2 + (b - before) * t + (before * 2 - a * 5 + b * 4 - after) * (t * t) +
          (a * 3 - before - b * 3 + after) * (t * t * t)) *
         0.5f;
}

Vec3 Route::At(float part) const {
  if (points_.empty()) return {};
  if (part <= 0 || Length() == 0) return points_.front();
  if (part >= 1) return points_.back();
  float wanted = part * Length();
  // The first sum is 0, so an entry before `next` exists.
  auto next = std::ranges::upper_bound(lengths_, wanted);
  auto step = static_cast<std::size_t>(next - lengths_.begin()) - 1;
  float span = next[0] - next[-1];
  float within = span > 0 ? (wanted - next[-1]) / span : 0;
  // Step 23, half done, is segment 2 at t 0.35.
  return Between(step / kSteps, (static_cast<float>(step % kSteps) + within) / kSteps);
}
