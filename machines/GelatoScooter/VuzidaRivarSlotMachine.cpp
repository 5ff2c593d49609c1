// Gelato Scooter
#include <algorithm>
#include <string_view>

#include "core/Text.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/machines/FloatingSymbols.h"

// Gelato Scooter: a classic of one line with weighted stops. Cherries and wilds pay anywhere on
// it, and each wild doubles what it helps.
class VuzidaRivarSlotMachine : public SlotMachine {
 public:
  void AddMinigameScatter() override {}
  void AddFreespinScatter() override {}

 protected:
  void InitMachineData() override {
    SlotMachine::InitMachineData();
    for (int reel = 0; reel < numberOfReels; ++reel) {
      reelWeightRollers[reel] = data().Weights(Str("reel", reel));
    }
  }

  void AnalyzeRNGControl() override {
    SlotMachine::AnalyzeRNGControl();
    GuaranteeBeginnersHit();
  }

  void SetSlotResults(const std::vector<int>* debugResults) override {
    for (int reel = 0; reel < numberOfReels; ++reel) {
      FillReel(reel, DrawStop(reel, debugResults, &reelWeightRollers[reel]), Keep::Nothing);
    }
    CountSymbols();
  }

  Decimal GetLineValue(const Line& line, Line& winningSymbols) override {
    winningSymbols.fill(-1);
    const Combination combination = ReadCombination(line);
    if (combination.pay == 0) return 0;
    for (int reel = 0; reel < numberOfReels; ++reel) {
      const Symbol symbol = slotResults[reel][line[reel]];
      if (!IsWild(symbol) && symbolFamilies[symbol] != symbolFamilies[combination.key]) continue;
      slotWinningSymbols.Add(reel, line[reel]);
      winningSymbols[reel] = line[reel];
    }
    return spinBetLevel * combination.pay;
  }

  void LogSample() override {
    SlotMachine::LogSample();
    static constexpr struct {
      Symbol key;
      int count;
      std::string_view name;
    } kNames[] = {{"03", 3, "blank"},   {"04", 1, "cherry"},  {"04", 2, "chry x2"},
                  {"04", 3, "chry x3"}, {"ab", 3, "any bar"}, {"05", 3, "1 bar"},
                  {"06", 3, "2 bar"},   {"07", 3, "3 bar"},   {"a7", 3, "any 7"},
                  {"08", 3, "low 7"},   {"09", 3, "mid 7"},   {"10", 3, "high 7"},
                  {"wi", 1, "wild"},    {"wi", 2, "wild x2"}, {"wi", 3, "wild x3"}};
    const Combination combination = ReadCombination(lineStrings[0]);
    for (const auto& [key, count, name] : kNames) {
      if (key == combination.key && count == combination.count) {
        sample.Count(name, finalCreditPayout);
      }
    }
  }

 private:
  static constexpr Symbol SYMBOL_CHERRY{"04"}, SYMBOL_BLANK{"03"};

  struct Combination {
    Symbol key;
    int count = 0;
    int pay = 0;
  };

  // Cherries, else three of a family, else the wilds by themselves.
  Combination ReadCombination(const Line& line) const {
    const int wilds = CountOnLine(*this, line, SYMBOL_WILD);
    const int cherries = CountOnLine(*this, line, SYMBOL_CHERRY);
    const int multiplier = std::max(2 * wilds, 1);
    auto paid = [this](Symbol key, int count, int times) {
      return Combination{key, count, payoutData.Pay(key, count) * times};
    };
    if (cherries > 0) return paid(SYMBOL_CHERRY, cherries + wilds, multiplier);
    const LineRun run = ReadLine(line);
    const bool isThree = run.length == numberOfReels && run.symbol != SYMBOL_BLANK;
    if (isThree && wilds < numberOfReels) return paid(run.symbol, run.length, multiplier);
    return wilds > 0 ? paid(SYMBOL_WILD, wilds, 1) : Combination{run.symbol, run.length};
  }

  PerReel<RandomSet> reelWeightRollers;
};
REGISTER_MACHINE(VuzidaRivar, VuzidaRivarSlotMachine)
