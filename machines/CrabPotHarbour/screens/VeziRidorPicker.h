#pragma once
// Crab Pot Harbour. One crab trap of the pick game. It holds a crab that is as large as its prize,
// or the wheel.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class TickUpLabel;

class VeziRidorPicker : public Component {
 public:
  static void Describe(ClassTable<VeziRidorPicker>& t);

  Ref<Object> body;  // all of it; has a panel
  Ref<Object> trap, wheel, crab, wheel_bg_light, crab_bg_light, splash;
  Ref<TickUpLabel> numAmountLabel;

  bool Picked() const { return picked_; }
  void Enter();  // it sinks into its place
  // An amount of 0 is the wheel.
  void PickReward(const Decimal& amount);
  void ShowWheelReward(const Decimal& amount) { TickUp(amount); }
  void ShowRemainedReward(const Decimal& amount);

  void OnEnabled() override;

 private:
  Routine Open(Decimal amount);
  Routine Reveal(Decimal amount);
  void TickUp(const Decimal& amount);

  bool picked_ = false, entered_ = false;
};
