#pragma once
// Spark Coil Attic. Lays one great symbol, with its multiplier, over each block that a free spin
// has merged.
#include "runtime/scene/Component.h"

class MergingSameSymbolHandler : public Component {
 public:
  void Show();
  void HideAll();
};
