/*
 * Draws a line through its points that grows from the first one, breaks off at lit cells and
 * carries a light. Showing it starts two tweens, one for the part that has grown and one for the
 * width, and drawing reads what they have reached. Each drawing takes the grown part, cuts the lit
 * cells out of it and paints what remains twice, a broad body and a thin bright core. The points
 * are set from outside or read from the objects of a template.
 */
#include "game/reels/view/LineMaker.h"

#include <algorithm>
#include <cmath>

#include "game/reels/view/LinesManager.h"
#include "runtime/draw/Canvas.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(LineMaker, Widget)

void LineMaker::Describe(ClassTable<LineMaker>& t) {
  t.Field("points", &LineMaker::points).Field("thickness", &LineMaker::thickness);
  t.Call("SetLineActive", &LineMaker::Show)
      .Call("UpdateLineRendererPosition", &LineMaker::UpdateLineRendererPosition);
}

namespace {

constexpr float kGrowTime = 0.35f, kWidenTime = 0.25f;
constexpr float kHairline = 2;
constexpr float kSparkEvery = 1.1f;  // seconds for a light to run along the line

using Run = std::vector<Vec2>;

// Needs at least one point. For (0,0), (100,0), (100,300) and a part of 0.5, 200 of 400 are left
// to go: the first segment is taken whole, then 100 / 300 of the second, which ends at (100,100).
// Points that coincide are taken whole, so nothing is divided by zero.
Run FirstPart(const Run& points, float part) {
  float length = 0;
  for (std::size_t i = 1; i < points.size(); ++i) length += (points[i] - points[i - 1]).Length();
  float left = length * part;
  Run run{points.front()};
  for (std::size_t i = 1; i < points.size() && left > 0; ++i) {
    float step = (points[i] - points[i - 1]).Length();
    run.push_back(step <= left ? points[i] : Lerp(points[i - 1], points[i], left / step));
    left -= step;
  }
  return run;
}

// The stretch of a segment that lies inside a rectangle, as parts of its length.
bool Inside(Vec2 from, Vec2 to, const Rect& area, float& enter, float& leave) {
  // Starts with the whole segment and narrows it by each axis in turn.
  enter = 0, leave = 1;
  Vec2 step = to - from;
  struct Side {
    float start, step, low, high;
  };
  for (Side side :
       {Side{from.x, step.x, area.x, area.Right()}, Side{from.y, step.y, area.y, area.Top()}}) {
    // Running along this axis's borders, the segment either misses the area altogether or isn't
    // limited by them; dividing by such a step would be useless.
    if (std::abs(side.step) < 1e-4f) {
      if (side.start < side.low || side.start > side.high) return false;
      continue;
    }
    // From x 0 to 100, an area from 30 to 50 gives 0.3 and 0.5. Going the other way they swap,
    // hence the min and max below.
    float a = (side.low - side.start) / side.step, b = (side.high - side.start) / side.step;
    enter = std::max(enter, std::min(a, b));
    leave = std::min(leave, std::max(a, b));
  }
  // A miss leaves enter beyond leave, and a mere touch makes them equal; neither cuts a hole.
  return enter < leave;
}

// What is left of the points' line outside the areas.
std::vector<Run> CutOut(const Run& points, const std::vector<Rect>& areas) {
  std::vector<Run> runs{{points.front()}};
  std::vector<std::pair<float, float>> holes;
  for (std::size_t i = 1; i < points.size(); ++i) {
    Vec2 from = points[i - 1], to = points[i];
    holes.clear();
    float enter, leave;
    for (const Rect& area : areas) {
      if (Inside(from, to, area, enter, leave)) holes.emplace_back(enter, leave);
    }
    // In order of their starts, so that one pass can merge overlapping holes. With 0.2 to 0.5 and
    // 0.4 to 0.7, the line stops at 0.2, and goes on from 0.7; the run begun at 0.5 gets no second
    // point and is dropped at the end.
    std::ranges::sort(holes);
    float at = 0;
    for (auto [begin, end] : holes) {
      if (begin > at) runs.back().push_back(Lerp(from, to, begin));
      if (end <= at) continue;
      at = end;
      runs.push_back({Lerp(from, to, at)});
    }
    // A hole that reaches the segment's end has already begun a run at that point, which the next
    // segment carries on.
    if (at < 1) runs.back().push_back(to);
  }
  std::erase_if(runs, [](const Run& run) { return run.size() < 2; });
  return runs;
}

}  // namespace

