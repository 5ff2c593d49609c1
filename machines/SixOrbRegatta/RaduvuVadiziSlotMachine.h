#pragma once
// Six Orb Regatta. Two lions, or two crabs, on the outer reels win a drawn multiple of the bet. In
// free spins every line with a wild is multiplied by a number drawn for that spin, and each spin
// adds a greater one to the choice.
#include <vector>

#include "game/engine/machine/SlotMachine.h"

class RaduvuVadiziSlotMachine : public SlotMachine {
 public:
  static constexpr Symbol lionSymb{"07"}, crabSymb{"08"};

  int freegameLineMult = 0;
  int featurePrizeRowFirstReel = 0, featurePrizeRowLastReel = 0;  // of the last prize

  // What the free spin that is under way, or else the next one, can draw; ascending.
  std::vector<int> freegameLineMultList() const;
  // For show: any multiple that the pairs on the reels might have won, or 0 without a pair.
  Decimal GetRandomMiniGameMultiplier();

  void RetryFreespins() override;
  void AddFreespinScatter() override;
  void AddMinigameScatter() override;

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  Decimal GetLineValue(const Line& line, Line& winningSymbols) override;
  void TallyFreespinFeature() override;
  void TallyMinigameFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;

 private:
  struct PrizePool {
    Symbol symbol;
    RandomSet multiples;
  };
  bool ShowsPair(Symbol symbol) const;
  int MarkOnReel(Symbol symbol, int reel);  // answers its row
  std::size_t MultiplierTable() const;

  std::array<PrizePool, 2> prizePools_;
  std::array<RandomSet, 4> freespinMultRollers_;  // by the free spins played; the last stays
  std::size_t currentFreespin_ = 0;
};
