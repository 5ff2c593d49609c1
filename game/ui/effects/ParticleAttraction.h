#pragma once
// Draws the particles beside it to a place once they have flown free for a while: coins into a
// purse.
#include "core/ClassTableFwd.h"
#include "runtime/math/Geometry.h"
#include "runtime/scene/Component.h"

class ParticleAttraction : public Component {
 public:
  static void Describe(ClassTable<ParticleAttraction>& t);

  Vec3 endPoint;              // in the world
  float attractionSpeed = 1;  // screen heights a second
  float delay = 0;            // of each particle, in seconds
  bool destroyWhenReached = false;
  float destroyRadius = 20;

  void OnLateFrame() override;
};
