#pragma once
// Three Suitcase Airport pays by ways on reels of 4, 5, 6, 5 and 4 rows. Stickers that land on paid
// spins add a spin each to one of three kinds of free spins, for the bet at which they land, and
// are kept from visit to visit. Three "bo" turn a wheel that chooses the kind.
#include <array>
#include <string>
#include <vector>

#include "game/engine/machine/SlotMachine.h"

class ProgressiveFreeSpinsSlotMachine : public SlotMachine {
 public:
  enum FreeSpinType { None = -1, Mini, Major, Mega };
  static constexpr std::array kKinds = {Mini, Major, Mega};
  static constexpr std::array SelectorWheel = {Mini, Major, Mini, Major, Mini, Mega};

  int wheelPosition = 0;  // rolled on every paid spin
  FreeSpinType currentFreeSpinType() const { return SelectorWheel[wheelPosition]; }

  // A sticker may lie below the foot of a short reel, and counts all the same.
  struct Sticker {
    FreeSpinType type = None;
    int reel = 0, row = 0;
  };
  std::array<Sticker, kKinds.size()> freeSpinStickers;

  int multForFreeSpins(FreeSpinType kind) const { return kinds_[kind].multiplier; }
  int GetFreespinCount(FreeSpinType kind, const Decimal& betLevel) const;  // with its stickers
  int GetFreespinCountForCurrentBet(FreeSpinType kind) const {
    return GetFreespinCount(kind, host().betLevelSelection());
  }
  int StickersAt(FreeSpinType kind, const Decimal& betLevel) const;

  int ReelHeight(int reel) const override { return rowsOnReel[reel]; }
  void ResetSampling() override;

 protected:
  void InitMachineData() override;
  void TallyFreespinFeature() override;
  void TallyMinigameFeature() override;
  void SetMultiplier() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void SetFinalPayout() override;
  void LogSample() override;

 private:
  struct KindRules {
    int spins = 0, multiplier = 1;
    int stickerChance = 0;                // percent
    std::string triggersName, spinsName;  // in the sampler's report
  };
  struct Counts {
    Decimal betLevel;
    std::array<int, kKinds.size()> stickers{};
  };

  int& StickersAtSpinBet(FreeSpinType kind);
  void SaveFreespins() const;
  void LoadFreespins();

  std::vector<KindRules> kinds_;
  PerReel<int> rowsOnReel{};
  RandomSet freeSpinRoller, stickerLocationRoller;
  std::vector<Counts> freeSpinCounts, sampledCounts_;  // the sampler leaves the player's alone
};
