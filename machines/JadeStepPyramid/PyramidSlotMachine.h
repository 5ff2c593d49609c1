#pragma once
// Jade Step Pyramid. Each spin draws one of three sets of strips, each free spin one of two. Three
// middle reels full of pyramids open a chest with a prize, free spins and their multiplier; the
// player's pick only reveals what the machine has drawn.
#include <array>

#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/SlotMachine.h"

class PyramidSlotMachine : public SlotMachine, public OwnAnswers {
 public:
  Decimal freegamePrize;
  int freegameSpins = 0;
  int freegameMult = 1;
  // What the player didn't win, in the order of its draw.
  std::array<Decimal, 5> freegameOtherPrizes{};
  std::array<int, 3> freegameOtherSpins{}, freegameOtherMults{};

  Decimal ShownMultiplier(const MachineFront&) const override { return freegameMult; }
  void AddFreespinScatter() override;
  void AddMinigameScatter() override {}
  void SetFreespinNearMiss() override;

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  void SetMultiplier() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void LogSample() override;

  virtual void InitPick();
  virtual void ActuatePyramidResults();  // what the pyramids have won, before the spins are queued

 private:
  RandomSet reelsetRoller_, freegameReelsetRoller_;
  RandomSet freegamePrizeMultRoller_, freegameSpinsRoller_, freegameMultRoller_;
};
