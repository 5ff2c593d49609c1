/*
 * Draws fading streaks of light through lists of points that run from tail to head. TrailRenderer
 * collects the world positions of its object in late frames, drops the old ones and draws the
 * rest. RimLights keeps no history: it works out the points of its comets from the clock and
 * PlaceAt. Both hand their points to DrawStreak.
 */
#include "game/reels/lights/LightTrails.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "runtime/draw/Canvas.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(TrailRenderer, Widget)
REGISTER_COMPONENT(RimLights, Widget)

namespace {

// From its tail to its head.
void DrawStreak(Canvas& canvas, const Affine& place, const std::vector<Vec2>& points, float width,
                Colour colour) {
  // With fewer than two points there is no direction to draw along, and strength would divide by
  // 0.
  if (points.size() < 2) return;
  std::size_t last = points.size() - 1;
  std::vector<Canvas::Corner> corners;
  auto band = [&](float wide, Colour paint, Blend blend) {
    corners.clear();
    auto corner = [&](std::size_t i, float side) {
      // The direction comes from the neighbours on both sides, clamped at the ends, so adjoining
      // pieces share their corners and a bend leaves no gap.
      Vec2 along = points[std::min(i + 1, last)] - points[i > 0 ? i - 1 : 0];
      Vec2 across = Vec2{-along.y, along.x} / std::max(along.Length(), 0.001f);
      float strength = static_cast<float>(i) / static_cast<float>(last);
      // With 5 points, point 2 has strength 0.5: a band of 40 is 40 * 0.7 = 28 wide there and half
      // as opaque as at its head.
      return Canvas::Corner{points[i] + across * (wide * Lerp(0.4f, 1, strength) * (side - 0.5f)),
                            {0.5f, side},
                            paint.WithAlpha(paint.a * strength)};
    };
    for (std::size_t i = 1; i <= last; ++i) {
      Canvas::Corner a = corner(i - 1, 1), b = corner(i - 1, 0), c = corner(i, 1), d = corner(i, 0);
      corners.insert(corners.end(), {a, b, d, a, d, c});
    }
    canvas.DrawTriangles(Picture::Find("reelfx/beam"), place, corners, blend);
  };
  band(width, colour, Blend::Normal);  // light alone wouldn't show on white reels
  band(width * 0.3f, Colour().WithAlpha(colour.a), Blend::Add);
  canvas.Draw(Picture::Find("ui/glow"), place, Rect::Around(points.back(), Vec2{2, 2} * width),
              {colour, Blend::Add});
}

}  // namespace

// --- a trail

void TrailRenderer::Describe(ClassTable<TrailRenderer>& t) {
  t.Field("time", &TrailRenderer::time).Field("width", &TrailRenderer::width);
}

void TrailRenderer::OnLateFrame() {
  while (!passed_.empty() && passed_.front().when < Time::Now() - time) passed_.pop_front();
  Vec2 here = Owner()->WorldPosition().XY();
  // At rest no place is added until the old ones have run out, so the trail shrinks from its tail;
  // a lone place draws nothing.
  if (passed_.empty() || (here - passed_.back().place).Length() > 1) {
    passed_.push_back({here, Time::Now()});
  }
}

void TrailRenderer::Draw(Canvas& canvas) {
  std::vector<Vec2> points;
  for (const Passed& passed : passed_) points.push_back(passed.place);
  // The points are in the world already, so only the width still needs the object's scale.
  DrawStreak(canvas, {}, points, width * Owner()->WorldScale().x, colour);
}

// --- around a rectangle

void RimLights::Describe(ClassTable<RimLights>& t) {
  t.Field("count", &RimLights::count).Field("lap", &RimLights::lap);
  t.Field("length", &RimLights::length).Field("width", &RimLights::width);
  t.Field("corner", &RimLights::corner);
}

// Clockwise from the left end of the upper side: four times a side and the corner after it.
Vec2 RimLights::PlaceAt(float laps) const {
  Vec2 inner = size / 2 - Vec2{corner, corner};
  float bend = corner * std::numbers::pi_v<float> / 2;
  // Folds the laps into one round, so 1.25 and -0.75 both mean 0.25. That lets a tail reach back
  // past the start.
  float way = (laps - std::floor(laps)) * 4 * (inner.x + inner.y + bend);
  Vec2 along{1, 0}, out{0, 1};
  // Each pass uses up one side with its corner and turns the axes clockwise. For size 220 220 and
  // corner 26 that is 168 + 40.8 = 208.8 units: 0.3 laps are 250.6, which leaves 41.8 on the right
  // side, at about (110, 42.2).
  for (int side = 0; side < 3 && way > 2 * inner.x + bend; ++side) {
    way -= 2 * inner.x + bend;
    out = std::exchange(along, out * -1);
    std::swap(inner.x, inner.y);
  }
  // What goes beyond the straight part becomes an angle from 0 to a quarter turn. The max keeps a
  // corner of 0 from dividing by 0.
  float straight = std::min(way, 2 * inner.x), turned = (way - straight) / std::max(corner, 1.f);
  return along * (straight - inner.x + corner * std::sin(turned)) +
         out * (inner.y + corner * std::cos(turned));
}

void RimLights::Draw(Canvas& canvas) {
  constexpr int kSteps = 28;
  const Affine& place = Owner()->World();
  auto laps = static_cast<float>(std::fmod(Time::Now() / lap, 1.0));
  // With a negative lap the head runs backwards, so the tail takes the same sign and still lies
  // behind it.
  float tail = std::copysign(length, lap);
  std::vector<Vec2> points(kSteps + 1);
  for (int comet = 0; comet < count; ++comet) {
    float head = laps + static_cast<float>(comet) / static_cast<float>(count);
    for (int i = 0; i <= kSteps; ++i) {
      points[i] = PlaceAt(head - tail * static_cast<float>(kSteps - i) / kSteps);
    }
    DrawStreak(canvas, place, points, width, colour);
    canvas.Draw(Picture::Find("effects/glint"), place,
                Rect::Around(points.back(), Vec2{1.9f, 1.9f} * width),
                {Colour().WithAlpha(colour.a), Blend::Add});
  }
}
