#pragma once
// Ninth Inning Diamond. A diamond of 2, 3, 4, 3 and 2 cells, and a line for every way across it.
// The top symbol on both cells of the last reel (in free spins: the first) holds it for two respins
// in which wilds lock. Each of these spins pays.
#include <initializer_list>

#include "game/machines/locks/LockingSlotMachine.h"

class BrellwakeSlotMachine : public LockingSlotMachine {
 public:
  static constexpr Symbol SYMBOL_HIGH{"10"};
  int freeGameRespins = 0;  // still to come, of a streak in free spins

  int ReelHeight(int reel) const override;
  bool IsOnBoard(int reel, int row) const { return row < ReelHeight(reel); }
  void AddMinigameScatter() override;

 protected:
  void InitMachineData() override;
  void InitLinePageInfo() override;
  void SetNearHit() override;
  void ActuateResults() override;

 private:
  bool StartStreak(int reel, SpinType respins);  // if that reel is stacked
  // Reel by reel, for as long as each shows one of the symbols.
  void Anticipate(int firstReel, int lastReel, std::initializer_list<Symbol> symbols,
                  const PerReel<float>& slowdowns);
};
