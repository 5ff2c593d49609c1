/*
 * Runs a ways game whose middle reels change height. PrepMachine picks strips and height for
 * normal and free spins. When free spins trigger, ActuateResults opens a choice, and
 * ChooseBonusGame closes it, called either by the choice screen or by SetFinalPayout before the
 * base payout runs. The bundle taken stays in bonusGameChoice and rules the free spins that
 * follow.
 */
#include "machines/GirderSkyline/ExpandingWaysSlotMachine.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/engine/machine/SamplersChoice.h"

REGISTER_MACHINE(ExpandingWays, ExpandingWaysSlotMachine)

void ExpandingWaysSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  lineStrings.resize(kOuterHeight);  // jackpots and opponents keep to the rows that always show
  baseGameReelsetRoller_ = data().Weights("reelSet");
  bonusGameMysteryRoller_ = data().Weights("mystery");
  for (const Json& row : data().Table("bundles").Items()) {
    // Read before the push, so the size is this row's own index: 0 to 2 are on offer, later ones
    // belong to the mystery. A row of 15 spins with strips 4 is named "FG chosen 5 tall 15 spins".
    const bool isOffered = std::ssize(bundles) < static_cast<int>(BonusGameBundle::MYSTERY);
    const Bundle bundle{row["spins"].AsInt(), row["strips"].AsInt()};
    bundles.push_back(bundle);
    bundleNames_.push_back(Str(isOffered ? "FG chosen " : "FG mystery ", bundle.Height(), " tall ",
                               bundle.spins, " spins"));
  }
  // Index 0 is the height of 4, so the base game's roll serves as the index in LogSample.
  for (int rows = kLeastMidHeight; rows <= numberOfRows; ++rows) {
    heightNames_.push_back(Str("MG ", rows, " tall"));
  }
}

void ExpandingWaysSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  isChoiceOpen_ = false;
  if (spinType == SpinType::NORMAL) {
    currentReelData = baseGameReelsetRoller_.roll();
    // One roll gives both strips and height: 0 means 4 rows, 3 means 7. Bundles keep the same
    // relation through Height().
    midReelsHeight = kLeastMidHeight + currentReelData;
  } else if (spinType == SpinType::FREESPIN) {
    currentReelData = Chosen().reels;
    midReelsHeight = Chosen().Height();
  }
}

void ExpandingWaysSlotMachine::TallyFreespinFeature() {
  SlotMachine::TallyFreespinFeature();
  freespinsGained = 0;  // until they are chosen
}

// From the second reel on, each "bo" makes the next reel spin longer.
void ExpandingWaysSlotMachine::SetNearHit() {
  for (int reel = 1; reel < numberOfReels; ++reel) {
    if (reel > 1) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      modifier.timeMultiplier += static_cast<float>(reel + 1);
    }
    // The test follows the slowing, so the reel after a run of "bo" spins longer even if it has
    // none itself. Without one on reel 1, no reel is slowed.
    if (!HasSymbolInReel(SYMBOL_FREESPIN, reel)) return;
    for (int row = 0; row < RowsOnReel(reel); ++row) {
      if (slotResults[reel][row] == SYMBOL_FREESPIN) excitedSymbols.Add(reel, row);
    }
  }
}

void ExpandingWaysSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  isChoiceOpen_ = freespinFeatureTriggered;
}

void ExpandingWaysSlotMachine::ChooseBonusGame(BonusGameBundle bundle) {
  // Closes the choice as it tests it, so a second call can't insert the free spins twice.
  if (!std::exchange(isChoiceOpen_, false)) return;
  const bool isOffered =
      bundle >= BonusGameBundle::FIVE_TALL_15_SPINS && bundle < BonusGameBundle::MYSTERY;
  // Must be set before Chosen() is read below. The roll has to be a valid index into bundles.
  bonusGameChoice = isOffered ? static_cast<int>(bundle) : bonusGameMysteryRoller_.roll();
  freespinsGained = startingFreespinCount = Chosen().spins;
  InsertToken(SpinType::FREESPIN, spinBetLevel, freespinsGained);
}

void ExpandingWaysSlotMachine::SetFinalPayout() {
  if (isChoiceOpen_) {
    constexpr int kMystery = static_cast<int>(BonusGameBundle::MYSTERY);
    ChooseBonusGame(BonusGameBundle(sampling ? SamplersChoice::Of(kMystery + 1) : kMystery));
  }
  SlotMachine::SetFinalPayout();
}

void ExpandingWaysSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (spinType == SpinType::NORMAL) sample.Count(heightNames_[currentReelData], finalCreditPayout);
  if (spinType == SpinType::FREESPIN)
    sample.Count(bundleNames_[bonusGameChoice], finalCreditPayout);
}
