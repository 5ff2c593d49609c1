/*
 * Draws the outcome of a whole spin at once and turns it into prizes. RunMachineReelsSpinning
 * takes a token, fills reels and overlay through SetSlotResults, and then tallies. On a paid spin
 * an overlay full of jackpot symbols runs the wheels there and then; jackpotCreditValue and
 * mossaloonPrizeDisplay carry their result to the claiming and logging methods. ActuateResults
 * claims the pool as a separate step. Free spins are worked out from the reels, without the
 * overlay.
 */
#include "machines/BayouPaddleWheels/MossaloonSlotMachine.h"

#include <algorithm>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(Mossaloon, MossaloonSlotMachine)

FILL_SLOTS {
  using M = MossaloonSlotMachine;
  StaffGrid::Add("fgSymbolValues", &M::fgSymbolValues);
  StaffGrid::Add("jpSlotResults", &M::jpSlotResults);
}

namespace {

// The position in this table is the jackpot number on the inner wheel, and the prize labels follow
// the same order from MINI_BONUS_LABEL. A change of order has to be made in all three.
constexpr struct {
  JackpotPool pool;
  int lineBets;  // where the pool is missing
  const char* sampledAs;
} kPaddleJackpots[] = {{JackpotPool::MLN_Mini, 200, "mini hits"},
                       {JackpotPool::MLN_Minor, 1000, "minor hits"},
                       {JackpotPool::MLN_Major, 8000, "major hits"},
                       {JackpotPool::MLN_Grand, 100000, "grand hits"}};
constexpr int kFirstJackpotLabel = static_cast<int>(PrizeDisplay::MINI_BONUS_LABEL);

}  // namespace

void MossaloonSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  auto read = [this](const char* table, std::vector<int>& values) {
    for (const Json& value : data().Table(table).Items()) values.push_back(value.AsInt());
  };
  read("outerWheel", outerWheelValues);
  read("innerWheel", innerWheelValues);
  read("valueTable", fgSymbolValueWeightTable_);
  for (int group = 0; group < std::ssize(fgSymbolValueRollers_); ++group) {
    for (int table = 0; RandomSet & roller : fgSymbolValueRollers_[group]) {
      // The table number restarts in each group, so the three groups of six read values0_0 to
      // values2_5.
      roller = data().Weights(Str("values", group, "_", table++));
    }
  }
  outerWheelRoller_ = data().Weights("outerWheel");
  innerWheelRoller_ = data().Weights("innerWheel");
  // A first roll gives both wheels a valid position to be shown in before any win. Later only
  // RunWheels moves them.
  outerWheelResultIndex = outerWheelRoller_.roll();
  innerWheelResultIndex = innerWheelRoller_.roll();
}

// Drawn once: nothing steers it, and no reel keeps the player waiting.
void MossaloonSlotMachine::RunMachineReelsSpinning() {
  if (!LoadNextToken()) return;
  OneTimeSpinPrep();
  PrepMachine();
  SetSlotResults(ForcedStops());
  Tally();
}

// --- the overlay and its wheels

void MossaloonSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  SlotMachine::SetSlotResults(debugResults);
  // The last spin's prize is cleared before anything can run the wheels, so WonJackpot gives -1
  // unless this spin wins one.
  jackpotHit = false;
  mossaloonPrizeDisplay = PrizeDisplay::NOTHING;
  jackpotCreditValue = 0;
  // Spins that are not paid get a blank overlay, which cannot start the wheels.
  if (spinType != SpinType::NORMAL) return FillOverlay("bl");

  bool isFull = true;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    const Strip& strip = reelsData[JP_REELS_INDEX * numberOfReels + reel];
    jpStops[reel] = RandomSet::singleInRange(0, static_cast<int>(strip.size()) - 1);
    for (int row = 0; row < numberOfRows; ++row) {
      jpSlotResults[reel][row] = OverlayStripSymbol(reel, row);
      isFull &= jpSlotResults[reel][row] == SYMBOL_JACKPOT;
    }
  }
  if (isFull) RunWheels(false);
}

Symbol MossaloonSlotMachine::OverlayStripSymbol(int reel, int row) const {
  const Strip& strip = reelsData[JP_REELS_INDEX * numberOfReels + reel];
  const int length = static_cast<int>(strip.size());
  // The remainder of a negative number is negative in C++, hence the second step. With stop 0, row
  // -1 and 30 symbols, -1 becomes 29, the last symbol of the strip.
  return strip[((jpStops[reel] + row) % length + length) % length];
}

Symbol MossaloonSlotMachine::GetJPReelSymbol(int reel, int row) const {
  // Inside the window the stored symbols count, because FillOverlay can make them differ from the
  // strip.
  return row >= 0 && row < numberOfRows ? jpSlotResults[reel][row] : OverlayStripSymbol(reel, row);
}

void MossaloonSlotMachine::FillOverlay(Symbol symbol) {
  for (auto& reel : jpSlotResults) reel.fill(symbol);
}

