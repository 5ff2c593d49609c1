/*
 * Moves progress_ between 0 and 1 and shows it through the ease. Play and its relatives set the
 * direction and switch the component on, Advance adds the time of a frame, and End settles the
 * last value before it reports. playing_ is kept apart from the enabled state, because a tweener
 * with restart stays enabled while it rests.
 */
#include "runtime/motion/Tweener.h"

#include <algorithm>
#include <cmath>

#include "runtime/motion/Advancing.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(Tweener, Component)
void Tweener::Describe(ClassTable<Tweener>& t) {
  t.Field("duration", &Tweener::duration).Field("delay", &Tweener::delay);
  t.Field("ease", &Tweener::ease).Field("style", &Tweener::style).Field("group", &Tweener::group);
  t.Field("restart", &Tweener::restart).Field("realTime", &Tweener::realTime);
  t.Field("onFinished", &Tweener::onFinished);
  t.Call("PlayForward", &Tweener::PlayForward).Call("PlayBackward", &Tweener::PlayBackward);
  t.Call("Toggle", &Tweener::Toggle).Call("Reset", &Tweener::Reset);
  t.Call("Restart", static_cast<void (Tweener::*)()>(&Tweener::Restart))
      .Call("Finish", &Tweener::Finish);
}

static Advancing<Tweener> tweeners(Frame::Phase::Tweens);

void Tweener::OnEnabled() {
  waited_ = 0;
  playing_ = true;
  tweeners.Join(this);
  if (!restart) return;
  forward_ = true;
  Reset();
}

void Tweener::OnDisabled() { playing_ = false; }

void Tweener::OnceFinished(const Living* owner, std::function<void()> handler) {
  once_.Add(owner, std::move(handler));
}

void Tweener::Play(bool forward) {
  forward_ = forward;
  if (playing_) return;  // turns round without another delay
  waited_ = 0;
  // A resting but enabled tweener gets no OnEnabled from the next line, so it is set playing here;
  // otherwise OnEnabled does it.
  playing_ = IsEnabled();
  SetEnabled(true);
}

void Tweener::Toggle() { Play(progress_ > 0 ? !forward_ : true); }

void Tweener::Reset() {
  progress_ = forward_ ? 0 : 1;
  waited_ = 0;
  Stand();
}

void Tweener::Restart(bool forward) {
  forward_ = forward;
  // Shows the start at once, so the old state is not seen during the delay.
  Reset();
  Play(forward);
}

void Tweener::Finish() {
  progress_ = forward_ ? 1 : 0;
  End();
}

void Tweener::MakeReady(float seconds) {
  duration = seconds;
  delay = progress_ = waited_ = 0;
  ease = {};
  style = TweenStyle::Once;
  forward_ = true;
}

void Tweener::Launch() {
  if (duration <= 0) Show(1);  // there at once; the finished event comes with the next frame
  Play(true);
}

void Tweener::Advance() {
  if (!playing_) return;
  constexpr float kTiny = 1e-5f;  // what sums of frame times may be off
  float passed = realTime ? Time::kStep : Time::Delta();
  if (waited_ < delay) {
    waited_ += passed;
    if (waited_ < delay - kTiny) return;
    // Time beyond the delay counts as movement: 0.09 waited of 0.1 plus a frame of 0.02 leaves
    // 0.01.
    passed = std::max(0.f, waited_ - delay);
    waited_ = delay;
  }
  if (duration <= 0 && passed > 0)
    progress_ = forward_ ? 1 : 0;
  else if (duration > 0)
    progress_ += (forward_ ? passed : -passed) / duration;
  bool through = forward_ ? progress_ >= 1 - kTiny : progress_ <= kTiny;
  if (!through) return Stand();
  switch (style) {
    case TweenStyle::Once:
      return End();
    case TweenStyle::Loop:
      // Keeps the overshoot: 1.1 becomes 0.1, and backward -0.1 becomes 0.9.
      progress_ -= std::floor(progress_ + kTiny);
      break;
    case TweenStyle::PingPong:
      // Reflects the overshoot: 1.1 becomes 0.9 on the way back, -0.1 becomes 0.1 on the way
      // forward.
      progress_ = forward_ ? 2 - progress_ : -progress_;
      forward_ = !forward_;
      break;
  }
  progress_ = std::clamp(progress_, 0.f, 1.f);
  Stand();
}

void Tweener::End() {
  progress_ = forward_ ? 1 : 0;
  playing_ = false;
  // Show, the hooks and the handlers may destroy this tweener.
  Ref<Tweener> self = this;
  Stand();
  if (self && !restart) SetEnabled(false);
  if (!self) return;
  // Emptied before anything fires, so a handler added meanwhile waits for the next finish.
  Signal<> once = std::exchange(once_, {});
  onFinished.Fire();
  once.Emit();
}
