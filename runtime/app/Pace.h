#pragma once
// Turns the time that goes by into steps of the game: sixty a second, however few pictures the
// computer draws. A step costs next to nothing beside a picture.
#include <algorithm>

#include "runtime/scene/Time.h"

class Pace {
 public:
  // The steps that are due when so much more time has gone by; none while the screen is quicker.
  int Take(double seconds) {
    due_ += seconds / Time::kStep;
    const int steps = std::min(static_cast<int>(due_ + 0.5), kMostSteps);
    due_ = steps == kMostSteps ? 0 : due_ - steps;  // far behind, the game lets the time go
    return steps;
  }
  double SecondsToNext() const { return std::max(0.0, 0.5 - due_) * Time::kStep; }

 private:
  static constexpr int kMostSteps = 15;  // a quarter of a second
  double due_ = 0;
};
