#pragma once
// The bar below the reels while free spins run: how many remain, and what they have won so far.
// A machine adds displays of its own by machines/TITLE/templates/StatusBar.xml.
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class CountUpLabel;
class Label;
class TweenPosition;

class FreeSpinStatusBar : public Component {
 public:
  static void Describe(ClassTable<FreeSpinStatusBar>& t);

  Ref<Label> spinsRemainingLabel;  // stars that add spins fly there
  std::vector<Ref<Label>> moreSpinsRemainingLabel;
  std::vector<Ref<CountUpLabel>> spinsTotalWonLabel;
  Ref<TweenPosition> spinHUDTween;  // from shown to hidden
  Ref<Object> freeSpin2XLabel, freeSpin3XLabel;
  Ref<Object> freeSpinCoinDestination;  // the coins of a win fly there
  Ref<Object> UXContainer;              // holds the machine's own display

  void SetSpinsRemainingLabel(int spins);
  void SetTotalWinLabel(const Decimal& totalWin);
  void RegisterSpinsRemainingLabel(Label* label);
  void RegisterTotalWonLabel(CountUpLabel* label);
  void OnEnabled() override;

 private:
  void ShowSpinsRemaining();
  int spins_ = 0;
  bool initialized = false;
};

// On such a template: its labels follow the bar's.
class FreeSpinMachineStatusBar : public Component {
 public:
  static void Describe(ClassTable<FreeSpinMachineStatusBar>& t);
  std::vector<Ref<Label>> freespinsLabels;
  std::vector<Ref<CountUpLabel>> amountLabels;
  void RegisterLabels(FreeSpinStatusBar* bar) const;
  virtual void Setup() {}
  void OnStart() override { Setup(); }
};
