#include "game/machines/locks/EnhancedSpins.h"

#include <vector>

#include "game/engine/machine/LocalJackpots.h"
#include "game/engine/machine/SamplersChoice.h"
#include "game/engine/machine/SlotMachine.h"

Decimal SellsEnhancedSpins::enhancedSpinsPrice() const {
  return (seller_.currentPlayPrice() * priceInSpins_).Round();
}

bool SellsEnhancedSpins::canBuyEnhancedSpins() const {
  return enhancedSpinsRemaining <= 0 && seller_.host().credits() >= enhancedSpinsPrice();
}

bool SellsEnhancedSpins::PurchaseEnhancedSpins() {
  if (seller_.sampling || !canBuyEnhancedSpins()) return false;
  enhancedSpinsBetLevel = seller_.host().betLevelSelection();
  enhancedSpinsRemaining = kEnhancedSpins;
  hasSoldEnhancedSpins = true;
  StopEnhancedSpins(false);
  SaveEnhanced();  // first: the charge takes both to the disk
  EnhancedSpinsSlots::Charge(enhancedSpinsPrice());
  EnhancedSpinsSlots::LockBet(true);
  return true;
}

// Under a key of its own: amid a spin their number must stay as it is stored.
void SellsEnhancedSpins::StopEnhancedSpins(bool stopped) {
  enhancedSpinsStopped = stopped;
  seller_.host().SetText(key_ + "_stopped", stopped ? "1" : "");
}

// They were bought for one bet. A spin at another, as in free time or where coins are short, leaves
// them alone.
void SellsEnhancedSpins::CountDownEnhanced() {
  if (seller_.sampling) return BuyForSampler();
  isEnhanced = seller_.spinType == SpinType::NORMAL && enhancedSpinsRemaining > 0 &&
               seller_.spinBetLevel == enhancedSpinsBetLevel;
  if (isEnhanced) EnhancedSpinsSlots::LockBet(--enhancedSpinsRemaining > 0);
}

// One at a time, for its share of the price.
void SellsEnhancedSpins::BuyForSampler() {
  isEnhanced = seller_.spinType == SpinType::NORMAL && SamplersChoice::Of(2) == kBuys;
  if (isEnhanced)
    seller_.sample.spend += seller_.currentPlayPrice() * priceInSpins_ / kEnhancedSpins;
}

void SellsEnhancedSpins::SaveEnhanced() const {
  if (seller_.sampling) return;
  seller_.host().SetText(
      key_, enhancedSpinsRemaining < 1
                ? ""
                : LocalJackpots::WriteAmounts({enhancedSpinsRemaining, enhancedSpinsBetLevel}));
}

void SellsEnhancedSpins::LoadEnhanced(const Json& rules) {
  key_ = rules["key"].AsText();
  priceInSpins_ = rules["price"].AsDecimal();
  enhancedSpinsStopped = !seller_.host().GetText(key_ + "_stopped", "").empty();
  const std::string text = seller_.host().GetText(key_, "");
  if (text.empty()) return;
  const std::vector<Decimal> stored = LocalJackpots::ReadAmounts(text);
  const bool isSound =
      stored.size() == 2 && stored[0] >= 1 && stored[0] <= kEnhancedSpins && stored[1].Sign() > 0;
  if (!isSound) return SaveEnhanced();
  enhancedSpinsRemaining = static_cast<int>(stored[0].ToDouble());
  seller_.spinBetLevel = enhancedSpinsBetLevel = stored[1];
}
