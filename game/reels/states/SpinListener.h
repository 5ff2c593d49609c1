#pragma once
// The base of what follows the reels as they start, and as a spin's show ends.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class SpinListener : public Component {
 public:
  static void Describe(ClassTable<SpinListener>& t);
  void OnCreated() override;
  virtual void OnSpinStarted() {}
  virtual void OnSpinEnded() {}
};
