#pragma once
// Brass Star Railway. Winning wilds that stand on each other become one, two or three cells high:
// the living symbols "wi_2" and "wi_3" of the machine.
#include "runtime/scene/Component.h"

class TwoThreeColumnExpansionEffectHandler : public Component {
 public:
  static constexpr const char* kEffect = "TwoThreeColumnExpansionEffect (ReelFX)";
  bool CheckExpension();  // true when a reel has some
  void Show(int reel, int row, int height);
  bool IsShowing(int reel) const;
  void Hide(int reel);
  void HideAll();
};
