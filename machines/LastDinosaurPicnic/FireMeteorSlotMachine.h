#pragma once
// Last Dinosaur Picnic. Each "mg" is a small machine of its own: of nine lines on the second reel,
// five on the third and one on the fourth. Where three or more show, all their wins are paid.
#include <vector>

#include "core/Held.h"
#include "machines/LastDinosaurPicnic/FireMeteorBonus.h"

class FireMeteorSlotMachine : public SlotMachine {
 public:
  Grid<const FireMeteorBonus9Line*> bonusReels{};  // what the "mg" in each cell holds
  const FireMeteorBonus9Line& BonusOfReel(int reel) const { return *bonuses_[reel].front(); }

  void AddMinigameScatter() override;

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  void TallyMinigameFeature() override;
  void SetNearHit() override;
  void LogSample() override;

 private:
  // For a reel's upper "mg" and its lower one; none on the outer reels.
  PerReel<std::vector<Held<FireMeteorBonus9Line>>> bonuses_;
  PerReel<std::string> bonusNames_;
};
