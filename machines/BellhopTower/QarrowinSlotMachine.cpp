// Bellhop Tower
#include <algorithm>
#include <array>

#include "game/engine/machine/SlotMachine.h"
#include "game/machines/FloatingSymbols.h"

// Bellhop Tower: a classic of one line. Some bars that stop beside the line nudge onto it in a
// respin, and any paid spin may win free spins, in which all three rows pay.
class QarrowinSlotMachine : public SlotMachine {
 public:
  // What staff force here as the mini-game is the wild.
  void AddMinigameScatter() override { SetSymbol(2, 1, SYMBOL_WILD); }
  void AddFreespinScatter() override {}  // they have no symbol
  void RunJackpotSystem() override {
    SelectJackpot();
    RunJackpot3Reel1Line();
  }

 protected:
  void InitMachineData() override {
    SlotMachine::InitMachineData();
    mainGameReelRoller = data().Weights("strips");
  }

  void AnalyzeRNGControl() override {
    SlotMachine::AnalyzeRNGControl();
    GuaranteeBeginnersHit();
    if (nudging) rngRetriesLeft = -1;  // each further draw would nudge a step further
  }

  void PrepMachine() override {
    SlotMachine::PrepMachine();
    if (spinType == SpinType::FREESPIN) return;
    if (!nudging) nudgedReelData = mainGameReelRoller.roll();
    currentReelData = nudgedReelData;
  }

  void TallyLines() override {
    std::ranges::fill(lineCreditValues, Decimal());
    const int lines = spinType == SpinType::FREESPIN ? numberOfLines() : 1;
    for (int i = 0; i < lines; ++i) {
      lineCreditValues[i] = GetLineValue(lineStrings[i], lineWinningSymbols[i]);
    }
  }

  // Three of a family, or else its cherries.
  Decimal GetLineValue(const Line& line, Line& winningSymbols) override {
    winningSymbols.fill(-1);
    const LineRun run = ReadFamilies(line, numberOfReels);
    if (run.length == numberOfReels && run.symbol != floatingSymbol) {
      const bool doubles = run.wilds > 0 && run.wilds < numberOfReels;
      if (const int pay = payoutData.Pay(run.symbol, doubles, numberOfReels); pay > 0) {
        MarkLine(line, numberOfReels, winningSymbols);
        fullWinningLines.clear();  // every such win is one: nothing to celebrate
        return spinBetLevel * pay;
      }
    }
    MarkOnLine(*this, line, winningSymbols, floatingSymbol);
    return spinBetLevel * payoutData.Pay(floatingSymbol, CountOnLine(*this, line, floatingSymbol));
  }

  void TallyFreespinFeature() override {
    constexpr int kDice = 10000;
    const bool canWin = spinType != SpinType::FREESPIN && spinType != SpinType::TOURNAMENT;
    const int chance = static_cast<int>(kDice / freespinHitrate.ToDouble());
    freespinFeatureTriggered = canWin && (RandomSet::singleInRange(0, kDice - 1) < chance ||
                                          host().Debug().debugForceFreespin);
    freespinsGained = freespinFeatureTriggered ? data().freeSpinAwards.front() : 0;
    anyFeatureHit |= freespinFeatureTriggered;
  }

  // All three rows raise hopes, and bars never do.
  Decimal PotentialLinePayout(int beforeReel) override {
    if (spinType != SpinType::NORMAL || beforeReel == 0) return 0;
    int total = 0;
    for (const Line& line : lineStrings) {
      const Symbol first = symbolFamilies[slotResults[0][line[0]]];
      if (!IsLineSymbol(first) && !IsWild(first)) continue;
      const LineRun run = ReadFamilies(line, beforeReel);
      if (run.length < beforeReel) continue;
      total += payoutData.Pay(run.symbol, std::min(run.wilds, 1), numberOfReels);
    }
    return spinBetLevel * total;
  }

  void ActuateResults() override {
    nudgeSteps = 0;
    for (int reel = 0; reel < numberOfReels; ++reel) {
      const auto& cells = slotResults[reel];
      reelNudgeSteps[reel] = std::ranges::count(nudgeDownSymbols, cells[kTop]) > 0    ? -1
                             : std::ranges::count(nudgeUpSymbols, cells[kBottom]) > 0 ? 1
                                                                                      : 0;
      nudgeSteps += reelNudgeSteps[reel] != 0;
    }
    for (int reel = 0; reel < numberOfReels; ++reel) {
      reelsLocked[reel] = nudgeSteps > 0 && reelNudgeSteps[reel] == 0;
    }
    if (nudgeSteps > 0) {  // only what the nudge leaves counts
      InsertToken(SpinType::RESPIN, spinBetLevel, 1);
      std::ranges::fill(lineCreditValues, Decimal());
      slotWinningSymbols.Clear();
      freespinFeatureTriggered = false;
      freespinsGained = 0;
      lastWin = 0;
    }
    SlotMachine::ActuateResults();
  }

  void SetFinalPayout() override {
    SlotMachine::SetFinalPayout();
    nudging = nudgeSteps > 0;
  }

  void AddJackpotSymbols(int count, bool) override { AddJackpotSymbolsOnMiddleRow(count, kBlank); }

 private:
  static constexpr int kTop = 0, kBottom = 2;
  static constexpr Symbol kBlank{"01"}, floatingSymbol{"02"};
  static constexpr Symbol nudgeDownSymbols[] = {"09", "10", "11"};
  static constexpr Symbol nudgeUpSymbols[] = {"06", "07", "08"};

  // Families have families here: bars of one size, nudging or not, and above them any bars.
  LineRun ReadFamilies(const Line& line, int reels) const {
    LineRun run{.symbol = SYMBOL_WILD};
    for (; run.length < reels; ++run.length) {
      const Symbol family = symbolFamilies[slotResults[run.length][line[run.length]]];
      if (IsWild(family)) {
        ++run.wilds;
      } else if (family == run.symbol || IsWild(run.symbol)) {
        run.symbol = family;
      } else if (symbolFamilies[family] == symbolFamilies[run.symbol]) {
        run.symbol = symbolFamilies[family];
      } else {
        break;
      }
    }
    return run;
  }

  RandomSet mainGameReelRoller;
  int nudgedReelData = 0;  // the strips of the last paid draw, on which its nudge goes on
  int nudgeSteps = 0;      // how many reels nudge after this spin
};
REGISTER_MACHINE(Qarrowin, QarrowinSlotMachine)
