#pragma once
// Girder Skyline pays by ways. Its three middle reels show four to seven rows, rolled for each paid
// spin. Three "bo" let the player choose between many free spins and tall ones.
#include <vector>

#include "game/engine/machine/SlotMachine.h"

class ExpandingWaysSlotMachine : public SlotMachine {
 public:
  enum class BonusGameBundle { FIVE_TALL_15_SPINS, SIX_TALL_10_SPINS, SEVEN_TALL_5_SPINS, MYSTERY };
  struct Bundle {
    int spins = 0;
    int reels = 0;  // the set of strips
    int Height() const { return reels + 1; }
  };
  static constexpr int kOuterHeight = 3, kLeastMidHeight = 4;

  int midReelsHeight = kLeastMidHeight;
  int RowsOnReel(int reel) const {
    return reel == 0 || reel == numberOfReels - 1 ? kOuterHeight : midReelsHeight;
  }
  int VisibleRows(int reel) const override { return RowsOnReel(reel); }

  // Once, between the stop of the reels and the payout, which takes the mystery for want of it.
  void ChooseBonusGame(BonusGameBundle bundle);
  std::vector<Bundle> bundles;  // those on offer, then what the mystery may be
  int bonusGameChoice = 0;
  const Bundle& Chosen() const { return bundles[bonusGameChoice]; }

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  void TallyFreespinFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void SetFinalPayout() override;
  void LogSample() override;

 private:
  RandomSet baseGameReelsetRoller_, bonusGameMysteryRoller_;
  bool isChoiceOpen_ = false;
  std::vector<std::string> heightNames_, bundleNames_;  // in the sampler's report
};
