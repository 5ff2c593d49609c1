#pragma once
// Keeps the next spin from starting as long as its object is active: autospin waits and goes on,
// and so does the window of free spins.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class HaltNextSpinWhileActive : public Component {
 public:
  static void Describe(ClassTable<HaltNextSpinWhileActive>&) {}
  void OnEnabled() override;
  void OnDisabled() override;
};
