#pragma once
// Toffee Shop Window. Pays 243 ways. Bonus symbols on three or more reels from the left start free
// spins, or add to them. Each wild that lands has a small chance of one of four jackpots, which is
// chosen and paid with the spin; the pick game only reveals it.
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"

class RuzorOrorirMachine : public LocalJackpotSlotMachine {
 public:
  static constexpr int WILD_JP_CHANCE = 100000, WILD_JP_OUTOF = 6641940;

  int wildsSinceJackpot() const { return wildsSinceJackpot_; }
  int WinKJackpotIndex() const { return winKJackpotIndex_; }  // 0 mini to 3 grand
  void UpdateWildsSinceJackpotAfterPickerGame();

  std::optional<int> WonPool() const override;
  void AddMinigameScatter() override { isJackpotForced_ = true; }
  void AddFreespinScatter() override;
  void AddFeature3() override;
  void SetFreespinNearMiss() override {}

 private:
  void InitMachineData() override;
  void TallyFreespinFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void SetFinalPayout() override;

  void RollWilds();
  void PlantBonusReels(int& count);  // one more than the last time, round and round
  std::string SaveKey() const { return data().Table("pools")["key"].AsText(); }

  RandomSet jackpotRoller;
  int wildsSinceJackpot_ = 0, winKJackpotIndex_ = 0;
  // For staff.
  bool isJackpotForced_ = false;
  int currentFreespinScatterNumber = 0, feature3freespinSymbolsToTrigger = 0;
};
