/*
 * Turns the stopped reels into pool wins and a scatter payment, with figures read from JSON rule
 * tables and scaled by one fixed bet. InitMachineData has to fill scatterPayouts_ before a scatter
 * count can be priced. The tally methods record winners and their values, and ActuateResults then
 * empties the winners' pools, so it must run after them or the wins would be read from pools
 * already reset. The static methods use the same tables and the stored amounts, which lets the
 * lobby show a jackpot with no machine loaded.
 */
#include "machines/FreeMatinee/RurIdedazaSlotMachine.h"

#include <algorithm>

#include "core/Text.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/MachineType.h"
#include "runtime/Preferences.h"

REGISTER_MACHINE(RurIdedaza, RurIdedazaSlotMachine)

namespace {

const Json& MatineeTable(std::string_view name) {
  return MachineData::Load(RulesName(MachineType::RurIdedaza))->Table(name);
}

// Beyond the last pool for a symbol that has none.
int MatineePoolOf(Symbol symbol) {
  // The place in kPoolSymbols is the pool's number: kScatter gives 0, "04" gives 6 and a symbol
  // not listed gives 7.
  const auto& symbols = RurIdedazaSlotMachine::kPoolSymbols;
  return static_cast<int>(std::ranges::find(symbols, symbol) - symbols);
}

}  // namespace

void RurIdedazaSlotMachine::InitMachineData() {
  LocalJackpotSlotMachine::InitMachineData();
  for (const Json& bets : data().Table("scatterPayouts").Items()) {
    // The index is the number of scatters, so the table needs entries for 0 up to kAllScatters. At
    // a fixed bet of 100, an entry of 2.5 becomes 250 coins.
    scatterPayouts_.push_back(bets.AsDecimal() * fixedTotalBet());
  }
}

// --- what there is to win

Decimal RurIdedazaSlotMachine::fixedTotalBet() {
  static const Decimal bet = MatineeTable("pools")["fixedBet"].AsDecimal();
  return bet;
}

Decimal RurIdedazaSlotMachine::GetJackpotCurrentAmount(int pool) {
  const Json& pools = MatineeTable("pools");
  // Pool 0 takes its base from the payment for all scatters, so that this agrees with
  // getScatterPayoutForCount.
  const Json& base = pool == 0 ? MatineeTable("scatterPayouts")[kAllScatters] : pools["base"][pool];
  const std::vector<Decimal> stored =
      LocalJackpots::ReadAmounts(Preferences::GetText(pools["key"].AsText(), "[]"));
  // A base of 50 at a fixed bet of 100 with 120 gathered gives 5120. A pool the stored list
  // doesn't reach adds 0.
  return base.AsDecimal() * fixedTotalBet() + (pool < std::ssize(stored) ? stored[pool] : 0);
}

Decimal RurIdedazaSlotMachine::GetJackpotValue(Symbol symbol) const {
  return jackpots.GetJackpotValue(MatineePoolOf(symbol));
}

Decimal RurIdedazaSlotMachine::getScatterPayoutForCount(int numScatters) const {
  if (numScatters < 0 || numScatters > kAllScatters) return 0;
  const Decimal& pay = scatterPayouts_[numScatters];
  return numScatters == kAllScatters ? pay + GetJackpotValue(kScatter) : pay;
}

// --- a spin

void RurIdedazaSlotMachine::TallyWays() {
  winningJackpots.clear();
  std::ranges::fill(lineCreditValues, Decimal());
  std::ranges::fill(waysWinningSymbols, CellSet());
  for (Symbol symbol : WaysSymbols()) {
    if (!symbol || symbol == kScatter) continue;
    const WaysRun run = ReadWays(symbol);
    if (run.length < numberOfReels) continue;
    // The size before push_back is the new winner's index, shared by its value, cells and symbol;
    // pushing first would shift the other two.
    lineCreditValues[winningJackpots.size()] = GetJackpotValue(symbol);
    waysWinningSymbols[winningJackpots.size()] = run.cells;
    slotWinningSymbols |= run.cells;
    winningJackpots.push_back(symbol);
  }
}

void RurIdedazaSlotMachine::TallyScatter() {
  numScatterSymbols = GetResultsSymbolCount(kScatter);
  scatterCreditValue = getScatterPayoutForCount(numScatterSymbols);
  MarkScatters(kScatter);
}

void RurIdedazaSlotMachine::SetNearHit() {
  if (spinType != SpinType::NORMAL) return;
  for (Symbol symbol : kPoolSymbols) {  // a later one overrules
    const bool isScatter = symbol == kScatter;
    int found = 0;
    for (int reel = 0; reel < numberOfReels; ++reel) {
      // Counts only the reels before this one, as its own cells are added below. Four "09" on
      // reels 0 and 1 mark reel 2, with a time multiplier of 4.
      if (found >= (isScatter ? 6 : 4)) {
        ReelSpinModifier& modifier = reelSpinModifiers[reel];
        modifier.effect = isScatter ? ReelSpinEffect::JACKPOT : ReelSpinEffect::FEATURE;
        modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
        modifier.timeMultiplier = static_cast<float>(reel + 2);
      }
      for (int row = 0; row < numberOfRows; ++row) found += slotResults[reel][row] == symbol;
    }
  }
}

void RurIdedazaSlotMachine::ActuateResults() {
  for (Symbol symbol : winningJackpots) jackpots.ResetJackpot(MatineePoolOf(symbol));
  // Pool 0 goes on growing unless all the scatters are there.
  if (numScatterSymbols < kAllScatters) return;
  UltJackpotWon = true;
  jackpots.ResetJackpot(MatineePoolOf(kScatter));
}

// --- for the staff

void RurIdedazaSlotMachine::AddFeature3() {
  // Starts at 1 to leave out the scatter, which is pool 0.
  const int last = static_cast<int>(std::size(kPoolSymbols)) - 1;
  PlantSymbols(kPoolSymbols[RandomSet::singleInRange(1, last)], numberOfReels * numberOfRows,
               {0, 1, 2, 3, 4});
}

// Counted at the fixed bet, and without what the symbols' pools have gathered.
void RurIdedazaSlotMachine::LogSample() {
  spinBetLevel = fixedTotalBet();
  finalCreditPayout = scatterCreditValue;
  if (numScatterSymbols > 0) {
    // The extra space pads counts below ten to the width of two digits, so the sample's names line
    // up.
    sample.Count(Str("scatter ", numScatterSymbols < 10 ? " " : "", numScatterSymbols, " symb"),
                 scatterCreditValue);
    sample.Count("all scatters", scatterCreditValue);
  }
  for (Symbol symbol : winningJackpots) {
    const int pool = MatineePoolOf(symbol);
    const Decimal base = jackpots.GetJackpotAward(pool, 1);
    finalCreditPayout += base;
    sample.Count(Str("jackpot ", jackpots.BaseValue(pool)), base);
    sample.Count("all jackpots", base);
  }
  SlotMachine::LogSample();
}

void RurIdedazaSlotMachine::PrintSampling() {
  SlotMachine::PrintSampling();
  samplingResults += "\n**** SAMPLED WITHOUT PROGRESSIVE PORTION OF JACKPOTS ****";
}
