#pragma once
// Three "bo" lock the bet. Three more start the hot streak: respin after respin, in which every
// line pays, however short. The next three end it. Nothing of it outlives the visit.
#include <array>

#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/machines/progress/HotStreakSlotMachine.h"

class WerewolfSlotMachine : public HotStreakSlotMachine, public OwnAnswers, public CarriesOver {
 public:
  bool locksBet = false;  // from the first trigger to the third; its screen holds the bet meanwhile
  std::array<int, 2> hotStreakSymbolValues{};  // for a run of one and of two, in bets of a line

  Respins respins() const override { return Respins::FreeSpins; }
  void AddFreespinScatter() override;
  void RetryFreespins() override;
  void CarryOver(Luggage& each) override { each(locksBet); }

 protected:
  void InitMachineData() override;
  Decimal GetLineValue(const Line& line, Line& winningSymbols) override;
  void TallyFreespinFeature() override;
  Decimal PotentialLinePayout(int beforeReel) override;
  void SetNearHit() override;
  void AdvanceStreak() override;
};

// The same rules with other data.
class Zurevizi2SlotMachine : public WerewolfSlotMachine {};
