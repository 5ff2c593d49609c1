// Ember Feather Court. Every win earns a respin, and each respin of the chain pays more: 2, 3, then
// 5 times. In free spins each win raises the multiplier by one, up to 5.
#include <algorithm>

#include "machines/LacquerFirebird/ZozuvuvUvazuzoSlotMachine.h"

class RuzudarUverozSlotMachine : public ZozuvuvUvazuzoSlotMachine {
  static constexpr int kRespinStrips = 1, kTopMultiplier = 5;

  bool IsMainSpin() const { return spinType == SpinType::NORMAL || spinType == SpinType::BONUS; }

  int MultiplierAfter(int multiplier) const override {
    return std::min(multiplier + 1, kTopMultiplier);
  }

  void PrepMachine() override {
    SlotMachine::PrepMachine();
    if (IsMainSpin()) currentRespinMult_ = 1;
    if (spinType == SpinType::RESPIN) currentReelData = kRespinStrips;
  }

  void SetMultiplier() override {
    ZozuvuvUvazuzoSlotMachine::SetMultiplier();
    if (spinType == SpinType::RESPIN) creditWinningsMult = currentRespinMult_;
  }

  void SetNearHit() override {
    ZozuvuvUvazuzoSlotMachine::SetNearHit();
    if (spinType == SpinType::RESPIN && currentRespinMult_ >= 3) ExciteRespin();
  }

  // Late in a chain all reels burn, and spin longer as far as any line runs.
  void ExciteRespin() {
    int highestSymbolCount = 0;
    for (const Line& line : PlayedLines().first(spinLineLevel)) {
      highestSymbolCount = std::max(highestSymbolCount, ReadLine(line).length);
    }
    for (int reel = 0; reel < numberOfReels; ++reel) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::ON_SPIN;
      if (reel == 0) {
        modifier.timeMultiplier = static_cast<float>(currentRespinMult_);
      } else if (reel == 1 || reel < highestSymbolCount) {
        modifier.timeMultiplier += static_cast<float>(reel + 1 + currentRespinMult_);
      } else {
        modifier.stopAfterReel = highestSymbolCount;
      }
    }
  }

  void SetFinalPayout() override {
    ZozuvuvUvazuzoSlotMachine::SetFinalPayout();
    if (finalCreditPayout.Sign() <= 0 || freespinFeatureTriggered) return;
    if (IsMainSpin() || spinType == SpinType::RESPIN) {
      InsertToken(SpinType::RESPIN, spinBetLevel, 1);
      currentRespinMult_ = currentRespinMult_ < 3 ? currentRespinMult_ + 1 : kTopMultiplier;
      if (IsMainSpin()) totalRespinPayout = finalCreditPayout;
    }
  }

  int currentRespinMult_ = 1;  // of the next respin
};
REGISTER_MACHINE(RuzudarUveroz, RuzudarUverozSlotMachine)
