/*
 * Drives a ProgressBar towards a target, either by a jump or by a sequence of linear stretches
 * that Move puts together. Each step passes through Show, which also remembers the position in
 * sliderTween, so that the next move starts from where the bar stands. The full rounds and the end
 * are reported to another object by name through Tell.
 */
#include "game/vip/SmoothUISlider.h"

#include <algorithm>
#include <cmath>

#include "core/Log.h"
#include "core/Text.h"
#include "game/lobby/bars/ExperienceEffects.h"
#include "runtime/motion/Sequence.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/ProgressBar.h"

REGISTER_COMPONENT(SmoothUISlider, Component)
void SmoothUISlider::Describe(ClassTable<SmoothUISlider>& t) {
  using Self = SmoothUISlider;
  t.Field("sliderTime", &Self::sliderTime).Field("minimumTime", &Self::minimumTime);
  t.Field("minSliderValue", &Self::minSliderValue).Field("debug", &Self::debug);
  t.Field("sliderParticleEffect", &Self::sliderParticleEffect);
  t.Field("sendMaxUpCallBackTo", &Self::sendMaxUpCallBackTo);
}

void SmoothUISlider::OnDisabled() { Tween::Kill(this); }

// Also in the hook of an object above, which wakes before this one.
bool SmoothUISlider::IsShown() const {
  // Climbs while the objects are switched on, until one is active. This finds the bar shown even
  // while it is still waking under an active parent; one object switched off on the way settles it
  // as hidden.
  for (const Object* object = Owner(); object; object = object->Parent()) {
    if (!object->IsOn()) return false;
    if (object->IsActive()) return true;
  }
  return false;
}

bool SmoothUISlider::SetSliderValue(float toValue, int maxUpTimes, Object* callBackTo) {
  if (callBackTo) sendMaxUpCallBackTo = callBackTo;
  target_ = toValue;
  // From 0.8 to 0.3 without rounds the bar jumps, but with one round it runs, since it passes
  // through full.
  bool moves = IsShown() && (toValue > previousSliderValue || maxUpTimes > 0);
  moves ? Move(maxUpTimes) : SetSlider(toValue);
  return moves;
}

void SmoothUISlider::SetSlider(float value) {
  Show(value);
  if (sliderParticleEffect) sliderParticleEffect->StopEffect();
  target_ = previousSliderValue = value;
}

void SmoothUISlider::Move(int maxUpTimes) {
  if (debug) Log::Info(Str(Name(), " moves to ", target_, " after ", maxUpTimes, " rounds"));
  Sequence move(this);
  float from = sliderTween;
  sliderTimeTotal = 0;
  auto stretch = [&](float to, float seconds) {
    // The calls in the sequence capture only `this`: they run after Move has returned, when its
    // locals are gone.
    move.Call([this] {
      if (sliderParticleEffect) sliderParticleEffect->StartEffect();
    });
    move.Append(
        Tween::Value(this, from, to, seconds, [this](float v) { Show(v); }).Ease(Ease::Linear));
    // Summed while the sequence is being built, so the total can be read as soon as SetSliderValue
    // returns.
    sliderTimeTotal += seconds;
  };
  // With the defaults, a way of 0.8 takes 1.6 seconds, and one of 0.3 takes the minimum of 1
  // instead of 0.6.
  auto timeFor = [this](float way) { return std::max(minimumTime, sliderTime * std::abs(way)); };

  // Only the first stretch starts at the present position. From 0.6 to 0.3 with two rounds, the
  // bar goes 0.6 to 1, 0 to 1 and 0 to 0.3.
  for (int round = 0; round < maxUpTimes; ++round, from = 0) {
    stretch(1, round == 0 ? timeFor(1 - target_) : sliderTime);
    move.Call([this] {
      Tell("OnMaxUpReached");
      if (sliderParticleEffect) sliderParticleEffect->StopEffect();
      previousSliderValue = sliderTween = 0;
    });
  }
  stretch(target_, timeFor(target_ - previousSliderValue));
  move.Call([this] {
    // The final state is set before the message, so a listener finds the slider settled.
    SetSlider(target_);
    Tell("OnProgressTweenComplete");
  });
}

void SmoothUISlider::Show(float value) {
  sliderTween = value;
  // The minimum affects the drawn bar alone; sliderTween keeps the real value, 0 included.
  if (auto* bar = Get<ProgressBar>()) bar->Jump(std::max(minSliderValue, value));
}

void SmoothUISlider::Tell(const char* message) {
  if (debug) Log::Info(Str(message, "!"));
  // A receiver on the slider's own object is passed over, so a listener has to sit on another one.
  if (sendMaxUpCallBackTo && sendMaxUpCallBackTo.Get() != Owner()) {
    sendMaxUpCallBackTo->Send(message);
  }
}
