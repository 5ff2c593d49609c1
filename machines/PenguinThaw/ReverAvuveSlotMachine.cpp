#include "machines/PenguinThaw/ReverAvuveSlotMachine.h"

#include <algorithm>

#include "core/Text.h"
#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(ReverAvuve, ReverAvuveSlotMachine)

FILL_SLOTS {
  using M = ReverAvuveSlotMachine;
  StaffGrid::Add("frozenSymbols", &M::frozenSymbols);
  StaffGrid::Add("meltedSymbols", &M::meltedSymbols);
}

namespace {

constexpr int kOpenRow = 1, kFirstOpenReel = 1, kOpenCells = 3;
constexpr int kOpenReels[kOpenCells] = {1, 2, 3};

}  // namespace

void ReverAvuveSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  for (const auto& [symbol, row] : data().Table("freeSpinPays").Entries()) {
    std::vector<int> pays;
    for (const Json& pay : row.Items()) pays.push_back(pay.AsInt());
    payoutDataFreespins.Set(symbol, std::move(pays));
  }
  for (int cell : {0, 1, 5, 10, 11}) rollers[0].add(cell);
  for (int cell : {2, 12}) rollers[1].add(cell);
  for (int cell : {3, 4, 9, 13, 14}) rollers[2].add(cell);
  ResetFreeze();
}

void ReverAvuveSlotMachine::InitFocusPageInfo() {
  SlotMachine::InitFocusPageInfo();
  // The first page is the jackpot's, which counts the open cells here and not the reels.
  paytableFocusPageInfo.front().localizationTextGetCall = [this] {
    const MachineData::Text& text = data().focusPages.front().text;
    return Format(host().Localize(text.key, text.fallback), {kOpenCells});
  };
}

void ReverAvuveSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  meltedSymbols.Clear();
}

// --- lines

void ReverAvuveSlotMachine::TallyLines() {
  if (spinType == SpinType::FREESPIN) return SlotMachine::TallyLines();
  fullWinningLines.clear();
  std::ranges::fill(lineCreditValues, Decimal());
  lineCreditValues[0] = GetShortLineValue(lineWinningSymbols[0]);
}

Decimal ReverAvuveSlotMachine::GetLineValue(const Line& line, Line& winningSymbols) {
  return PayLine(line, winningSymbols, payoutDataFreespins, lineRules);
}

SlotMachine::LineRun ReverAvuveSlotMachine::ReadOpenCells(const SymbolGrid& grid, int count) const {
  SymbolGrid open;
  std::copy_n(grid.begin() + kFirstOpenReel, kOpenCells, open.begin());
  return ReadLine(open, lineStrings[0], payoutData, {.maxLength = count});
}

// A run from the left comes first, even where cherries anywhere would pay more.
ReverAvuveSlotMachine::ShortWin ReverAvuveSlotMachine::ReadShortLine(const SymbolGrid& grid) const {
  ShortWin win;
  if (const LineRun run = ReadOpenCells(grid, kOpenCells); run.pay > 0) {
    for (int i = 0; i < run.length; ++i) win.cells.Add(kOpenReels[i], kOpenRow);
    win.pay = run.pay;
    return win;
  }
  bool hasCherry = false;
  for (int reel : kOpenReels) {
    const Symbol symbol = grid[reel][kOpenRow];
    hasCherry |= symbol == SYMBOL_CHERRY;
    win.cells.Set(reel, kOpenRow, symbol == SYMBOL_CHERRY || IsWild(symbol));
  }
  return hasCherry ? ShortWin{payoutData.Pay(SYMBOL_CHERRY, win.cells.Count()), win.cells}
                   : ShortWin{};
}

Decimal ReverAvuveSlotMachine::GetShortLineValue(Line& winningSymbols) {
  const ShortWin win = ReadShortLine(slotResults);
  winningSymbols.fill(-1);
  for (int reel : kOpenReels) {
    if (win.cells.Has(reel, kOpenRow)) winningSymbols[reel] = kOpenRow;
  }
  slotWinningSymbols |= win.cells;
  return spinBetLevel * win.pay;
}

Decimal ReverAvuveSlotMachine::PotentialLinePayout(int beforeReel) {
  if (spinType == SpinType::FREESPIN) return PotentialLinePayoutFreespins(beforeReel);
  const int stopped = beforeReel - kFirstOpenReel;  // of the open cells
  if (stopped < 0 || stopped >= kOpenCells) return 0;
  const LineRun run = ReadOpenCells(slotResults, std::max(stopped, 1));
  if (run.length == 0 || run.length < stopped) return 0;
  return spinBetLevel * payoutData.Pay(run.symbol, stopped == 0 ? 1 : kOpenCells);
}

Decimal ReverAvuveSlotMachine::PotentialLinePayoutFreespins(int beforeReel) const {
  if (beforeReel == 0) return 0;
  int total = 0;
  bool alive = false;
  for (const Line& line : lineStrings) {
    const LineRun run = ReadLine(slotResults, line, payoutDataFreespins, {.maxLength = beforeReel});
    const bool unbroken = run.length == beforeReel;
    total += unbroken ? payoutDataFreespins.Pay(run.symbol, numberOfReels) : run.pay;
    alive |= unbroken;
  }
  return alive ? spinBetLevel * total : Decimal();
}

