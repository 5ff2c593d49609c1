#pragma once
// Prairie Wire Office. Whole reels turn wild. Those of the next paid spin are drawn when one has
// paid, and stand while the bet does. A free spin always has two, and the last one's stay for the
// paid spin after it.
#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/SlotMachine.h"

class TelegraphSlotMachine : public SlotMachine, public CarriesOver {
 public:
  PerReel<bool> wildReelsTelegraph{};  // of the spin that is played

  bool ShowTelegraph() const { return lastBet == currentPlayPrice(); }
  PerReel<bool> ComingWildReels() const;  // none where they aren't known

  void RunMachinePayout() override;
  void AddMinigameScatter() override {}
  void AddFreespinScatter() override;
  void SetFreespinNearMiss() override {}
  void CarryOver(Luggage& each) override;

 private:
  void InitMachineData() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void SetNearHit() override;
  void LogSample() override;

  PerReel<bool> DrawnWildReels() const;

  RandomSet wildReelRollerMG, wildReelRollerFG;
  std::vector<std::string> wildReelSets;  // "w--w-": the first and the fourth reel
  int wildReelsIndex = 0;
  Decimal lastBet;  // the price at which the next paid spin plays that index
};
