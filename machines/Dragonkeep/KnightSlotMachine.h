#pragma once
// Dragonkeep. In free spins one to three of the middle reels turn wholly wild, and all wins are
// multiplied by what the player picked before them. The pick only reveals what the machine has
// drawn.
#include <array>

#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/SlotMachine.h"

class KnightSlotMachine : public SlotMachine, public OwnAnswers {
 public:
  Decimal freegamePrize;  // the pick may also hold credits; here it never does
  int freegameMult = 1;
  std::array<int, 3> freegameOtherMults{};  // those that the player didn't win, as drawn

  Decimal ShownMultiplier(const MachineFront&) const override { return freegameMult; }
  void AddMinigameScatter() override {}

 protected:
  void InitMachineData() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void SetMultiplier() override;
  void SetNearHit() override;
  void ActuateResults() override;

 private:
  RandomSet freegameMultRoller_;
  RandomSet wildReelsRoller_;
  std::vector<std::vector<int>> wildReels_;  // by what the roller gives
};
