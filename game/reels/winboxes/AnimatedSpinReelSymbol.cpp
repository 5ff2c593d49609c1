#include "game/reels/winboxes/AnimatedSpinReelSymbol.h"

#include <algorithm>

#include "core/Random.h"
#include "runtime/motion/Sequence.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(AnimatedSpinReelSymbol, Component)

void AnimatedSpinReelSymbol::Describe(ClassTable<AnimatedSpinReelSymbol>& t) {
  using Wheel = AnimatedSpinReelSymbol;
  t.Field("symbolSprite", &Wheel::symbolSprite).Field("startForce", &Wheel::startForce);
  t.Field("spinStage1Type", &Wheel::spinStage1Type).Field("spinStage2Type", &Wheel::spinStage2Type);
  t.Field("stage1Duration", &Wheel::stage1Duration).Field("stage2Duration", &Wheel::stage2Duration);
  t.Field("stage3Duration", &Wheel::stage3Duration).Field("stopForce", &Wheel::stopForce);
  t.Field("rotations", &Wheel::rotations).Field("totalWedges", &Wheel::totalWedges);
  t.Field("wheelSpinSound", &Wheel::wheelSpinSound).Field("wheelSpinStop", &Wheel::wheelSpinStop);
  t.Call("OnSpinComplete", &Wheel::OnSpinComplete);
}

void AnimatedSpinReelSymbol::Play() {
  ClearAnimation();
  isSpinning_ = true;
  int wedge = 360 / std::max(1, totalWedges);
  auto end = static_cast<float>(rotations * 360 + wedge * Random::Looks().Next(1, totalWedges / 2));
  Object* wheel = Turned();
  sequence_ = Sequence(this)
                  .Append(Tween::Turn(wheel, startForce, stage1Duration).Ease(spinStage1Type))
                  .Append(Tween::Turn(wheel, end, stage2Duration).Ease(spinStage2Type))
                  .Append(Tween::PunchTurn(wheel, {0, 0, stopForce}, stage3Duration));
  if (!wheelSpinSoundLoop_) {
    wheelSpinSoundLoop_ = Sound::Play(wheelSpinSound, {.delay = stage1Duration, .loop = true});
  }
  CancelCall("OnSpinComplete");
  CallLater("OnSpinComplete", stage1Duration + stage2Duration + stage3Duration);
}

void AnimatedSpinReelSymbol::OnSpinComplete() {
  wheelSpinSoundLoop_.Stop();
  if (isSpinning_) Sound::Play(wheelSpinStop);
  isSpinning_ = false;
}

void AnimatedSpinReelSymbol::ClearAnimation() {
  sequence_.Kill();
  Turned()->SetTurn(0);
}

void AnimatedSpinReelSymbol::OnDisabled() {
  ClearAnimation();
  CancelCall("OnSpinComplete");
  isSpinning_ = false;
  wheelSpinSoundLoop_.Stop();
}
