#pragma once
// One of the layers on which the reels' effects lie.
#include "game/reels/effects/ReelFXType.h"

class ReelFXPanel : public Component {
 public:
  static void Describe(ClassTable<ReelFXPanel>& t);
  bool reelsCamera = true;

  // As many copies of the template as it wants. Empty when it is no effect.
  std::vector<Ref<ReelFXType>> AddReelFX(const std::string& path, int reels);
};
