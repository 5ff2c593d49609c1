#pragma once
// The Winning Streak: a last reel full of wilds locks and brings a respin, and each respin that
// wins brings another, with one more wild reel, until only the first reel still turns. In free
// spins the respins are free spins too, on top of those that are left.
#include "game/engine/machine/SlotMachine.h"

class CasinoSlotMachine : public SlotMachine {
 public:
  // The wild reels of the spin, from the right; once the reels stand, those of the next spin.
  int winningStreak = 0;
  bool secFeatureActive = false;  // this spin belongs to a streak

  int NewestWildReel() const { return numberOfReels - winningStreak; }
  void AddMinigameScatter() override;
  void AddFreespinScatter() override;

 protected:
  void InitSymbols() override;
  void AnalyzeRNGControl() override;
  SpinControl runFTUX() override { return SpinControl::NATURAL; }
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyLines() override;
  Decimal GetLineValue(const Line& line, Line& winningSymbols) override;
  void SetNearHit() override;
  void ActuateResults() override;
  void LogSample() override;

  int LastReel() const { return numberOfReels - 1; }

 private:
  SpinControl runCasinoFTUX();
  void AnticipateStreak();
  void StartStreak();
  void ContinueStreak();

  int highestSymbolCount_ = 0;  // the longest run on any line, paying or not
};