void MossaloonSlotMachine::RunWheels(bool toJackpot) {
  jackpotHit = true;
  do {
    outerWheelResultIndex = outerWheelRoller_.roll();
  } while (toJackpot && outerWheelValues[outerWheelResultIndex] > 0);
  if (const int lineBets = outerWheelValues[outerWheelResultIndex]; lineBets > 0) {
    // A wedge of 1000 at a bet level of 2 pays 2000 credits. The inner wheel is then not rolled
    // and keeps its old position.
    jackpotCreditValue = lineBets * spinBetLevel;
    mossaloonPrizeDisplay = PrizeDisplay::CREDIT_VALUE;
    return;
  }
  innerWheelResultIndex = innerWheelRoller_.roll();
  const int jackpot = innerWheelValues[innerWheelResultIndex];
  jackpotCreditValue = JackpotValue(jackpot);
  mossaloonPrizeDisplay = static_cast<PrizeDisplay>(kFirstJackpotLabel + jackpot);
}

Decimal MossaloonSlotMachine::JackpotValue(int jackpot) const {
  const auto& rules = kPaddleJackpots[jackpot];
  // Without a pool, the mini at a bet level of 2 is worth 200 * 2 = 400.
  return host().PoolValue(rules.pool).value_or(rules.lineBets * spinBetLevel);
}

int MossaloonSlotMachine::WonJackpot() const {
  // NOTHING and CREDIT_VALUE have to come before MINI_BONUS_LABEL for this: their differences are
  // negative and become -1, while the mini gives 0 and the grand 3.
  return std::max(static_cast<int>(mossaloonPrizeDisplay) - kFirstJackpotLabel, -1);
}

void MossaloonSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (WonJackpot() < 0) return;
  const auto claimed = host().ClaimPool(kPaddleJackpots[WonJackpot()].pool);
  // The pool's value was read when the wheels were drawn and may differ by the time it is claimed.
  // The larger amount is kept, and if the claim gives nothing the drawn value stands.
  jackpotCreditValue = std::max(jackpotCreditValue, claimed.value_or(0));
}

// --- free spins

void MossaloonSlotMachine::TallyFreespinFeature() {
  fgSymbolValues = {};
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = false;
  int reels = 0;
  while (reels < numberOfReels && HasSymbolInReel(SYMBOL_FREESPIN, reels)) ++reels;
  // The run has to start at the first reel and ends at a gap: symbols on reels 0, 1, 2 and 4 make
  // a run of three, and reel 4 is not counted.
  if (reels < freespinSymbolsToTrigger) return;

  CellSet counted;
  for (int reel = 0; reel < reels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] == SYMBOL_FREESPIN) counted.Add(reel, row);
    }
  }
  // Several symbols may stand on one reel, so the count is at least the length of the run and the
  // index cannot be negative. With a trigger of 3, five symbols read entry 2.
  const int table = fgSymbolValueWeightTable_[counted.Count() - freespinSymbolsToTrigger];
  // The group is drawn once for the spin, and all counted symbols roll from the same set.
  RandomSet& values = fgSymbolValueRollers_[RandomSet::singleInRange(0, 2)][table];
  for (int reel = 0; reel < reels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (counted.Has(reel, row)) freespinsGained += fgSymbolValues[reel][row] = values.roll();
    }
  }
  slotWinningSymbols |= counted;
  scatterWinningSymbols |= counted;
  freespinHitCreditValue =
      spinBetLevel * payoutData.Pay(SYMBOL_FREESPIN, counted.Count()) * scatterPayoutMult();
  freespinFeatureTriggered = spinType != SpinType::FREESPIN;  // there they only add spins
  anyFeatureHit |= freespinFeatureTriggered;
}

// --- for the staff

void MossaloonSlotMachine::ForceWheels(bool toJackpot) {
  // The overlay is filled along with the wheels so that the window agrees with the prize. A prize
  // drawn earlier in the spin is replaced.
  if (spinType != SpinType::NORMAL) return;
  FillOverlay(SYMBOL_JACKPOT);
  RunWheels(toJackpot);
}

void MossaloonSlotMachine::AddFreespinScatter() {
  if (spinType != SpinType::FREESPIN) StrewFreespinSymbols();
}

void MossaloonSlotMachine::AddFeature4() {
  // Next(11) gives 0 to 10, so five of the eleven outcomes strew symbols.
  if (spinType == SpinType::FREESPIN && Random::Looks().Next(11) >= 6) StrewFreespinSymbols();
}

void MossaloonSlotMachine::StrewFreespinSymbols() {
  auto plant = [this](int reel) {
    SetSymbol(reel, RandomSet::singleInRange(0, numberOfRows - 1), SYMBOL_FREESPIN);
  };
  // One symbol on each of the first reels makes the run certain. Up to ten more follow on random
  // reels, and as they may hit a cell twice, fewer may show.
  for (int reel = 0; reel < freespinSymbolsToTrigger; ++reel) plant(reel);
  for (int more = RandomSet::singleInRange(0, 10); more > 0; --more) {
    plant(RandomSet::singleInRange(0, numberOfReels - 1));
  }
}

void MossaloonSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (!jackpotHit) return;
  // The prize moves from win to secWin, so the sum of the two is unchanged.
  sample.mg.win -= jackpotCreditValue;  // the wheels are the main game's feature
  sample.mg.secWin += jackpotCreditValue;
  ++sample.mg.secTrigs;
  sample.Count("mossaloon wheel", jackpotCreditValue);
  // A jackpot is counted a second time under its own name, besides the entry for the wheel as a
  // whole.
  if (WonJackpot() >= 0) sample.Count(kPaddleJackpots[WonJackpot()].sampledAs, jackpotCreditValue);
}
