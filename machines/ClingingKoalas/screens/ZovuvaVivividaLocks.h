#pragma once
// Clinging Koalas. What lies over the clinging symbols: a glow, and a twig with a leaf for each
// spin that they stay.
#include <vector>

#include "game/reels/effects/ReelFXType.h"
#include "runtime/motion/Tween.h"

class Particles;

// Of one cell.
class ZovuvaVivividaLockEffect : public Component {
 public:
  static void Describe(ClassTable<ZovuvaVivividaLockEffect>& t);

  std::vector<Ref<Object>> fillSprites;  // lowest first
  Ref<Object> fillRoot, glowRoot;
  Ref<Particles> particlesOnFillOff;
  bool fillBarIsVisible = false;  // or about to be

  void SetFilled(int numberFilled);
  void ShowGlow(bool show = true);
  void TurnEverythingOff();
  void OnDisabled() override { TurnEverythingOff(); }

 private:
  void RefreshFill();
  void PlayParticles(int fillNumber);
  Routine ShowFillUI(bool state, float delay);

  int currentFillLevel = 0;
  RoutineHandle showingFillSequence;
};

// Of one reel. On the outer ones it lights the pairs of this spin.
class ReelFXTypeZovuvaVivivida : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeZovuvaVivivida>& t);

  std::vector<Ref<ZovuvaVivividaLockEffect>> symbolInColumn;  // from the top

  void Play() override;
  void Stop() override;

 private:
  void RefreshLockStatus();
  bool IsDoneAnimating() const;
  Routine TurnOffWhenDone();
};