void LineMaker::OnStart() {
  LoadPositions();
  // A width other than 0 means that the line has been set going before its start, so it stays.
  if (width_ == 0) SetActive(false);  // until it is shown
}

void LineMaker::LoadPositions() {
  // Without objects to follow, points that were set directly must survive.
  if (points.empty()) return;
  linePoints.clear();
  for (Object* point : points) {
    if (point) linePoints.push_back(Owner()->ToLocal(point->WorldPosition()).XY());
  }
}

void LineMaker::ScaleThickness(float from, float to, float duration, float delay) {
  // An older tween would go on writing the same width. The new width holds at once, even during
  // the delay.
  widening_.Kill();
  width_ = from;
  widening_ = Tween::Value(this, from, to, duration, [this](float width) { width_ = width; })
                  .Ease(Ease::Linear)
                  .Delay(delay);
}

void LineMaker::SetLineActive(bool active, float delay) {
  growing_.Kill();
  SetActive(active);
  if (!active) return;
  ScaleThickness(kHairline, thickness, kWidenTime, delay);
  // Nothing is drawn at 0, so the line stays unseen until the delay is over.
  grown_ = 0;
  shownAt_ = Time::Now() + delay;
  growing_ = Tween::Value(this, 0, 1, kGrowTime, [this](float part) { grown_ = part; })
                 .Ease(Ease::SineInOut)
                 .Delay(delay);
}

Rect LineMaker::Area() {
  if (linePoints.empty()) return {};
  auto [left, right] = std::ranges::minmax(linePoints, {}, &Vec2::x);
  auto [low, high] = std::ranges::minmax(linePoints, {}, &Vec2::y);
  return {left.x, low.y, right.x - left.x, high.y - low.y};
}

void LineMaker::Draw(Canvas& canvas) {
  if (grown_ <= 0 || linePoints.size() < 2) return;
  LinesManager* lines = LinesManager::Instance();
  static const std::vector<Rect> none;
  const Affine& place = Owner()->World();
  Run drawn = FirstPart(linePoints, grown_);
  static const Picture body = Picture::Find("wins/line"), light = Picture::Find("wins/line-light");
  for (const Run& run : CutOut(drawn, lines ? lines->LitCells() : none)) {
    canvas.DrawLine(body, place, run, width_ * 4, {colour});
    canvas.DrawLine(light, place, run, width_ * 0.6f, {{1, 1, 1, colour.a}});
  }

  // A light leads the line as it grows, and runs along it later.
  static const Picture glow = Picture::Find("ui/glow");
  // Counts from the end of the growth. At 1.65 seconds, the rest after one round of 1.1 is 0.55,
  // so the light is halfway along.
  float since = static_cast<float>(Time::Now() - shownAt_) - kGrowTime;
  float part = grown_ < 1 ? 1 : std::fmod(since, kSparkEvery) / kSparkEvery;
  // The later light follows the whole line, lit cells included, because the holes are cut only
  // from the runs.
  Vec2 head = grown_ < 1 ? drawn.back() : FirstPart(linePoints, part).back();
  float size = thickness * (grown_ < 1 ? 12 : 7);
  canvas.Draw(glow, place, Rect::Around(head, {size, size}),
              {Lerp(colour, Colour(), 0.5f), Blend::Add});
}
