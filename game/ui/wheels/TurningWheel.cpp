/*
 * Runs a spin as a chain of tweens, each started by the end of the one before: wind-up, turn,
 * settling. Subclasses supply the settling and hear of each step through the virtual methods.
 * TurnTo doesn't test the stage, so its caller must first make sure that the wheel rests.
 */
#include "game/ui/wheels/TurningWheel.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TurningWheel, Component)
void TurningWheel::Describe(ClassTable<TurningWheel>& t) {
  using W = TurningWheel;
  t.Field("spinStage1Type", &W::spinStage1Type).Field("stage1Duration", &W::stage1Duration);
  t.Field("spinStage2Type", &W::spinStage2Type).Field("stage2Duration", &W::stage2Duration);
  t.Field("startForce", &W::startForce).Field("stopForce", &W::stopForce);
  t.Field("stage3Duration", &W::stage3Duration).Field("loopWheelSpinSound", &W::loopWheelSpinSound);
  t.Field("wheelSpinSound", &W::wheelSpinSound, "sound");
  t.Field("wheelStopSound", &W::wheelStopSound, "sound");
  t.Field("wheelWinSound", &W::wheelWinSound, "sound");
}

void TurningWheel::TurnTo(float restAngle, int rounds, float sign) {
  stage_ = Stage::Turning;
  restAngle_ = restAngle;
  auto stop = [this, sign] {
    stage_ = Stage::Settling;
    settling_ = Settle(stopForce * sign).OnComplete(this, [this] { FinishSettling(); });
    // The sound stops before the subclass hears of it: a handler there may start a new spin, whose
    // loop would otherwise be cut off.
    StopWheelSound();
    OnSpinStop();
  };
  auto turn = [this, rounds, stop] {
    Tween::Turn(Disc(), restAngle_ + 360.f * rounds, stage2Duration)
        .Ease(spinStage2Type)
        .OnComplete(this, stop);
    OnWindupComplete();
  };
  Tween::Turn(Disc(), startForce * sign, stage1Duration)
      .Relative()
      .Ease(spinStage1Type)
      .OnComplete(this, turn);
  if (!wheelSpinSound.empty() && IsEnabled()) {
    wheelAudioSource_ = Sound::Play(wheelSpinSound, {.loop = loopWheelSpinSound});
  }
}

void TurningWheel::FinishSettling() {
  if (stage_ != Stage::Settling) return;
  // Set before OnSpinComplete, so that a new spin can be started from there.
  stage_ = Stage::Resting;
  settling_.Kill();
  // Drops the full rounds and what is left of the wobble: 1170 after three rounds becomes 90.
  Disc()->SetTurn(restAngle_);
  OnSpinComplete();
}

void TurningWheel::StopWheelSound() {
  if (loopWheelSpinSound) wheelAudioSource_.Stop();
  if (!wheelStopSound.empty()) Sound::Play(wheelStopSound);
  if (!wheelWinSound.empty()) Sound::Play(wheelWinSound, {.delay = 0.3f});
}
