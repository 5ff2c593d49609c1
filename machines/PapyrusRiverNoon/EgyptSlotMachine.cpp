// Papyrus River Noon. The n-th free spin pays n times, and each bonus symbol that lands in one adds
// another. The pays already count that every wild doubles its line.
#include "game/engine/machine/SlotMachine.h"

class EgyptSlotMachine : public SlotMachine {
 public:
  void RetryFreespins() override {
    if (freespinRetryCount == 0) currentFreespinMult_ = 0;
    SlotMachine::RetryFreespins();
  }

  void AddFreespinScatter() override {
    if (!IsFree()) PlantSymbols(SYMBOL_FREESPIN, numberOfReels, {0, 1, 2});
  }
  void AddMinigameScatter() override {
    if (numFreespinSymbols >= freespinSymbolsToTrigger) return;
    PlantSymbols(SYMBOL_WILD, 3, {0, 1, 2, 3, 4});
  }
  void AddFeature3() override {
    if (IsFree()) PlantSymbols(SYMBOL_FREESPIN, numberOfReels, {1, 2, 3});
  }

 private:
  bool IsFree() const { return spinType == SpinType::FREESPIN; }

  void OneTimeSpinPrep() override {
    currentFreespinMult_ = IsFree() ? currentFreespinMult_ + 1 : 0;
  }

  void TallyFreespinFeature() override {
    SlotMachine::TallyFreespinFeature();
    if (!IsFree() || numFreespinSymbols == 0) return;
    freespinsGained = numFreespinSymbols;
    MarkScatters(SYMBOL_FREESPIN);
    anyFeatureHit = true;
  }

  void SetMultiplier() override { creditWinningsMult = IsFree() ? currentFreespinMult_ : 1; }

  void SetNearHit() override {
    ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, {},
                  [](int, int found) { return 3.0f * static_cast<float>(found); });
  }

  int currentFreespinMult_ = 0;
};
REGISTER_MACHINE(Egypt, EgyptSlotMachine)
