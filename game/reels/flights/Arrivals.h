#pragma once
// What a flying object (FlyToTarget.h) does when it is there.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Particles;
class Sprite;

// It bursts, and goes.
class DestinationReachedEffect : public Component {
 public:
  static void Describe(ClassTable<DestinationReachedEffect>& t);

  Ref<Sprite> sprite;
  Ref<Particles> particles;
  std::string postNotification;
  bool destroySelf = true;
  float destroyDelay = 0.25f;
  Ref<Object> immediatelyDisableOnReached;
  float delayDisable = 0;  // none when the player has stopped the reels

  void DestinationReached();

 private:
  void DisableReached();
};

// The place where coins are kept flashes; the coin stays.
class PlayCoinHighlight : public Component {
 public:
  static void Describe(ClassTable<PlayCoinHighlight>& t);
  void Play();
  void OnCreated() override;

 private:
  Ref<Particles> coinHighlight;
};
