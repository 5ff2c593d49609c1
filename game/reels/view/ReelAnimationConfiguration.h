#pragma once
// How reels move: assets/reels/animation.json. Distances are in cells, so that all machines move
// alike.
#include <array>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/motion/Curve.h"

NAMED_ENUM(SpinStyle, Classic, Staggered)  // all reels start at once, or one after the other

struct ReelAnimationConfiguration {
  static void Describe(ClassTable<ReelAnimationConfiguration>& t);
  static ReelAnimationConfiguration Load();

  // A reel winds up, ...
  float windUpAmt = 0.1f, windUpTime = 0.25f;
  float staggerTime = 0.05f;  // each reel a little after the one before
  Curve windUpEaseType{Ease::CircInOut};
  // ... spins as a drum, in degrees a frame, once it has got going, ...
  Curve accelerationCurve{std::vector<Curve::Key>{{0, 1}}};  // over the seconds
  float spinSpeed = 3.51f, spinSpeedRandomize = 0.5f;
  float spinTime = 0.8f, spinTimeIncrement = 0.25f;  // the first reel's, and that of each further
  std::array<float, 3> normalSpinTimeIncrements{0.25f, 0.5f, 0.75f};
  std::array<float, 3> scatterSpinTimeIncrements{0.5f, 0.75f, 1};
  // ... slows down, ...
  float decelerationTime = 0.7f;
  Curve decelerationCurve{std::vector<Curve::Key>{{0, 1, -1, -1}, {1, 0, -1, -1}}};
  // ... and arrives with its symbols: how far they still are above their places, in cells. Below 0
  // they swing beyond them.
  Curve stopBounceCurve{std::vector<Curve::Key>{{0, 0}}};
  float stopBounceTime = 0.54f;

  float nudgeTime = 0.7f;  // for each step
};
