#pragma once
// Long Fuse Circus: every bonus symbol burns a step of the fuse, over many spins. At its end come
// free spins, at the average bet that burnt it. The bonus symbols of the last spin stay in them as
// wilds, and each throws two more on the reels in every spin. A visit begins with a new fuse.
#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/SlotMachine.h"

class VidavezoSlotMachine : public SlotMachine, public CarriesOver {
 public:
  static constexpr int fuseLength = 52;
  int fuseProgress = 0;  // stays at its end while the free spins run
  int wildsToAdd = 0;    // in every free spin; they may fall on each other
  CellSet wildsAdded;    // in this one

  void RetryFreespins() override;
  void InsertSessionData(Json& summary) const override;
  void AddMinigameScatter() override {}
  void AddFreespinScatter() override;
  void SetFreespinNearMiss() override;
  void CarryOver(Luggage& each) override { each(fuseProgress)(featurePaid); }

 protected:
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyFreespinFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;

 private:
  int FuseLeft() const { return fuseLength - fuseProgress; }
  void BurnFuse();
  void StartFreeSpins();
  void AddWilds();

  Decimal featurePaid;  // the bet level of each step that is burnt, summed
  Decimal featureBetLevel;
};
