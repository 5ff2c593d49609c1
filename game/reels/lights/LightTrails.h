#pragma once
// Streaks of light: in their colour, with a white core, thin and faint towards the tail.
#include <deque>

#include "runtime/widgets/Widget.h"

// Behind whatever moves:  <TrailRenderer time="0.3" width="60" colour="#ffb030"/>
class TrailRenderer : public Widget {
 public:
  static void Describe(ClassTable<TrailRenderer>& t);

  float time = 0.3f;  // until a place that it passed is dark again
  float width = 40;

  void OnLateFrame() override;
  void OnDisabled() override { passed_.clear(); }
  void Draw(Canvas& canvas) override;

 private:
  struct Passed {
    Vec2 place;  // in the world
    double when;
  };
  std::deque<Passed> passed_;
};

// Comets that lap its rectangle, all of a kind in step:  <RimLights size="220 220" count="2"/>
class RimLights : public Widget {
 public:
  static void Describe(ClassTable<RimLights>& t);

  int count = 2;
  float lap = 1.6f;     // seconds; below 0 they run against the clock
  float length = 0.3f;  // of a tail, in laps
  float width = 44;
  float corner = 26;

  void Draw(Canvas& canvas) override;

 private:
  Vec2 PlaceAt(float laps) const;
};
