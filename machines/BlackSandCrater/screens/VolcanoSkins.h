#pragma once
// Black Sand Crater. How a volcano looks while it gathers stickers, and when it throws wilds. Each
// machine has a skin of its own for both: lava, or popcorn.
#include <array>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Particles;

class VolcanoAnticipationEffect : public Component {
 public:
  static void Describe(ClassTable<VolcanoAnticipationEffect>& t);
  Ref<Particles> minorSplash;

  bool VolcanoActive() const { return volcanoActive; }
  void AddStickers(int count);
  void ClearStickers() { stickerCount = 0; }
  void OnNormalStickerHit();  // the first of a spin shows the new count
  virtual void Activate() { volcanoActive = true; }
  virtual void Deactivate() { volcanoActive = false; }

 protected:
  virtual void PlayAnticipation() {}
  int stickerCount = 0;

 private:
  bool volcanoActive = false, playOnce = false;
};

// The more wilds, the more it throws: so many at once, and so many again in each of some cycles.
class VolcanoEruptionEffect : public Component {
 public:
  static void Describe(ClassTable<VolcanoEruptionEffect>& t);
  Ref<Particles> stickerParticle, splashParticle;  // the latter may be missing

  void Play(int wilds);

 protected:
  struct Bursts {
    int first, again, cycles;
  };
  Bursts smallBursts{}, midBursts{}, highBursts{15, 20, 3}, maxiBursts{50, 15, 5};
};
