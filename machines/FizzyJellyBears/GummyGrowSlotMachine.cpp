// Fizzy Jelly Bears. Lines pay from both sides. A wild grows over its reel, which stays for a
// respin; the first spin without a new wild frees them all.
#include <algorithm>

#include "game/engine/machine/SlotMachine.h"
#include "game/machines/WildReelsNote.h"

class GummyGrowSlotMachine : public SlotMachine {
  static constexpr int REVERSE_LINES_INDEX = 25;  // from here on, the same lines from the right

  void PrepMachine() override {
    SlotMachine::PrepMachine();
    isAnyReelExpanding = false;
    if (spinType == SpinType::NORMAL) wildReelsBits = triggeringWildReelsBits = 0;
  }

  void SetSlotResults(const std::vector<int>* debugResults) override {
    for (int reel = 0; reel < numberOfReels; ++reel) {
      if (!reelsLocked[reel]) FillReel(reel, DrawStop(reel, debugResults));
    }
    CountSymbols();
    reelsExpanding = {};
    for (int reel = 0; reel < numberOfReels; ++reel) {
      for (int row = 0; row < numberOfRows && !reelsLocked[reel]; ++row) {
        if (slotResults[reel][row] == SYMBOL_WILD) ExpandFrom(reel, row);
      }
    }
  }

  // Marked as winning, the reel is safe from rubies and stray jackpot symbols.
  void ExpandFrom(int reel, int row) {
    reelsExpanding[reel] = true;
    rowToExpandFrom[reel] = row;
    slotWinningSymbols.AddReel(reel, numberOfRows);
  }

  void TallyLines() override {
    fullWinningLines.clear();
    SymbolGrid mirrored = slotResults;
    std::reverse(mirrored.begin(), mirrored.begin() + numberOfReels);
    for (int i = 0; i < numberOfLines(); ++i) {
      lineCreditValues[i] =
          i < REVERSE_LINES_INDEX
              ? GetLineValue(lineStrings[i], lineWinningSymbols[i])
              : GetReverseLineValue(mirrored, lineStrings[i], lineWinningSymbols[i]);
    }
  }

  Decimal GetReverseLineValue(const SymbolGrid& mirrored, const Line& line, Line& winningSymbols) {
    winningSymbols.fill(-1);
    Line backwards = line;
    std::reverse(backwards.begin(), backwards.begin() + numberOfReels);
    const LineRun run = ReadLine(mirrored, backwards, payoutData, lineRules);
    if (run.pay == 0 || run.length == numberOfReels) return 0;  // a full line pays from the left
    for (int reel = numberOfReels - run.length; reel < numberOfReels; ++reel) {
      slotWinningSymbols.Add(reel, line[reel]);
      winningSymbols[reel] = line[reel];
    }
    return spinBetLevel * run.pay;
  }

  void TallyFreespinFeature() override {}
  void TallyMinigameFeature() override {}

  void ActuateResults() override {
    SlotMachine::ActuateResults();
    for (int reel = 0; reel < numberOfReels; ++reel) {
      if (!reelsExpanding[reel]) continue;
      reelsLocked[reel] = isAnyReelExpanding = true;
      wildReelsBits |= 1 << reel;
      for (int row = 0; row < numberOfRows; ++row) SetSymbol(reel, row, SYMBOL_WILD);
    }
    if (spinType == SpinType::NORMAL) triggeringWildReelsBits = wildReelsBits;
    if (!isAnyReelExpanding) return reelsLocked.fill(false);
    InsertToken(SpinType::RESPIN, spinBetLevel, 1);
    TallyLines();
  }

  void AddMinigameScatter() override {}
  void AddFreespinScatter() override {
    for (int reel : data().freeSpins.reels) {
      if (HasSymbolInReel(SYMBOL_WILD, reel)) continue;
      const int row = RandomSet::singleInRange(0, numberOfRows - 1);
      SetSymbol(reel, row, SYMBOL_WILD);
      return ExpandFrom(reel, row);
    }
  }

  void LogSample() override {
    SlotMachine::LogSample();
    const bool isRespin = spinType == SpinType::RESPIN;
    sample.Count(WildReelsNote(isRespin ? "respin " : "MG ", wildReelsBits, numberOfReels),
                 finalCreditPayout);
    if (isRespin && isAnyReelExpanding) sample.Count("respin retrigger");
    if (triggeringWildReelsBits == 0) return;
    sample.Count(WildReelsNote("trigger ", triggeringWildReelsBits, numberOfReels),
                 finalCreditPayout, isRespin ? 0 : 1);
  }

  int wildReelsBits = 0, triggeringWildReelsBits = 0;  // grown since the paid spin, and in it
};
REGISTER_MACHINE(GummyGrow, GummyGrowSlotMachine)
