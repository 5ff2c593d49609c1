#pragma once
// How experience is seen to be earned: a star flies from the bet to the level, and the bar glows.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "runtime/scene/Component.h"

class Particles;
class TweenAlpha;
class TweenColour;
class TweenScale;

class SliderParticleEffect : public Component {
 public:
  static void Describe(ClassTable<SliderParticleEffect>& t);

  void StartEffect() { PowerUpSliderEffect(true); }
  void StopEffect() { PowerUpSliderEffect(false); }
  void PowerUpSliderEffect(bool on);
  bool isMinVisible() const;  // it has come past `minVisiblePoint`

  Ref<Particles> energyOrbs;
  // Each may be missing.
  Ref<TweenScale> energyOrbsScale;
  Ref<TweenAlpha> energyOrbsAlpha;
  Ref<TweenColour> energyOrbsColor;
  Ref<Object> minVisiblePoint;
};

// Stands where the stars start; each is made from a template, so several may be on their way.
class ExperienceStars : public Component {
 public:
  static void Describe(ClassTable<ExperienceStars>& t);
  void Send(Object* destination);

  std::string star;
  float seconds = 0.8f;  // when the bar begins to count

 private:
  Routine Fly(Ref<Object> destination);
};

inline constexpr Notice<> kDestinationReachedEXP{"OnDestinationReachedEXP"};
