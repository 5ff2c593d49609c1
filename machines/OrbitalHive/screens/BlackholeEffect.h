#pragma once
// Orbital Hive. A black hole opens above the reels and throws a meteor at each cell that turns
// wild.
//
//   hole->PlayBlackhole();  hole->PlayMeteor(2, 0);  hole->Close();
#include "game/reels/effects/ReelFXType.h"

class BlackholeEffect;

class ReelFXTypeBlackhole : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeBlackhole>& t);
  Ref<BlackholeEffect> blackholeEffect;
};

class BlackholeEffectHandler : public Component {
 public:
  static constexpr const char* kEffect = "BlackholeEffect (ReelFX)";
  void PlayBlackhole();
  void PlayMeteor(int column, int row);  // the symbol flips when it lands
  void Close();                          // the hole shrinks; the sparks of the landings live on
  void HideAll();                        // at once; a meteor on its way never lands

 private:
  Ref<ReelFXTypeBlackhole> effect_;  // none before it first plays
};
