// Glassblower Canal. Three or more jackpot symbols win the pool of their number. With a respin
// symbol among them they lock first, and respins may add to them.
#include "game/machines/jackpots/HoldAndRespinSlotMachine.h"

class VideravEdorevSlotMachine : public HoldAndRespinSlotMachine {
 public:
  Decimal RespinTotal() const override { return jackpots.GetJackpotAward(symbolsLocked.Count()); }

  void AddMinigameScatter() override { PlantFeature(SYMBOL_FEATURE_JACKPOT, 0, numberOfRows - 1); }
  void AddFreespinScatter() override { PlantFeature(SYMBOL_RESPIN_JACKPOT, 0, numberOfRows - 1); }

 private:
  static constexpr Symbol SYMBOL_FEATURE_JACKPOT{"jj"}, SYMBOL_RESPIN_JACKPOT{"jr"};

  // No pool is for a full window, so one of the free cells stays blank throughout.
  bool OnEnoughSymbols(CellSet cells) override {
    if (GetResultsSymbolCount(SYMBOL_RESPIN_JACKPOT) == 0) return false;
    CellSet free;
    for (int reel = 0; reel < numberOfReels; ++reel) free.AddReel(reel, numberOfRows);
    free -= cells;
    int before = RandomSet::singleInRange(0, free.Count() - 1);
    ForEachCell(free, [&](int reel, int row) {
      if (before-- == 0) respinForcedBlankIndex = CellIndex(reel, row);
    });
    return true;
  }
  bool CanLand(int reel, int row) const override {
    return CellIndex(reel, row) != respinForcedBlankIndex;
  }
  void PayJackpots() override { Award(numFeatureSymbols()); }
  int NoteOfCell(int reel, int row) const override { return !CanLand(reel, row); }
  void RestoreNote(int reel, int row, int staysBlank) override {
    if (staysBlank) respinForcedBlankIndex = CellIndex(reel, row);
  }
  int CellIndex(int reel, int row) const { return row * numberOfReels + reel; }

  int respinForcedBlankIndex = 0;
};

REGISTER_MACHINE(VideravEdorev, VideravEdorevSlotMachine)
