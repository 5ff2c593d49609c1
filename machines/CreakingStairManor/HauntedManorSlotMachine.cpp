/*
 * Decides which of two kinds of free spins a trigger starts, and plays each on its own strips and
 * with its own multiplier. ActuateResults sets featureMode at the trigger; while the free spins
 * run, PrepMachine takes the strips from it and SetMultiplier the factor. Scatters are added only
 * on normal spins.
 */
#include "machines/CreakingStairManor/HauntedManorSlotMachine.h"

REGISTER_MACHINE(HauntedManor, HauntedManorSlotMachine)

namespace {
constexpr int kItemCollectSpins = 10, kItemCollectMultiplier = 3;
}  // namespace

void HauntedManorSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  if (spinType == SpinType::FREESPIN) currentReelData = static_cast<int>(featureMode);
}

void HauntedManorSlotMachine::SetMultiplier() {
  const bool collects = spinType == SpinType::FREESPIN && featureMode == FeatureMode::ItemCollect;
  creditWinningsMult = collects ? kItemCollectMultiplier : 1;
}

void HauntedManorSlotMachine::SetNearHit() {
  if (spinType == SpinType::FREESPIN) return;
  int spirits = 0;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (spirits >= 2) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      // This reel's own spirits are counted below, so only those to its left matter here: with two
      // on the first two reels the third gets 10 more, and after another there the fourth gets 15.
      modifier.timeMultiplier += static_cast<float>(5 * spirits);
    }
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] != SYMBOL_FREESPIN) continue;
      excitedSymbols.Add(reel, row);
      ++spirits;
    }
  }
}

void HauntedManorSlotMachine::ActuateResults() {
  // When both triggers come together, the spirits go first and the items are dropped.
  if (freespinFeatureTriggered) {
    featureMode = FeatureMode::SpiritCollect;
  } else if (minigameFeatureTriggered) {
    featureMode = FeatureMode::ItemCollect;
    freespinsGained = kItemCollectSpins;
    freespinFeatureTriggered = true;  // so they start, and can be replayed, as all free spins
  }
  // Called last, so that the base sees the count and the trigger set above.
  SlotMachine::ActuateResults();
}

void HauntedManorSlotMachine::AddMinigameScatter() {
  if (spinType == SpinType::NORMAL) SlotMachine::AddMinigameScatter();
}

void HauntedManorSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::NORMAL) SlotMachine::AddFreespinScatter();
}
