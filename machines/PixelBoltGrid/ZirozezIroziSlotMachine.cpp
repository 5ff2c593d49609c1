// Pixel Bolt Grid
#include <algorithm>
#include <cstdlib>

#include "game/engine/machine/SlotMachine.h"

// A diamond on which every path is a line. After each win the winning cells alone spin again; in
// free spins every win of such a streak pays once more than the last. No symbol wins free spins: a
// roll before the spin does, if the spin then pays nothing.
class ZirozezIroziSlotMachine : public SlotMachine {
 public:
  int ReelHeight(int reel) const override { return numberOfRows - std::abs(reel - 2); }
  void AddMinigameScatter() override {}
  void AddFreespinScatter() override {}

 private:
  static constexpr int kRoll = 100'000, fgTrigChance = 3235, fgRetrigChance = 1500;
  static constexpr int kHighestMultiplier = 16;
  static constexpr int kForcedRetriggerAt = 3;  // spins left

  void OneTimeSpinPrep() override {
    const int roll = RandomSet::singleInRange(0, kRoll - 1);
    const DebugSwitches& debug = host().Debug();
    if (spinType == SpinType::FREESPIN) {
      fgTriggering = roll < fgRetrigChance ||
                     (debug.debugForceMinigame && GetTokenCount(spinType) == kForcedRetriggerAt);
    } else {
      fgTriggering = roll < fgTrigChance || debug.debugForceFreespin;
    }
  }

  void SetSlotResults(const std::vector<int>* debugResults) override {
    for (int reel = 0; reel < numberOfReels; ++reel) {
      FillReel(reel, DrawStop(reel, debugResults), Keep::LockedCells);
    }
    CountSymbols();
  }

  void TallyFreespinFeature() override {
    freespinHitCreditValue = 0;
    freespinFeatureTriggered =
        fgTriggering && spinType != SpinType::FREESPIN && CalcPayout().IsZero();
    freespinsGained = freespinFeatureTriggered ? data().freeSpinAwards.front() : 0;
    anyFeatureHit |= freespinFeatureTriggered;
  }
  void TallyMinigameFeature() override {}
  void AddNearMisses() override {}

  void ActuateResults() override {
    const bool isFree = spinType == SpinType::FREESPIN;
    symbolsLocked.Clear();
    reelsLocked = {};
    if (CalcPayout().Sign() > 0) {
      LockWhatLost();
      InsertToken(isFree ? SpinType::FREESPIN : SpinType::RESPIN, spinBetLevel, 1);
      if (isFree) creditWinningsMult = std::min(++fgStreak, kHighestMultiplier);
    } else {
      fgStreak = 0;
      if (isFree && fgTriggering) freespinsGained = data().freeSpinAwards.front();
    }
    SlotMachine::ActuateResults();
    if (freespinsGained > 0) fgTriggering = false;
  }

  void LockWhatLost() {
    for (int reel = 0; reel < numberOfReels; ++reel) {
      symbolsLocked.AddReel(reel, ReelHeight(reel));
      reelsLocked[reel] = !slotWinningSymbols.AnyOnReel(reel);
    }
    symbolsLocked -= slotWinningSymbols;
  }

  int fgStreak = 0;           // winning free spins in a row
  bool fgTriggering = false;  // this spin's roll succeeded
};
REGISTER_MACHINE(ZirozezIrozi, ZirozezIroziSlotMachine)
