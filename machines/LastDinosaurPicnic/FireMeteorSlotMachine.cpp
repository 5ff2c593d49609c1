#include "machines/LastDinosaurPicnic/FireMeteorSlotMachine.h"

#include "core/Text.h"

REGISTER_MACHINE(FireMeteor, FireMeteorSlotMachine)

static Held<FireMeteorBonus9Line> MakeMiniReel(const std::shared_ptr<const MachineData>& kind) {
  if (kind->lines.size() == 1) return std::make_unique<FireMeteorBonus1Line>(kind);
  if (kind->lines.size() == 5) return std::make_unique<FireMeteorBonus5Line>(kind);
  return std::make_unique<FireMeteorBonus9Line>(kind);
}

void FireMeteorSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  for (int reel : data().miniGame.reels) {
    const std::string table = Str("miniReel", reel);
    const auto kind = MachineData::Read(data().Table(table), Str(data().name, " ", table));
    for (int i = 0; i < 2; ++i) bonuses_[reel].push_back(MakeMiniReel(kind));
    bonusNames_[reel] = Str(kind->lines.size(), "-line bonus");
  }
}

// All of them spin, whether or not they come into view.
void FireMeteorSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  for (const auto& pair : bonuses_) {
    for (const auto& bonus : pair) {
      bonus->SetupToken(spinBetLevel, spinLineLevel);
      bonus->RunMachineReelsSpinning();
      bonus->RunMachinePayout();
    }
  }
}

void FireMeteorSlotMachine::TallyMinigameFeature() {
  SlotMachine::TallyMinigameFeature();  // "mg" itself pays nothing
  for (int reel : data().miniGame.reels) {
    bool isLower = false;
    for (int row = 0; row < numberOfRows; ++row) {
      const FireMeteorBonus9Line*& bonus = bonusReels[reel][row] = nullptr;
      if (slotResults[reel][row] != SYMBOL_MINIGAME) continue;
      bonus = bonuses_[reel][isLower].get();
      isLower = true;
      if (minigameFeatureTriggered) minigameHitCreditValue += bonus->finalCreditPayout;
    }
  }
}

void FireMeteorSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_MINIGAME, 0, data().miniGame.reels,
                [](int, int found) { return 2.f * static_cast<float>(found); });
}

// One on each of its reels, also where another shows two.
void FireMeteorSlotMachine::AddMinigameScatter() {
  PlantSymbols(SYMBOL_MINIGAME, numberOfReels * numberOfRows, data().miniGame.reels);
}

void FireMeteorSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (!minigameFeatureTriggered) return;
  for (int reel : data().miniGame.reels) {
    for (const FireMeteorBonus9Line* bonus : bonusReels[reel]) {
      if (bonus) sample.Count(bonusNames_[reel], bonus->finalCreditPayout);
    }
  }
}
