#pragma once
// Greenwood Arrow Fair. Each symbol that raises the multiplier names its new value, then shoots an
// arrow at the target that shows it.
#include "runtime/scene/Component.h"

class MultiplierUpSymbolHandler : public Component {
 public:
  static constexpr const char* kEffect = "MultiplierUpSymbolEffect (ReelFX)";
  void Show();
  void HideAll();
};
