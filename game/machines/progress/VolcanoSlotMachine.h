#pragma once
// A sticker on a paid spin may wake the volcano, which throws wilds for some spins; in free spins
// it always does. They join the grid when the reels stand, so outcome control never sees them.
#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/SlotMachine.h"

class VolcanoSlotMachine : public SlotMachine, public CarriesOver {
 public:
  static constexpr int VOLCANO_STICKER_CHANCE = 4;  // percent, on each reel

  CellSet symbolStickers, wildSymbols;  // of this spin
  int volcanoFeatureDuration = 0;       // spins; one that turns is still among them
  Decimal volcanoFeatureTrigBet;        // a higher bet puts the volcano out
  bool volcanoFeatureActive() const;

  void RunJackpotSystem() override;
  void AddMinigameScatter() override;
  void AddFeature3() override;
  void CarryOver(Luggage& each) override { each(volcanoFeatureDuration)(volcanoFeatureTrigBet); }

 protected:
  void InitMachineData() override;
  void InitSymbols() override;
  void OneTimeSpinPrep() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyMinigameFeature() override {}
  void SetNearHit() override;
  void ActuateResults() override;
  void LogSample() override;

 private:
  void RunVolcanoFeature();   // the stickers, and whether one wakes it
  void RunVolcanoFeature2();  // where its wilds will land
  void SetWildSymbols();
  void AddRandomCell(CellSet& cells) const;

  int triggerHitrate_ = 1;  // one sticker in so many wakes it
  RandomSet volcanoEruptSpinsRoller, volcanoEruptWildsRoller, volcanoFreespinEruptWildsRoller;
};

// The same rules with other data.
class VolcanoV2SlotMachine : public VolcanoSlotMachine {};
