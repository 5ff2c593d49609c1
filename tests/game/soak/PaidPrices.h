#pragma once
// Looks at each payment for a spin. It must be what the player has chosen: by the bet's buttons,
// else what he has paid last. An old bet that comes back by itself, or one that a machine has
// taken, is a fault. And the field must have shown it: a price that has risen by itself for most of
// a second, and not since before the autospin that pays it.
#include <functional>
#include <string>

#include "core/Decimal.h"
#include "game/app/bus/Notification.h"
#include "runtime/scene/Component.h"

class BetControls;
class MachineFront;

class PaidPrices : public Component {
 public:
  static void Describe(ClassTable<PaidPrices>& t);
  void OnCreated() override;
  void OnLateFrame() override;

  // Around all that his hand does: a bet that changes meanwhile is his choice.
  void BeginAct() { isActing_ = true; }
  void EndAct() {
    SeeChoice();
    isActing_ = false;
  }
  std::function<void(const std::string& fault)> report;

 private:
  void SeeChoice();
  void OnPaid(const Notification& notice);
  void CompareWithField(const Decimal& paid) const;

  Decimal price_ = -1;      // negative as long as nobody knows
  bool hasChosen_ = false;  // another one, in this visit
  bool isActing_ = false;
  Decimal ownBetBefore_;  // in the last picture
  const MachineFront* machineBefore_ = nullptr;
  double chosenAt_ = -1;

  Ref<const BetControls> field_;
  Decimal shown_;                // in the last picture
  double roseAt_ = -1;           // by itself
  bool roseInAutospin_ = false;  // which still runs
};