// --- the ice

void ReverAvuveSlotMachine::TallyFreespinFeature() {
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = false;
}

void ReverAvuveSlotMachine::ActuateResults() {
  if (spinType == SpinType::FREESPIN && NextToken() != SpinType::FREESPIN) ResetFreeze();
  if (spinType != SpinType::NORMAL && spinType != SpinType::BONUS) return;
  for (int reel : kOpenReels) {
    RandomSet& ice = rollers[reel - kFirstOpenReel];
    if (slotResults[reel][kOpenRow] != SYMBOL_FREESPIN || ice.remainingCount() == 0) continue;
    Melt(ice.roll());
    slotWinningSymbols.Add(reel, kOpenRow);
    scatterWinningSymbols.Add(reel, kOpenRow);
  }
  if (!frozenSymbols.Any()) AwardFreeSpins();
}

// The suns too: they count only when the reels have stopped, and a ruby would cost their melt.
CellSet ReverAvuveSlotMachine::CoveredCells() const {
  CellSet cells = frozenSymbols;
  for (int reel : kOpenReels) {
    if (slotResults[reel][kOpenRow] == SYMBOL_FREESPIN) cells.Add(reel, kOpenRow);
  }
  return cells;
}

void ReverAvuveSlotMachine::ResetFreeze() {
  for (RandomSet& ice : rollers) ice.reset();
  for (int reel = 0; reel < numberOfReels; ++reel) frozenSymbols.AddReel(reel, numberOfRows);
  for (int reel : kOpenReels) frozenSymbols.Remove(reel, kOpenRow);
}

void ReverAvuveSlotMachine::CarryOver(Luggage& each) {
  for (int cell = 0; cell < numberOfReels * numberOfRows; ++cell) {
    bool isFrozen = frozenSymbols.Has(cell % numberOfReels, cell / numberOfReels);
    each(isFrozen);
    if (isFrozen) continue;
    frozenSymbols.Remove(cell % numberOfReels, cell / numberOfReels);
    for (RandomSet& ice : rollers) ice.use(cell);
  }
  each(accumBet);
}

void ReverAvuveSlotMachine::Melt(int cell) {
  const int reel = cell % numberOfReels, row = cell / numberOfReels;
  frozenSymbols.Remove(reel, row);
  meltedSymbols.Add(reel, row);
  accumBet += spinBetLevel;
}

// At the average bet, so that melting cheaply and finishing dearly gains nothing.
void ReverAvuveSlotMachine::AwardFreeSpins() {
  const Decimal average = (accumBet / meltedSymbolTargetCount).Floor();
  accumBet = 0;
  freespinFeatureTriggered = true;
  startingFreespinCount = freespinsGained = data().freeSpinAwards.front();
  freespinRetryCount = 0;
  InsertToken(SpinType::FREESPIN, average.IsZero() ? spinBetLevel : average, freespinsGained);
}

void ReverAvuveSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::FREESPIN) return;
  for (int reel : kOpenReels) SetSymbol(reel, kOpenRow, SYMBOL_FREESPIN);
}

// --- the jackpot

void ReverAvuveSlotMachine::RunJackpotSystem() {
  SelectJackpot();
  RunJackpot3Reel1Line();
}

void ReverAvuveSlotMachine::AddJackpotSymbols(int count, bool /*onLine*/) {
  constexpr int kMiddle = kOpenReels[1];
  // One that only teases covers neither a win nor a sun.
  CellSet taken = CoveredCells();
  taken |= slotWinningSymbols;
  RandomSet reels;
  for (int reel : kOpenReels) reels.add(reel);
  for (int i = 0; i < std::min(count, kOpenCells); ++i) {
    const int reel = host().Debug().debugGuaranteeJackpotSymbols ? kOpenReels[i] : reels.roll();
    if (!jackpotHit && taken.Has(reel, kOpenRow)) continue;
    SetSymbol(reel, kOpenRow, GetJackpotSymbol(reel == kMiddle));
    if (!jackpotHit) continue;
    slotWinningSymbols.Add(reel, kOpenRow);
    scatterWinningSymbols.Add(reel, kOpenRow);
  }
  if (jackpotHit) Tally();

  if (!IsJackpotSymbol(slotResults[kFirstOpenReel][kOpenRow])) return;
  constexpr float kExcitement[] = {0.6f, 1, 1.5f};  // by tier
  excitedSymbols.Add(kFirstOpenReel, kOpenRow);
  ReelSpinModifier& next = reelSpinModifiers[kMiddle];
  next.effect = ReelSpinEffect::JACKPOT;
  next.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
  next.timeMultiplier += 3 * kExcitement[static_cast<int>(selectedJackpot)];
  if (IsJackpotSymbol(slotResults[kMiddle][kOpenRow])) excitedSymbols.Add(kMiddle, kOpenRow);
}
