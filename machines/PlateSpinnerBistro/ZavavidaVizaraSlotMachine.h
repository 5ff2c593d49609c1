#pragma once
// Plate Spinner Bistro. An "mg" gives its reel a token, and two make it wild for the next two paid
// spins. A spin at another bet takes all away. In free spins one wild reel moves a step to the
// right each time.
#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/SlotMachine.h"

class ZavavidaVizaraSlotMachine : public SlotMachine, public CarriesOver {
 public:
  static constexpr int kTokensForWild = 2;  // and the spins that it lasts

  // Below 0 the reel is wild for so many paid spins; one that turns is still among them.
  PerReel<int> wildReelTokens{};
  int freeSpinWildReel = 0;
  Decimal featureBet;  // the price of the last spin, to which the tokens belong

  bool IsWildReel(int reel) const;  // in the spin that turns

  void AddMinigameScatter() override;
  void CarryOver(Luggage& each) override { each(wildReelTokens)(featureBet); }

 private:
  void OneTimeSpinPrep() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyFreespinFeature() override;
  void TallyMinigameFeature() override {}
  void SetNearHit() override;
  void ActuateResults() override;
  void LogSample() override;

  int wildReelsIndex = 0;  // a bit for each reel that its tokens make wild
};
