#pragma once
// A tween on its way; for the .cpp files of this folder only.
#include <list>
#include <memory>
#include <vector>

#include "runtime/motion/Tween.h"

struct Playing : Living {
  enum class Moment { Start, Step, Complete };
  struct Handler {
    Moment moment;
    Ref<const Living> owner;
    std::function<void()> call;
  };
  // One part of a sequence.
  struct Part {
    double at;
    std::unique_ptr<Playing> tween;
  };
  static constexpr double kNotYet = -1;

  Playing(const Living* target, double seconds) : target(target), duration(seconds) {}

  // Out of the frame's hands, into a sequence's; none when it is a part already.
  static std::unique_ptr<Playing> Take(Playing* tween);

  double Length() const;      // all rounds, without the delay
  void Advance(float delta);  // one frame of what is no part of a sequence
  void Finish();
  void End();  // handles read as over from here on; the frame frees it
  bool Serves(const Living* wanted) const { return !over && target.Get() == wanted; }

  // Brings it to a moment of its life, forward or back. True when that reaches its end.
  bool Seek(double to);

  Ref<const Living> target;
  std::unique_ptr<Tween::Motion> motion;  // none for a wait, a call and a sequence
  std::vector<Part> parts;                // in the order of their times
  std::list<Handler> handlers;            // stay in place while one of them adds another
  Curve curve;
  double delay = 0, duration;
  double clock = 0;       // with the delay
  double time = kNotYet;  // without it
  double partsTime = 0;   // how far a sequence has brought its parts, in one round
  long round = 0;
  double lastAt = 0;  // where Join goes
  float speed = 1;
  int loops = 1;
  bool pingPong = false, realTime = false, relative = false, begun = false, over = false;

 private:
  void Tell(Moment moment);
  void ShowParts(long toRound, double within);
  void RunParts(double to);
  void RewindParts();
};
