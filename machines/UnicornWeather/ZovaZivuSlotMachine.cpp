#include "machines/UnicornWeather/ZovaZivuSlotMachine.h"

#include <algorithm>
#include <utility>

REGISTER_MACHINE(ZovaZivu, ZovaZivuSlotMachine)

void ZovaZivuSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults), Keep::Nothing);
  }
  if (spinType == SpinType::FREESPIN && freespinWildReel >= 0) {
    FillReel(freespinWildReel, SYMBOL_WILD);
    freespinStarsLocked[freespinWildReel] = false;
  }
  CountSymbols();
  numWildSymbols += numFreespinSymbols;
  freespinStarsFound_ = {};
  FindStars();
}

void ZovaZivuSlotMachine::FindStars() {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (HasSymbolInReel(SYMBOL_FREESPIN, reel)) freespinStarsFound_[reel] = true;
  }
}

// Stars count only once the reels stand, so outcome control never sees them as a hit.
void ZovaZivuSlotMachine::TallyFreespinFeature() {
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = false;
}

void ZovaZivuSlotMachine::ActuateResults() {
  if (!LightsStars()) return;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (freespinStarsFound_[reel] && !freespinStarsLocked[reel]) LightStar(reel);
  }
  freespinFeatureTriggered = std::ranges::count(freespinStarsLocked, true) == numberOfReels;
  if (freespinFeatureTriggered) StartFreeSpins();
}

void ZovaZivuSlotMachine::LightStar(int reel) {
  freespinStarsLocked[reel] = true;
  betAccumulate_ += spinBetLevel;
  for (int row = 0; row < numberOfRows; ++row) {
    if (slotResults[reel][row] != SYMBOL_FREESPIN) continue;
    slotWinningSymbols.Add(reel, row);
    scatterWinningSymbols.Add(reel, row);
  }
}

void ZovaZivuSlotMachine::StartFreeSpins() {
  const Decimal bet = (std::exchange(betAccumulate_, 0) / numberOfReels).Ceiling();
  freespinsGained = startingFreespinCount = numberOfReels;
  freespinRetryCount = 0;
  InsertToken(SpinType::FREESPIN, bet, freespinsGained);
  freespinWildReel = numberOfReels - 1;
  freespinTotalMult = RandomSet::singleInRange(1, kMostTotalMult);
  freespinHitCreditValue = bet * scatterPayoutMult();
  anyFeatureHit = true;
}

void ZovaZivuSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  if (spinType != SpinType::FREESPIN || freespinWildReel < 0 || --freespinWildReel >= 0) return;
  // The total is what the result shows and a retry takes back, so it grows, too.
  const Decimal extra = totalFreespinPayout * (freespinTotalMult - 1);
  finalCreditPayout += extra;
  totalFreespinPayout += extra;
  if (extra.Sign() > 0) lastWin = finalCreditPayout;
}

void ZovaZivuSlotMachine::AddFreespinScatter() {
  SlotMachine::AddFreespinScatter();
  FindStars();
}

void ZovaZivuSlotMachine::RetryFreespins() {
  if (freespinRetryCount > 0) return;
  SlotMachine::RetryFreespins();
  std::fill_n(freespinStarsLocked.begin(), numberOfReels, true);
  freespinWildReel = numberOfReels - 1;
}
