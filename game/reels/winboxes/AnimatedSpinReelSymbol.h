#pragma once
// Spins the symbol of a win box like a small prize wheel: it winds back, turns, and settles.
#include "core/ClassTableFwd.h"
#include "runtime/motion/Ease.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"
#include "runtime/sound/Sound.h"

class AnimatedSpinReelSymbol : public Component {
 public:
  static void Describe(ClassTable<AnimatedSpinReelSymbol>& t);

  Ref<Object> symbolSprite;  // what turns; its own object unless told otherwise
  Ease spinStage1Type = Ease::Linear, spinStage2Type = Ease::Linear;
  float startForce = -15, stage1Duration = 0.5f;  // degrees, seconds
  float stage2Duration = 0.5f;
  float stopForce = 0.3f, stage3Duration = 0.5f;
  int rotations = 3, totalWedges = 20;
  std::string wheelSpinSound = "reels/anticipation", wheelSpinStop = "reels/anticipation-stop";

  void Play();
  void ClearAnimation();
  void OnDisabled() override;

 private:
  void OnSpinComplete();
  Object* Turned() const { return symbolSprite ? symbolSprite.Get() : Owner(); }

  Tween sequence_;
  SoundHandle wheelSpinSoundLoop_;
  bool isSpinning_ = false;
};
