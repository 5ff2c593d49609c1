#pragma once
// What the machine multiplies the wins of its free spins with, on a badge that pops when it rises.
// Hidden while that is once.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Label;

class FreeSpinMultiplier : public Component {
 public:
  static void Describe(ClassTable<FreeSpinMultiplier>& t);
  Ref<Object> badge;
  Ref<Label> label;

  void OnSpinStarted();
  void OnCreated() override;
  void OnEnabled() override { Show(1); }

 private:
  void Show(const Decimal& multiplier);
  Decimal shown_ = 1;
};
