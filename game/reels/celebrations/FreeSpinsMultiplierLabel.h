#pragma once
// The multiplier of the current free spins, or one that a feature sends by "RefreshMultiplier".
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

struct Notification;

class FreeSpinsMultiplierLabel : public Component {
 public:
  static void Describe(ClassTable<FreeSpinsMultiplierLabel>& t);
  bool refreshOnSpinStart = true;

  void RefreshLabel();
  void OnCreated() override;
  void OnEnabled() override { RefreshLabel(); }

 private:
  void OnSpinStarted();
  void RefreshMultiplier(const Notification& notice);
  Decimal multToShow_ = -1;  // once; below 0 there is none
};
