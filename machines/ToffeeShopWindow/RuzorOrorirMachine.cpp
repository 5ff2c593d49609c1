/*
 * Gives each wild a chance at one of the jackpots, and free spins for bonus symbols on unbroken
 * reels from the left. The wilds since the last jackpot are kept in the saved list of pools, right
 * after them. ActuateResults rolls the jackpot and takes it from its pool, SetFinalPayout saves
 * the count, and the count in memory is cleared only after the picker game.
 */
#include "machines/ToffeeShopWindow/RuzorOrorirMachine.h"

#include <algorithm>
#include <utility>

REGISTER_MACHINE(RuzorOrorir, RuzorOrorirMachine)

namespace {
constexpr std::size_t kStoredWilds = 4;  // the count follows the four pools in their list
constexpr int kWildsOfAFullPot = 100;
}  // namespace

void RuzorOrorirMachine::InitMachineData() {
  LocalJackpotSlotMachine::InitMachineData();
  jackpotRoller = data().Weights("jackpots");
  const std::vector<Decimal> stored = LocalJackpots::ReadAmounts(host().GetText(SaveKey(), "[]"));
  // A list that holds only the pools leaves the count at its initial value.
  if (stored.size() > kStoredWilds) {
    // The limit keeps the number within the range of int.
    wildsSinceJackpot_ = static_cast<int>(std::min(stored[kStoredWilds].ToDouble(), 1e9));
  }
}

void RuzorOrorirMachine::SetFinalPayout() {
  LocalJackpotSlotMachine::SetFinalPayout();
  if (sampling) return;
  std::vector<Decimal> stored = LocalJackpots::ReadAmounts(host().GetText(SaveKey(), "[]"));
  // Cuts off the old count, or fills up a short list, so that the new count lands at index 4.
  stored.resize(kStoredWilds);
  // The pick to come empties the pot, and the player may leave right after it.
  stored.emplace_back(minigameFeatureTriggered ? 0 : wildsSinceJackpot_);
  host().SetText(SaveKey(), LocalJackpots::WriteAmounts(stored));
}

void RuzorOrorirMachine::TallyFreespinFeature() {
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = false;
  int reels = 0;
  while (reels < numberOfReels && HasSymbolInReel(SYMBOL_FREESPIN, reels)) ++reels;
  if (reels < freespinSymbolsToTrigger) return;
  // In free spins a hit adds spins but is no new trigger.
  freespinFeatureTriggered = spinType != SpinType::FREESPIN;
  // The first award belongs to the smallest hit: if three reels are needed, four take the award at
  // index 1.
  freespinsGained = data().freeSpinAwards[reels - freespinSymbolsToTrigger];
  MarkScatters(SYMBOL_FREESPIN);
  anyFeatureHit = true;
}

// A reel spins longer when all before it show a bonus symbol.
void RuzorOrorirMachine::SetNearHit() {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (reel > 0) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      // Grows with the reel: reel 1 gains 2 and reel 2 gains 4.
      modifier.timeMultiplier += 2.f * static_cast<float>(reel);
    }
    if (!HasSymbolInReel(SYMBOL_FREESPIN, reel)) return;
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] == SYMBOL_FREESPIN) excitedSymbols.Add(reel, row);
    }
  }
}

void RuzorOrorirMachine::ActuateResults() {
  // Must come first, so that the jackpot's credits are set when the base class actuates the
  // results.
  RollWilds();
  SlotMachine::ActuateResults();
}

void RuzorOrorirMachine::RollWilds() {
  for (int wild = 0; wild < numWildSymbols; ++wild) {
    // Every wild rolls, but several hits still make one jackpot.
    minigameFeatureTriggered |= RandomSet::singleInRange(1, WILD_JP_OUTOF) <= WILD_JP_CHANCE;
  }
  if (!sampling) wildsSinceJackpot_ += numWildSymbols;
  // The flag is taken and cleared together, so it forces a single spin.
  if (std::exchange(isJackpotForced_, false)) {
    minigameFeatureTriggered = true;
    wildsSinceJackpot_ = kWildsOfAFullPot;
  }
  if (!minigameFeatureTriggered) return;
  winKJackpotIndex_ = jackpotRoller.roll();
  minigameHitCreditValue = jackpots.GetJackpotAward(winKJackpotIndex_);
  // Both amounts are read before the reset below changes the pool.
  progressiveWin_ = minigameHitCreditValue - jackpots.GetJackpotAward(winKJackpotIndex_, 1);
  jackpots.ResetJackpot(winKJackpotIndex_);
}

std::optional<int> RuzorOrorirMachine::WonPool() const {
  // The index keeps its value from an earlier win, so the flag decides.
  return minigameFeatureTriggered ? std::optional(winKJackpotIndex_) : std::nullopt;
}

void RuzorOrorirMachine::UpdateWildsSinceJackpotAfterPickerGame() {
  // SetFinalPayout has already saved 0; the count in memory stays until the pick is over.
  if (minigameFeatureTriggered) wildsSinceJackpot_ = 0;
}

void RuzorOrorirMachine::PlantBonusReels(int& count) {
  // The caller's counter steps on with each call and wraps: with three needed and five reels it
  // goes 3, 4, 5, 3.
  if (++count < freespinSymbolsToTrigger || count > numberOfReels) count = freespinSymbolsToTrigger;
  for (int reel = 0; reel < count; ++reel) {
    if (HasSymbolInReel(SYMBOL_FREESPIN, reel)) continue;
    SetSymbol(reel, RandomSet::singleInRange(0, numberOfRows - 1), SYMBOL_FREESPIN);
  }
}

void RuzorOrorirMachine::AddFreespinScatter() {
  if (spinType == SpinType::FREESPIN) return;
  PlantBonusReels(currentFreespinScatterNumber);
  // Bonus symbols beyond the planted reels are replaced, so exactly the wanted number of reels
  // counts.
  for (int reel = currentFreespinScatterNumber; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] != SYMBOL_FREESPIN) continue;
      SetSymbol(reel, row, lineSymbols[RandomSet::singleInRange(1, 10)]);
    }
  }
}

void RuzorOrorirMachine::AddFeature3() {
  // Steps a counter of its own and leaves the later reels alone, so more reels than planted may
  // count.
  if (spinType == SpinType::FREESPIN) PlantBonusReels(feature3freespinSymbolsToTrigger);
}
