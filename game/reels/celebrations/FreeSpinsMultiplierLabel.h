#pragma once
// What the machine multiplies the wins of its free spins with, or what a feature sends by
// kRefreshMultiplier, once. Its badge pops when that rises, and is hidden while it is 1.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/bus/Notice.h"
#include "runtime/scene/Component.h"

class Label;
struct Notification;

class FreeSpinsMultiplierLabel : public Component {
 public:
  static void Describe(ClassTable<FreeSpinsMultiplierLabel>& t);
  Ref<Label> label;  // beside it, unless told otherwise
  Ref<Object> badge;
  bool refreshOnSpinStart = true;

  void RefreshLabel();
  void OnCreated() override;
  void OnEnabled() override { RefreshLabel(); }

 private:
  void OnSpinStarted();
  void RefreshMultiplier(const Notification& notice);
  void Show(const Decimal& multiplier);
  Decimal shown_ = 1;
};

inline constexpr Notice<Decimal> kRefreshMultiplier{"RefreshMultiplier", "mult"};
