/*
 * Moves a slider's value, an object's place or a float field over time. TweenSlider does it with a
 * routine of its own, TweenMoveTo hands its points to a Tween, and FloatTweenPropertyWithCurve is
 * driven from outside: validateTarget binds the field, prepareForUse reads it and tick writes it,
 * in that order. The first two stop their earlier run before they start another. At the end, a
 * small component makes its object the start of a TweenTransform.
 */
#include "game/shelf/motion/TweenMovers.h"

#include <algorithm>

#include "runtime/motion/TweenTransform.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Slider.h"

// --- TweenSlider

REGISTER_COMPONENT(TweenSlider, Component)
void TweenSlider::Describe(ClassTable<TweenSlider>& t) {
  t.Call("UpdateTotalSpent", &TweenSlider::UpdateTotalSpent);
  t.Call("OnComplete", &TweenSlider::OnComplete);
}

void TweenSlider::AnimateSlider(float start, float final, float time) {
  // The old run is stopped even if the object is hidden, or it could write over the final value
  // set below.
  Stop(tweening_);
  if (!IsActive()) return UpdateTotalSpent(final);
  tweening_ = Start(Tweening(start, final, time));
}

Routine TweenSlider::Tweening(float from, float to, float time) {
  // The wait comes after each step, so OnComplete follows one frame after the last value was set.
  for (float part = 0; part < 1; co_await NextFrame()) {
    // With time 2 and frames of 0.5 seconds the part grows by 0.25 and is 1 after four steps. With
    // time 0 it is 1 in the first.
    part = time > 0 ? std::min(1.f, part + Time::Delta() / time) : 1;
    UpdateTotalSpent(Lerp(from, to, part));
  }
  OnComplete();
}

void TweenSlider::UpdateTotalSpent(float value) {
  // The floor holds for the end of a run too: one that goes to 0 stops at 0.01.
  value = std::max(value, 0.01f);
  if (auto* slider = Get<Slider>()) slider->SetValue(value);
  if (auto* bar = Get<ProgressBar>()) bar->Jump(value);
}

void TweenSlider::OnComplete() {
  if (auto tell = OnTweenComplete) tell();  // a copy: it may set the next one
}

// --- TweenMoveTo

REGISTER_COMPONENT(TweenMoveTo, Component)
void TweenMoveTo::Describe(ClassTable<TweenMoveTo>& t) {
  using Self = TweenMoveTo;
  t.Field("onEnable", &Self::onEnable).Field("disableAfterComplete", &Self::disableAfterComplete);
  t.Field("path", &Self::path).Field("points", &Self::points);
  t.Field("useLocalPosition", &Self::useLocalPosition);
  t.Field("time", &Self::time).Field("delay", &Self::delay);
  t.Field("loopType", &Self::loopType).Field("iterations", &Self::iterations);
  t.Call("MoveTo", &Self::MoveTo).Call("OnComplete", &Self::OnComplete);
}

void TweenMoveTo::OnCreated() {
  // A path replaces the points set in the template. Its places are read once, here, so a stop that
  // moves later doesn't change the way.
  if (!path.empty()) points.clear();
  for (Object* stop : path) {
    // The space must be the one that MoveTo picks by the same switch.
    if (stop) points.push_back(useLocalPosition ? stop->Position() : stop->WorldPosition());
  }
}

void TweenMoveTo::OnEnabled() {
  // Running tweens of the object are ended before its place is noted, as OnDisabled puts it back
  // there.
  Tween::Kill(Owner());
  startingPosition = Owner()->Position();
  if (onEnable) MoveTo();
}

void TweenMoveTo::OnDisabled() {
  move_.Kill();
  Owner()->SetPosition(startingPosition);
}

void TweenMoveTo::MoveTo() {
  if (points.empty()) return;
  move_.Kill();
  auto along = useLocalPosition ? Tween::Path : Tween::PathInWorld;
  move_ = along(Owner(), points, time, Tween::Way::Straight).Ease(Ease::Linear).Delay(delay);
  // 0 counts as one round; other numbers, -1 among them, are passed on as they are.
  int rounds = iterations == 0 ? 1 : iterations;
  move_ = loopType == LoopType::Yoyo ? move_.PingPong(rounds) : move_.Loop(rounds);
  move_.OnComplete(this, [this] { OnComplete(); });
}

void TweenMoveTo::OnComplete() {
  if (disableAfterComplete) SetActive(false);
}

// --- FloatTweenPropertyWithCurve

bool FloatTweenPropertyWithCurve::validateTarget(Component* target) {
  const FieldInfo* info = target->Class()->FindField(propertyName);
  // Only a field of type float will do; an int or a double is refused, and field_ then stays as it
  // was.
  if (!info || info->get(target).type() != typeid(float)) return false;
  field_ = MovingField(target, propertyName);
  return true;
}

void FloatTweenPropertyWithCurve::prepareForUse(float duration, bool isFrom) {
  float now = field_.Get()[0];
  duration_ = duration;
  // With the field at 2 and an end value of 10, the way is 8, or 10 if relative, or -8 if isFrom
  // is set. isFrom goes before isRelative.
  difference_ = isFrom ? now - endValue_ : isRelative_ ? endValue_ : endValue_ - now;
}

void FloatTweenPropertyWithCurve::tick(float elapsed) const {
  // The curve is read by the share of time gone: 0.5 of 2 seconds reads it at 0.25. A duration of
  // 0 reads it at 1 and avoids the division.
  field_.Set({difference_ * tweenCurve.At(duration_ > 0 ? elapsed / duration_ : 1)});
}

// Makes its object, once it is let go, the place from which another one starts.
class SetFromTweenTransform : public Component {
 public:
  static void Describe(ClassTable<SetFromTweenTransform>& t) {
    t.Field("tween", &SetFromTweenTransform::tween);
    t.Call("OnPress", &SetFromTweenTransform::OnPress);
    t.Call("SetFromTransform", &SetFromTweenTransform::SetFromTransform);
  }
  Ref<TweenTransform> tween;

  void OnPress(bool pressed) {
    if (!pressed) SetFromTransform();
  }
  void SetFromTransform() {
    if (tween) tween->from = Owner();
  }
};
REGISTER_COMPONENT(SetFromTweenTransform, Component)
