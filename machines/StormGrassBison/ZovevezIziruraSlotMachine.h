#pragma once
// Storm Grass Bison. In free spins every wild triples the win. From the fifth loss in a row at one
// bet on, each loss pays five times the price back.
#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/SlotMachine.h"

class ZovevezIziruraSlotMachine : public SlotMachine, public CarriesOver {
 public:
  static constexpr int kWildFactor = 3, kMissesForPayback = 5, kPaybackPrices = 5;

  int numMisses = 0;  // the screen holds the bet while there are any

  void AddMinigameScatter() override;
  void CarryOver(Luggage& each) override { each(numMisses)(missBetLevel); }

 protected:
  void SetMultiplier() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void LogSample() override;

 private:
  bool IsMiss() const;

  Decimal missBetLevel;
};
