#pragma once
// What the player has chosen to pay for a spin: by the bet's buttons, else what he has paid last.
// An old bet that comes back by itself, or one that a machine has taken, is a fault.
#include <functional>
#include <string>

#include "core/Decimal.h"
#include "game/app/bus/Notification.h"
#include "runtime/scene/Component.h"

class MachineFront;

class PaidPrices : public Component {
 public:
  static void Describe(ClassTable<PaidPrices>& t);
  void OnCreated() override;

  // Around all that his hand does: a bet that changes meanwhile is his choice.
  void BeginAct();
  void EndAct();
  std::function<void(const std::string& fault)> report;

 private:
  void OnReelsInitialized() { hasChosen_ = false; }
  void OnPaid(const Notification& notice);

  Decimal price_ = -1;      // negative as long as nobody knows
  bool hasChosen_ = false;  // another one, in this visit
  Decimal betBefore_;
  const MachineFront* machineBefore_ = nullptr;
};
