#pragma once
// Spark Coil Attic. Lays one great symbol, with its multiplier, over each block that a free spin
// has merged.
#include "runtime/scene/Component.h"

class MergingSameSymbolHandler : public Component {
 public:
  static constexpr const char* kEffect = "MergingSameSymbolEffect (ReelFX)";
  void Show();
  void HideAll();
};
