// Laurel Forum
#include <algorithm>
#include <array>
#include <vector>

#include "game/engine/machine/SlotMachine.h"
#include "game/machines/FloatingSymbols.h"

// Laurel Forum: three reels that stop together. One draw picks among all combinations of their
// stops, so tables decide how often a spin loses, wins, shows a ruby or starts free spins.
class Age3SlotMachine : public SlotMachine {
 public:
  void AddMinigameScatter() override {}

 protected:
  void InitSymbols() override {
    SlotMachine::InitSymbols();
    std::erase(allSymbols, SYMBOL_XP);  // all machines get it afterwards
  }

  void SetSlotResults(const std::vector<int>*) override {
    if (stopWeightsLow.empty()) WeighCombinations();
    const std::vector<int>& sums =
        spinType == SpinType::FREESPIN ? stopWeightsBonus : stopWeightsLow;
    const auto drawn = std::ranges::lower_bound(sums, RandomSet::singleInRange(1, sums.back()));
    ShowCombination(static_cast<int>(drawn - sums.begin()));
  }

  Decimal GetLineValue(const Line& line, Line& winningSymbols) override {
    winningSymbols.fill(-1);
    const LinePay pay = Judge(line);
    if (pay.bets == 0) return 0;
    if (pay.run == 0) MarkOnLine(*this, line, winningSymbols, floatingSymbol, SYMBOL_WILD);
    // Not by MarkLine: three of a kind are too common here to be celebrated as a full line.
    for (int reel = 0; reel < pay.run; ++reel) {
      slotWinningSymbols.Add(reel, line[reel]);
      winningSymbols[reel] = line[reel];
    }
    return spinBetLevel * pay.bets;
  }

 private:
  static constexpr Symbol floatingSymbol{"04"};

  struct LinePay {
    int bets = 0;
    int run = 0;  // its length; 0 where floating symbols pay
  };
  LinePay Judge(const Line& line) const {
    const LineRun run = ReadLine(line);
    if (run.length == 0) return {};
    if (run.length >= 2 && run.pay > 0) return {run.pay, run.length};
    const int wilds = CountOnLine(*this, line, SYMBOL_WILD);
    return {
        payoutData.Pay(floatingSymbol, wilds, CountOnLine(*this, line, floatingSymbol) + wilds)};
  }

  // The last reel's stop counts in ones.
  void ShowCombination(int combination) {
    for (int reel = numberOfReels - 1; reel >= 0; --reel) {
      const int length = static_cast<int>(ReelStrip(reel).size());
      FillReel(reel, combination % length, Keep::Nothing);
      combination /= length;
    }
    CountSymbols();
  }

  enum Outcome { kLoss, kWin, kRuby, kFreeSpins, kOutcomes };
  Outcome ShownOutcome() const {
    if (numFreespinSymbols >= freespinSymbolsToTrigger) return kFreeSpins;
    if (numRubySymbols > 0) return kRuby;
    auto pays = [this](const Line& line) { return Judge(line).bets > 0; };
    return std::ranges::any_of(lineStrings, pays) ? kWin : kLoss;
  }

  void WeighCombinations() {
    std::size_t combinations = 1;
    for (int reel = 0; reel < numberOfReels; ++reel) combinations *= ReelStrip(reel).size();
    std::vector<Outcome> outcomes;
    while (outcomes.size() < combinations) {
      ShowCombination(static_cast<int>(outcomes.size()));
      outcomes.push_back(ShownOutcome());
    }
    stopWeightsLow = Spread(data().Table("paid"), outcomes);
    stopWeightsBonus = Spread(data().Table("free"), outcomes);
  }

  // Shares each outcome's weight evenly among its combinations; the first get what is left over.
  static std::vector<int> Spread(const Json& table, const std::vector<Outcome>& outcomes) {
    const std::array<int, kOutcomes> totals = {table["loss"].AsInt(), table["win"].AsInt(),
                                               table["ruby"].AsInt(), table["freeSpins"].AsInt()};
    std::array<int, kOutcomes> sizes{}, served{};
    for (Outcome outcome : outcomes) ++sizes[outcome];
    std::vector<int> sums;
    int sum = 0;
    for (Outcome outcome : outcomes) {
      const int total = totals[outcome], size = sizes[outcome];
      sum += total / size + (served[outcome]++ < total % size);
      sums.push_back(sum);
    }
    return sums;
  }

  // By combination, the sum of the weights up to it: of paid spins, and of free ones.
  std::vector<int> stopWeightsLow, stopWeightsBonus;
};
REGISTER_MACHINE(Age3, Age3SlotMachine)
