#pragma once
// The effects of the reels that any machine may play. Most are a name for a template and no more.
// Those that the reels view plays by itself lie in reelfx/always; a machine asks for the others by
// their template's name, in its handler's Init or under "reelFX" in its data.
#include <vector>

#include "game/engine/machine/MachineTypeFwd.h"
#include "game/reels/effects/ReelFXType.h"

class Particles;
class TextureView;

class ReelFXTypeColorOscilate : public ReelFXType {};
class ReelFXTypeFlashAllReels : public ReelFXType {};
class ReelFXTypeReelBorderRacerWild : public ReelFXType {};
class ReelFXTypeReelQuickFlash : public ReelFXType {};
class ReelFXTypeScrollingRainbow : public ReelFXType {};
class ReelFXTypeSparklingReelBorder : public ReelFXType {};
class ReelFXTypeStreakParticleBurst : public ReelFXType {};
class ReelFXTypeTestEffect : public ReelFXType {};

// Fire around a reel; on one machine it is magic.
class ReelFXTypeFlamingReelBorder : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeFlamingReelBorder>& t);
  std::vector<Ref<Object>> fireEffects, magicEffect;

  void Play() override;
  void ShowFireEffect(bool isFire);
};

// Arrows that run the way the reel is nudged.
class ReelFXTypeNudge : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeNudge>& t);
  Ref<TextureView> scrollUVs;  // upside down, so that its picture runs the way it scrolls

  void Play() override;
};

// A light that laps the reel, the faster the greater the suspense.
class ReelFXTypeReelBorderRacer : public ReelFXType {
 public:
  void PlayWithTimeScale(float effectTimeScale) override;
};

// On a reel that stands while the others spin, until a spin ends with it free.
class ReelFXTypeReelLock : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeReelLock>& t);
  std::vector<MachineType> machineTypeExceptions;

  void Play() override;
  void OnCreated() override;

 private:
  void OnSpinEnded();
};

// A part of an effect that ends with a burst.
class ReelFXSubEffect : public Component {
 public:
  static void Describe(ClassTable<ReelFXSubEffect>& t);
  Ref<Particles> finaleParticles;

  void OnFinale();
};
