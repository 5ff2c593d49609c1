// Gem Cutter's Bench. Three reels with weighted stops. Three or more jackpot symbols anywhere win
// the pool of their number.
#include "core/Text.h"
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"

class ThreeReelJackpotSlotMachine : public LocalJackpotSlotMachine {
  int numFeatureSymbols() const { return GetResultsSymbolCount(SYMBOL_JACKPOT); }

  std::optional<int> WonPool() const override {
    return minigameFeatureTriggered ? std::optional(numFeatureSymbols()) : std::nullopt;
  }

  void InitMachineData() override {
    LocalJackpotSlotMachine::InitMachineData();
    for (std::size_t strip = 0; strip < reelsData.size(); ++strip) {
      reelWeightRollers_.push_back(data().Weights(Str("strip", strip)));
    }
  }

  void SetSlotResults(const std::vector<int>* debugResults) override {
    for (int reel = 0; reel < numberOfReels; ++reel) {
      RandomSet& weights = reelWeightRollers_[currentReelData * numberOfReels + reel];
      FillReel(reel, DrawStop(reel, debugResults, &weights));
    }
    CountSymbols();
  }

  void TallyMinigameFeature() override {
    minigameCreditValue = minigameHitCreditValue = 0;
    const int count = numFeatureSymbols();
    minigameFeatureTriggered = count >= minigameSymbolsToTrigger;
    if (!minigameFeatureTriggered) return;
    anyFeatureHit = true;
    minigameHitCreditValue = jackpots.GetJackpotAward(count);
    progressiveWin_ = minigameHitCreditValue - jackpots.GetJackpotAward(count, 1);
    MarkScatters(SYMBOL_JACKPOT);
  }

  void SetNearHit() override { ExciteJackpot(SYMBOL_JACKPOT, 3, ReelSpinEffect::FEATURE, 0); }

  void OnPaid() override {
    if (const std::optional<int> pool = WonPool()) jackpots.ResetJackpot(*pool);
  }

  void AddMinigameScatter() override { PlantJackpot(SYMBOL_JACKPOT, 3, 9); }

  std::vector<RandomSet> reelWeightRollers_;  // one for each strip
};
REGISTER_MACHINE(ThreeReelJackpot, ThreeReelJackpotSlotMachine)
