// Keeper's Long Beam. A wild fills its reel and locks it. That earns a respin, until no new one
// lands; in free spins the reel stays to their end instead. Free spins come by chance, with any
// spin that brings no wild.
#include <algorithm>

#include "game/machines/BeginnersHits.h"

class LumeraySlotMachine : public SlotMachine {
 public:
  void RetryFreespins() override {
    reelsLocked = {};
    SlotMachine::RetryFreespins();
  }

  void AddMinigameScatter() override {
    for (int reel : data().miniGame.reels) {
      if (HasSymbolInReel(SYMBOL_WILD, reel)) continue;
      const int row = RandomSet::singleInRange(0, numberOfRows - 1);
      SetSymbol(reel, row, SYMBOL_WILD);
      return MarkToExpand(reel, row);
    }
  }
  void AddFreespinScatter() override {}

 private:
  void AnalyzeRNGControl() override {
    SlotMachine::AnalyzeRNGControl();
    control |= runLumerayFTUX();
  }
  SpinControl runFTUX() override { return SpinControl::NATURAL; }

  // A new player who runs dry gets all three wild reels, and a respin that pays.
  SpinControl runLumerayFTUX() {
    if (auto rescue = RescueBeginner(*this, bias_)) return *rescue;
    const bool helps = bias_.desiresFTUXHits && HelpsAtLevel(host().level());
    return helps ? SpinControl::DESIRE_HIT : SpinControl::NATURAL;
  }

  void SetSlotResults(const std::vector<int>* debugResults) override {
    if (spinType != SpinType::FREESPIN && spinType != SpinType::RESPIN) reelsLocked = {};
    reelsExpanding = {};
    isAnyReelExpanding = false;
    for (int reel = 0; reel < numberOfReels; ++reel) {
      if (!reelsLocked[reel]) FillReel(reel, DrawStop(reel, debugResults));
    }
    CountSymbols();
    if (spinType == SpinType::NONE || spinType == SpinType::TOURNAMENT) return;
    for (int reel = 0; reel < numberOfReels; ++reel) {
      for (int row = 0; row < numberOfRows && !reelsLocked[reel]; ++row) {
        if (slotResults[reel][row] == SYMBOL_WILD) MarkToExpand(reel, row);
      }
      if (steering.givesFeature) AddMinigameScatter();
    }
  }

  void MarkToExpand(int reel, int row) {
    reelsExpanding[reel] = true;
    rowToExpandFrom[reel] = row;
    slotWinningSymbols.AddReel(reel, numberOfRows);  // keeps jackpot symbols off it
  }
  bool HasNewWild() const { return std::ranges::count(reelsExpanding, true) > 0; }

  void TallyFreespinFeature() override {
    const bool mayTrigger =
        spinType == SpinType::NORMAL || spinType == SpinType::BONUS || spinType == SpinType::RESPIN;
    freespinFeatureTriggered = mayTrigger && !HasNewWild() &&
                               (host().Debug().debugForceFreespin ||
                                freespinHitrate * RandomSet::singleInRange(1, 10000) <= 10000);
    freespinsGained = freespinFeatureTriggered ? data().freeSpinAwards.front() : 0;
    anyFeatureHit |= freespinFeatureTriggered;
  }

  void TestRNGControl() override {
    SlotMachine::TestRNGControl();
    // Planted wilds would come with every draw.
    if (Has(control, SpinControl::FORCE_LOSS) && HasNewWild() && !steering.givesFeature) {
      rngRetriesLeft = 1;
    }
  }

  void ActuateResults() override {
    SlotMachine::ActuateResults();
    if (freespinFeatureTriggered) reelsLocked = {};
    isAnyReelExpanding = HasNewWild();
    if (!isAnyReelExpanding) return;
    for (int reel = 0; reel < numberOfReels; ++reel) {
      if (!reelsExpanding[reel]) continue;
      reelsLocked[reel] = true;
      for (int row = 0; row < numberOfRows; ++row) SetSymbol(reel, row, SYMBOL_WILD);
    }
    if (spinType == SpinType::NORMAL || spinType == SpinType::BONUS) lastWin = 0;
    if (spinType != SpinType::FREESPIN) InsertToken(SpinType::RESPIN, spinBetLevel, 1);
    TallyLines();
  }
};
REGISTER_MACHINE(Lumeray, LumeraySlotMachine)
