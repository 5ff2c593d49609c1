#pragma once
// Unicorn Weather. Star Lock. A star is wild, and lights its reel's place in a bar, where it stays
// from spin to spin. Five lit stars start five free spins at the average bet that lit them. In
// each, one reel is wild, from the last to the first; then all that they won is multiplied. Nothing
// of it is saved.
#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/SlotMachine.h"

class ZovaZivuSlotMachine : public SlotMachine, public CarriesOver {
 public:
  static constexpr int kMostTotalMult = 5;

  PerReel<bool> freespinStarsLocked{};
  int freespinWildReel = -1;  // until its free spin is paid
  int freespinTotalMult = 1;

  void AddFreespinScatter() override;
  void AddMinigameScatter() override {}
  void RetryFreespins() override;
  void CarryOver(Luggage& each) override { each(freespinStarsLocked)(betAccumulate_); }

  bool LightsStars() const { return spinType == SpinType::NORMAL || spinType == SpinType::BONUS; }

 private:
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyFreespinFeature() override;
  void ActuateResults() override;
  void SetFinalPayout() override;

  void FindStars();
  void LightStar(int reel);
  void StartFreeSpins();

  PerReel<bool> freespinStarsFound_{};  // as drawn: a jackpot symbol may cover one later
  Decimal betAccumulate_;
};
