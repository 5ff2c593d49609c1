#pragma once
// Draws particles to a place once they have flown free for a while: coins into a purse. It starts
// empty; set `endPoint`, then play them.
#include "core/ClassTableFwd.h"
#include "runtime/math/Geometry.h"
#include "runtime/scene/Component.h"

class Particles;

class ParticleAttraction : public Component {
 public:
  static void Describe(ClassTable<ParticleAttraction>& t);

  Ref<Particles> PS;          // those beside it, unless told otherwise
  Vec3 endPoint;              // in the world
  float attractionSpeed = 1;  // screen heights a second
  float delay = 0;            // seconds of play until the pull
  float stopTime = 0.2f;      // so long before that, new ones start still
  bool destroyWhenReached = false;
  float destroyRadius = 20;
  bool getFormParticleSystem = true;  // all start at the top speed of the particles; else these:
  float startSpeedMin = 400, startSpeedMax = 600;

  void OnCreated() override;
  void OnEnabled() override;
  void OnLateFrame() override;
  void OnDisabled() override;

 private:
  void Attract();
  float acturalDelay_ = 0;  // seconds of play
};
