#pragma once
// Half Pipe Afternoon. Three or more "bo" win wedges of a wheel, paid with their spin: neighbouring
// reels get neighbouring wedges. A wedge of 0 is an upgrade, which sends its reel to a second,
// richer wheel.
#include "game/engine/machine/SlotMachine.h"

class VuzaReroSlotMachine : public SlotMachine {
 public:
  PerReel<bool> featureActiveReels{};
  std::array<int, 2> wheelStop{};

  // Wheels count from 0. An offset from the stop, which may go round, is the number of a reel.
  int wheelLength(int wheelnum) const;
  int WedgeAt(int wheelnum, int offset) const;
  Decimal wheelResults(int wheelnum, int offset) const;  // in coins
  bool IsUpgraded(int reel) const;

  void AddMinigameScatter() override {}
  void AddFreespinScatter() override;
  void SetFreespinNearMiss() override {}

 private:
  void InitMachineData() override;
  void TallyFreespinFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;

  std::array<std::vector<int>, 2> wheelData;  // in bets
};
