/*
 * Plays a tween or a sequence by bringing it to moments in time. Advance moves the clock, Seek
 * turns it into a round and a place within that round, shows the motion there and seeks the parts
 * likewise. Handlers may end the tween, so `over` is tested again after they run. Seek only
 * reports the end; its caller tells Complete.
 */
#include "runtime/motion/Playing.h"

#include <cmath>
#include <limits>

#include "runtime/scene/Signal.h"

namespace {

constexpr double kTiny = 1e-6;  // what sums of frame times may be off

bool IsOdd(long round) { return round % 2 != 0; }

}  // namespace

double Playing::Length() const {
  if (loops >= 0) return duration * loops;
  return duration > 0 ? std::numeric_limits<double>::infinity() : 0;
}

void Playing::Tell(Moment moment) {
  for (Handler& handler : handlers) {
    if (handler.moment != moment || !handler.owner) continue;
    try {
      handler.call();
    } catch (...) {
      LogHandlerError("a tween's handler");
    }
    // Finish sets `over` before telling Complete, so those handlers must all run regardless.
    if (over && moment != Moment::Complete) return;
  }
}

void Playing::Advance(float delta) {
  if (over) return;
  if (!target) return End();
  clock += delta * speed;
  if (clock >= delay - kTiny && Seek(std::max(0.0, clock - delay))) Finish();
}

// Over before its handlers run, so that they may start the next one in its place.
void Playing::Finish() {
  End();
  Tell(Moment::Complete);
}

void Playing::End() {
  if (over) return;
  over = true;
  if (motion) motion->Abandon();
  for (Part& part : parts) part.tween->End();
  Die();
}

bool Playing::Seek(double to) {
  if (to < -kTiny) {
    if (time == kNotYet) return false;
    time = kNotYet;
    if (motion) motion->Show(curve.At(0));
    RewindParts();
    round = 0;
    return false;
  }
  double end = Length();
  to = to > end - kTiny ? end : std::max(0.0, to);
  if (to == time) return false;
  if (!begun) {
    begun = true;
    Tell(Moment::Start);  // may still put things in their place, or end them
    if (over || !target) return false;
    // Follows the Start handlers, so the motion begins from what they set up.
    if (motion) motion->Begin(relative);
  }
  bool forward = to > time;
  // The last round is capped: 3 loops of 2 seconds at 6 would give round 3, but stay in round 2 at
  // its end.
  long now = duration > 0 ? static_cast<long>((to + kTiny / 2) / duration) : 0;
  if (loops > 0) now = std::min(now, loops - 1L);
  double within = duration > 0 ? std::min(std::max(0.0, to - now * duration), duration) : 0;
  time = to;
  if (!parts.empty()) ShowParts(now, within);
  round = now;
  if (motion && !over) {
    float amount = duration > 0 ? static_cast<float>(within / duration) : 1;
    motion->Show(curve.At(pingPong && IsOdd(now) ? 1 - amount : amount));
  }
  if (!over) Tell(Moment::Step);
  return !over && forward && to == end;
}

// Each round is played to its end before the next, so that no call in it is missed.
void Playing::ShowParts(long toRound, double within) {
  while (round < toRound && !over) {
    RunParts(pingPong && IsOdd(round) ? 0 : duration);
    ++round;
    if (!pingPong) RewindParts();
  }
  while (round > toRound && !over) {
    RunParts(pingPong && IsOdd(round) ? duration : 0);
    --round;
  }
  if (!over) RunParts(pingPong && IsOdd(toRound) ? duration - within : within);
}

void Playing::RunParts(double to) {
  // Going back, later parts are undone first, so the earliest has the last word on a shared value.
  bool back = to < partsTime;
  partsTime = to;
  for (std::size_t i = 0; i < parts.size() && !over; ++i) {
    const Part& part = parts[back ? parts.size() - 1 - i : i];
    Playing* tween = part.tween.get();
    if (tween->over) continue;
    if (!tween->target)
      tween->End();
    else if (tween->Seek(to - part.at - tween->delay))
      tween->Tell(Moment::Complete);
  }
}

void Playing::RewindParts() {
  for (std::size_t i = parts.size(); i-- > 0;) {
    // -1 means before the start.
    if (!parts[i].tween->over) parts[i].tween->Seek(-1);
  }
  partsTime = 0;
}
