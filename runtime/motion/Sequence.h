#pragma once
// Tweens, waits and calls in a chain. It runs as one tween and ends silently with its owner; a part
// whose own target is gone is passed over, so that the calls after it still come.
// The sequence alone rules speed and real time; each part keeps its own delay, ease and loops.
//
//   Sequence(this)
//       .Append(Tween::Scale(sign, 1.2f, 0.2f))
//       .Join(Tween::Alpha(glow, 1, 0.2f))       beside the one before
//       .Wait(1)
//       .Call([this] { Leave(); })
//       .Append(Tween::Scale(sign, 0, 0.3f).Ease(Ease::BackIn))
//       .Loop(3);
#include <functional>

#include "runtime/motion/Tween.h"

class Sequence : public Tween {
 public:
  explicit Sequence(const Living* owner);
  Sequence& Append(Tween tween);  // after all before it
  Sequence& Join(Tween tween);    // when the last appended one starts
  Sequence& Insert(double at, Tween tween);
  Sequence& Wait(float seconds);
  Sequence& Call(std::function<void()> call);  // also each time round
  Sequence& CallAt(double at, std::function<void()> call);
  double Length() const;  // of one round
};
