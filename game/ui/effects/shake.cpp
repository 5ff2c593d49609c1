#include "game/ui/effects/shake.h"

#include <cmath>

#include "core/Random.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(shake, Component)
void shake::Describe(ClassTable<shake>& t) {
  t.Field("shakePosition", &shake::shakePosition)
      .Field("positionMagnitude", &shake::positionMagnitude);
  t.Field("positionEventReceiver", &shake::positionEventReceiver);
  t.Field("positionCallWhenFinished", &shake::positionCallWhenFinished);
  t.Field("shakeRotate", &shake::shakeRotate).Field("rotationMagnitude", &shake::rotationMagnitude);
  t.Field("rotationEventReceiver", &shake::rotationEventReceiver);
  t.Field("rotationCallWhenFinished", &shake::rotationCallWhenFinished);
  t.Field("shakeOnEnable", &shake::shakeOnEnable).Field("iterations", &shake::iterations);
  t.Field("duration", &shake::duration).Field("shakeNowDuration", &shake::shakeNowDuration);
  t.Field("startDelay", &shake::startDelay).Field("randomDelay", &shake::randomDelay);
  t.Field("minMaxDelay", &shake::minMaxDelay).Call("setInitialValues", &shake::setInitialValues);
  t.Call("Shake", &shake::Shake).Call("ShakeNow", &shake::ShakeNow).Call("Stop", &shake::Stop);
}

void shake::OnEnabled() {
  setInitialValues();
  if (shakeOnEnable) Shake();
}

void shake::setInitialValues() {
  initialPosition_ = Owner()->Position();
  initialRotation_ = Owner()->Turn();
}

void shake::Shake() {
  auto later = [this](Tween jolt) {
    jolt.Delay(randomDelay ? Random::Looks().Range(minMaxDelay.x, minMaxDelay.y) : startDelay)
        .Loop(iterations);
  };
  if (shakeRotate) later(Jolt(What::Rotation, rotationMagnitude, duration, true));
  if (shakePosition) later(Jolt(What::Position, {10, 10, 10}, duration, true));
}

void shake::ShakeNow() {
  if (shakeRotate) Jolt(What::Rotation, rotationMagnitude, shakeNowDuration, false);
  if (shakePosition) Jolt(What::Position, positionMagnitude, shakeNowDuration, false);
}

// Another place in every frame; positions stay on whole units, so that pictures stay sharp.
Tween shake::Jolt(What what, Vec3 strength, float seconds, bool fadeOut) {
  isShaking = true;
  auto step = [=, this](float part) {
    Random& random = Random::Looks();
    const Vec3 by =
        strength * Vec3{random.Range(-1, 1), random.Range(-1, 1), random.Range(-1, 1)} * part;
    if (what == What::Rotation) return Owner()->SetTurn(initialRotation_ + by);
    Owner()->SetPosition(initialPosition_ + Vec3{std::round(by.x), std::round(by.y), 0});
  };
  return Tween::Value(this, 1, fadeOut ? 0 : 1, seconds, step)
      .Ease(Ease::Linear)
      .OnComplete(this, [=, this] {
        Rest();
        Object* receiver = what == What::Position ? positionEventReceiver : rotationEventReceiver;
        const std::string& message =
            what == What::Position ? positionCallWhenFinished : rotationCallWhenFinished;
        if (receiver && !message.empty()) receiver->Send(message, Ref<Object>(Owner()));
      });
}

void shake::Stop() {
  Tween::Kill(this);
  Tween::Kill(Owner());
  Rest();
}

void shake::Rest() {
  Owner()->SetPosition(initialPosition_);
  Owner()->SetTurn(initialRotation_);
  isShaking = false;
}
