#pragma once
// Pothole Golf Club. Each row adds up its scores and multiplies them, unless it holds a pit. Two
// "bo" in a row without one start the hot streak, in which a pit only cuts its row short; two
// anywhere end it.
#include <vector>

#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/OwnOpponents.h"
#include "game/machines/progress/HotStreakSlotMachine.h"

class DezaSlotMachine : public HotStreakSlotMachine, public ScoresOpponents, public OwnAnswers {
 public:
  static constexpr Symbol SYMBOL_BLANK{"00"};  // the pit

  struct RowScore {
    int sum = 0, mult = 1;
    int length = 0;  // the reels that count
    int Pay() const { return sum * mult; }
  };

  std::array<RowScore, kMaxRows> rowScores{};  // of the last tally
  std::vector<int> badSymbolReels;  // by row: the reel of the pit that keeps it from paying, or -1

  Respins respins() const override { return Respins::Streak; }
  int JackpotReels(const MachineFront&) const override { return 2; }
  void RunJackpotSystem() override;
  void AddFreespinScatter() override;
  int OpponentLinePays(SymbolGrid grid) override;

 private:
  void InitMachineData() override;
  void InitFocusPageInfo() override;
  void PrepMachine() override;
  Decimal GetLineValue(const Line& line, Line& winningSymbols) override;
  void TallyFreespinFeature() override;
  Decimal PotentialLinePayout(int beforeReel) override;
  void SetNearHit() override;
  void ActuateResults() override;
  void AdvanceStreak() override;
  void AddJackpotSymbols(int count, bool onLine) override;

  RowScore ReadRow(const SymbolGrid& grid, int row, int reels) const;
  void MarkPair(int row);
  void AddWinningJackpotRow();

  std::vector<Symbol> scoreSymbols, multSymbols;
  RandomSet streakStrips_;
};
