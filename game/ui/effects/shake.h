#pragma once
// Shakes its object and puts it back, to draw the eye:
//   <shake shakeRotate="true" rotationMagnitude="0 0 8" randomDelay="true"/>
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"

class shake : public Component {
 public:
  static void Describe(ClassTable<shake>& t);

  bool shakePosition = false, shakeRotate = false;
  Vec3 positionMagnitude, rotationMagnitude;  // the first only for ShakeNow
  Ref<Object> positionEventReceiver, rotationEventReceiver;
  std::string positionCallWhenFinished, rotationCallWhenFinished;
  bool shakeOnEnable = true;
  int iterations = 1;
  float duration = 1, startDelay = 1;
  bool randomDelay = false;
  Vec2 minMaxDelay{12, 35};
  float shakeNowDuration = 2;
  bool isShaking = false;

  void Shake();     // after its delay, and dying down
  void ShakeNow();  // at full strength to the end
  void Stop();
  void setInitialValues();  // it rests where it stands now

  void OnEnabled() override;
  void OnDisabled() override { Stop(); }

 private:
  enum class What { Position, Rotation };
  Tween Jolt(What what, Vec3 strength, float seconds, bool fadeOut);
  void Rest();

  Vec3 initialPosition_, initialRotation_;
};
