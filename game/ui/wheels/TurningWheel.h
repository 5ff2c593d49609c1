#pragma once
// What all prize wheels do: wind up, turn to an angle that was drawn beforehand, and settle. From
// the wind-up to the stop nothing can change where it ends. Angles are in degrees, anticlockwise.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"
#include "runtime/sound/Sound.h"

class TurningWheel : public Component {
 public:
  static void Describe(ClassTable<TurningWheel>& t);

  Curve spinStage1Type = Ease::CubicOut;  // the wind-up
  float startForce = -25, stage1Duration = 1;
  Curve spinStage2Type = Ease::QuadOut;  // the turn
  float stage2Duration = 5;
  float stopForce = 2, stage3Duration = 0.5f;  // the settling
  bool loopWheelSpinSound = true;
  std::string wheelSpinSound, wheelStopSound, wheelWinSound;

  bool isSpinning() const { return stage_ != Stage::Resting; }
  void StopWheelSound();  // and announces the result

  void OnDisabled() override { wheelAudioSource_.Stop(); }  // the spin goes on, unseen

 protected:
  // `rounds` and `sign` (of wind-up and settling) say how it gets there, never where.
  void TurnTo(float restAngle, int rounds, float sign = 1);
  void FinishSettling();

  virtual Object* Disc() const { return Owner(); }
  virtual Tween Settle(float degrees) = 0;
  virtual void OnWindupComplete() = 0;
  virtual void OnSpinStop() = 0;
  virtual void OnSpinComplete() = 0;

 private:
  enum class Stage { Resting, Turning, Settling };
  Stage stage_ = Stage::Resting;
  float restAngle_ = 0;
  Tween settling_;
  SoundHandle wheelAudioSource_;
};
