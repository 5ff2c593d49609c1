#include "game/engine/machine/MachineFront.h"

#include <algorithm>

#include "game/engine/machine/MachineData.h"
#include "game/engine/machine/MachineHost.h"

MachineFront::MachineFront()
    : data_(std::make_shared<MachineData>()), host_(&MachineHost::None()) {}
MachineFront::~MachineFront() = default;

MachineHost& MachineFront::host() const { return sampling ? MachineHost::None() : *host_; }

bool MachineFront::IsJackpotSymbol(Symbol symbol) {
  return symbol == SYMBOL_JACKPOT || symbol == SYMBOL_JACKPOT_STD ||
         symbol == SYMBOL_JACKPOT_MEGA || symbol == SYMBOL_JACKPOT_EPIC;
}

Symbol MachineFront::GetSymbol(int reel, int row) const {
  if (row >= 0 && row < numberOfRows) return slotResults[reel][row];
  return GetBlurSymbol(reel, stops[reel] + row);
}

Symbol MachineFront::GetBlurSymbol(int reel, int row) const {
  const Strip& strip = ReelStrip(reel);
  const int length = static_cast<int>(strip.size());
  return strip[(row % length + length) % length];
}

bool MachineFront::HasSymbolInReel(Symbol symbol, int reel) const {
  const auto& cells = slotResults[reel];
  return std::find(cells.begin(), cells.begin() + VisibleRows(reel), symbol) !=
         cells.begin() + VisibleRows(reel);
}

int MachineFront::GetResultsSymbolCount(Symbol symbol) const {
  int count = 0;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    const auto& cells = slotResults[reel];
    count += static_cast<int>(std::count(cells.begin(), cells.begin() + VisibleRows(reel), symbol));
  }
  return count;
}

int MachineFront::GetWinningSymbolCount(Symbol symbol) const {
  int count = 0;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < VisibleRows(reel); ++row) {
      count += slotResults[reel][row] == symbol && slotWinningSymbols.Has(reel, row);
    }
  }
  return count;
}

Decimal MachineFront::betBaseMult() const {
  return data_->betMultiplier.value_or(std::max(lineLevelSelection, 1));
}

Decimal MachineFront::scatterPayoutMult() const {
  return data_->scatterMultiplier.value_or(spinLineLevel);
}

Decimal MachineFront::currentPlayPrice() const {
  return PlayPriceForBetLevel(sampling ? spinBetLevel : host().betLevelSelection());
}

Decimal MachineFront::expectedRTP() const { return data().expectedReturn; }

Decimal MachineFront::expectedRTPDeviation() const { return 0.0125_d; }

bool MachineFront::supportsJackpot() const { return data().jackpot; }

int MachineFront::GetBigWinNumber(bool treatRespinAsFreespin) const {
  const Decimal price = PlayPriceForBetLevel(spinBetLevel);
  if (price.IsZero()) return 0;
  const Decimal& amount = treatRespinAsFreespin || finalCreditPayout > totalRespinPayout
                              ? finalCreditPayout
                              : totalRespinPayout;
  const Decimal ratio = amount / price;
  return ratio >= bigWinLargeFactor    ? 3
         : ratio >= bigWinMediumFactor ? 2
         : ratio >= bigWinSmallFactor  ? 1
                                       : 0;
}

Decimal MachineFront::GetBigWinPayoutValue(bool treatRespinAsFreespin) const {
  return treatRespinAsFreespin ? finalCreditPayout : std::max(finalCreditPayout, totalRespinPayout);
}

void MachineFront::SetLineLevel(int level) {
  if (host().betSelectionLocked()) return;
  lineLevelSelection = std::max(level % (numberOfLines() + 1), 1);
  host().OnLineLevelChanged();
}

void MachineFront::InsertToken(SpinType tokenType, const Decimal& betLevel, int count) {
  if (count > 0) tokens.insert(tokens.end(), count, {tokenType, betLevel, lineLevelSelection});
}

void MachineFront::RetryFreespins() {
  if (freespinRetryCount >= 1) return;
  ++freespinRetryCount;
  totalFreespinPayout = 0;
  host().OnFreespinsRetried();
  InsertToken(SpinType::FREESPIN, spinBetLevel, startingFreespinCount);
}

void MachineFront::DeductFreeSpinPayout() { host().DeductWinnings(totalFreespinPayout); }

void MachineFront::RestoreFreeSpinPayout() { host().RestoreWinnings(totalFreespinPayout); }
