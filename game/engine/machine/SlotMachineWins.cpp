// The drawn grid and what it pays.
#include <algorithm>

#include "core/Random.h"
#include "game/engine/machine/OwnOpponents.h"
#include "game/engine/machine/SlotMachine.h"

// DrawStop() has to run before FillReel() overwrites stops[reel], because a nudge starts from the
// old stop. The symbols are counted once all reels are filled.
void SlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) FillReel(reel, DrawStop(reel, debugResults));
  CountSymbols();
}

// Picks the stop by priority: a nudge moves on from the present stop, then a valid debug stop is
// taken, and otherwise chance decides, weighted if weights are given. A weighted roll must stay
// below the strip length, since FillReel() uses it as an index.
int SlotMachine::DrawStop(int reel, const std::vector<int>* debugResults,
                          RandomSet* weights) const {
  const int length = static_cast<int>(ReelStrip(reel).size());
  // Adding the length first keeps a step backwards from going negative: stop 0 with nudge -1 on a
  // strip of 30 gives 29. This holds for steps back of at most one strip length.
  if (reelNudgeSteps[reel] != 0) return (stops[reel] + reelNudgeSteps[reel] + length) % length;
  if (debugResults && reel < static_cast<int>(debugResults->size())) {
    const int stop = (*debugResults)[reel];
    // A debug stop outside the strip is ignored and the reel is drawn as usual, so -1 leaves a
    // single reel to chance.
    if (stop >= 0 && stop < length) return stop;
  }
  return weights ? weights->roll() : RandomSet::singleInRange(0, length - 1);
}

void SlotMachine::FillReel(int reel, int stop, Keep keep) {
  // The stop is stored even if the reel is locked and keeps its cells, so stops need not match
  // what a locked reel shows.
  stops[reel] = stop;
  const bool keepReels = keep == Keep::LockedReels || keep == Keep::LockedReelsAndCells;
  if (keepReels && reelsLocked[reel]) return;
  const bool keepCells = keep == Keep::LockedCells || keep == Keep::LockedReelsAndCells;
  const Strip& strip = ReelStrip(reel);
  auto next = strip.begin() + stop;
  for (int row = 0; row < numberOfRows; ++row) {
    // A locked cell only skips the write. The strip position still moves on, so the cells below it
    // show what they would show without the lock.
    if (!keepCells || !symbolsLocked.Has(reel, row)) slotResults[reel][row] = *next;
    // The strip is a ring: stop 28 on a strip of 30 fills the rows from 28, 29, 0 and so on.
    if (++next == strip.end()) next = strip.begin();
  }
}

void SlotMachine::FillReel(int reel, Symbol symbol) {
  std::fill_n(slotResults[reel].begin(), numberOfRows, symbol);
}

int* SlotMachine::CounterOf(Symbol symbol) {
  if (symbol.IsNumber()) return nullptr;
  if (symbol == SYMBOL_WILD) return &numWildSymbols;
  if (symbol == SYMBOL_FREESPIN) return &numFreespinSymbols;
  if (symbol == SYMBOL_MINIGAME) return &numMinigameSymbols;
  if (symbol == SYMBOL_SCATTER) return &numScatterSymbols;
  if (symbol == SYMBOL_XP) return &numRubySymbols;
  return nullptr;
}

// Counts visible rows only, though FillReel() fills all of them. The marks are cleared here
// because they belong to the old grid, and the tally methods only add to them.
void SlotMachine::CountSymbols() {
  numScatterSymbols = numFreespinSymbols = numMinigameSymbols = numWildSymbols = numRubySymbols = 0;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    const int rows = VisibleRows(reel);
    for (int row = 0; row < rows; ++row) {
      if (int* counter = CounterOf(slotResults[reel][row])) ++*counter;
    }
  }
  slotWinningSymbols.Clear();
  scatterWinningSymbols.Clear();
  excitedSymbols.Clear();
}

// Needs the counts of CountSymbols(), which decide the scatter and both features. The multiplier
// is set last, when the wins of the spin are known, and CalcPayout() applies it later.
void SlotMachine::Tally() {
  TallyLines();
  TallyScatter();
  TallyFreespinFeature();
  TallyMinigameFeature();
  SetMultiplier();
}

void SlotMachine::TallyLines() {
  fullWinningLines.clear();
  if (waysPay) return TallyWays();
  std::ranges::fill(lineCreditValues, Decimal());
  const std::span<const Line> lines = PlayedLines();
  // The lines played are limited by the bet as well as by the lines that exist. Values of lines
  // beyond that stay at the zero set above.
  for (int i = 0; i < std::min(spinLineLevel, static_cast<int>(lines.size())); ++i) {
    const Decimal value = GetLineValue(lines[i], lineWinningSymbols[i]);
    if (!value.IsZero()) lineCreditValues[i] = value;
  }
}

Decimal SlotMachine::GetLineValue(const Line& line, Line& winningSymbols) {
  return PayLine(line, winningSymbols, payoutData, lineRules);
}

// Follows a line from the first reel until a symbol no longer fits, and prices the run. It marks
// nothing and takes the grid as an argument, so it also serves grids that are not on show, as in
// RunOpponentTournamentSpin().
SlotMachine::LineRun SlotMachine::ReadLine(const SymbolGrid& grid, const Line& line,
                                           const PayTable& pays, const LineRules& rules) const {
  LineRun run;
  run.symbol = grid[0][line[0]];
  if (IsWild(run.symbol)) {
    run.symbol = SYMBOL_WILD;
    run.wilds = 1;
  } else if (!IsLineSymbol(run.symbol)) {
    return run;
  }
  // Wilds at the start are counted apart from those further on, since only they can form a run of
  // wilds alone.
  int leadingWilds = run.wilds;
  const int reels = std::min(numberOfReels, rules.maxLength);
  for (run.length = 1; run.length < reels; ++run.length) {
    const Symbol symbol = grid[run.length][line[run.length]];
    if (IsWild(symbol)) {
      ++run.wilds;
      if (run.symbol == SYMBOL_WILD) ++leadingWilds;
    } else if (!IsLineSymbol(symbol)) {
      break;
    } else if (symbol == run.symbol || run.symbol == SYMBOL_WILD) {
      // A run of wilds takes on the first ordinary symbol it meets: wild, wild, A, A is a run of
      // four A with two wilds.
      run.symbol = symbol;
    } else if (symbolFamilies[symbol] == symbolFamilies[run.symbol]) {
      // Different members of one family turn the run into one of the family symbol, which is then
      // what gets priced. For a later member to match as well, the family symbol has to be mapped
      // to itself.
      run.symbol = symbolFamilies[symbol];
    } else {
      break;
    }
  }
  run.pay = pays.Pay(run.symbol, run.wilds, run.length);
  // The wilds at the start may be worth more alone than as part of the longer run. If wild, wild,
  // wild, A pays 20 as four A but 50 as three wilds, the run shrinks to the three wilds. On a tie
  // the longer run stays.
  if (rules.leadingWilds > 0 && leadingWilds >= rules.leadingWilds && run.symbol != SYMBOL_WILD) {
    const int wildPay = pays.Pay(SYMBOL_WILD, leadingWilds);
    if (wildPay > run.pay) run = {leadingWilds, leadingWilds, SYMBOL_WILD, wildPay};
  }
  return run;
}

Decimal SlotMachine::PayLine(const Line& line, Line& winningSymbols, const PayTable& pays,
                             const LineRules& rules) {
  // The -1 entries have to be in place before the early returns, so that a line without a win
  // shows no rows of an earlier spin.
  winningSymbols.fill(-1);
  // Most lines end with their first symbol, and that is seen at a glance.
  const Symbol first = slotResults[0][line[0]], second = slotResults[1][line[1]];
  const bool goesOn = IsWild(first) || IsWild(second) || numberOfReels == 1 ||
                      symbolFamilies[first] == symbolFamilies[second];
  // Without a wild or a shared family the run ends after one symbol, so the line needs reading
  // only if the table starts at runs of one.
  if (!goesOn && pays.firstCount > 1) return 0;
  const LineRun run = ReadLine(slotResults, line, pays, rules);
  if (run.pay == 0) return 0;
  MarkLine(line, run.length, winningSymbols);
  return spinBetLevel * run.pay;
}

// Adds the run to the marks shared by all wins of the spin and also to the rows of this one line.
// Entries after the run are left at the -1 set by PayLine().
void SlotMachine::MarkLine(const Line& line, int length, Line& winningSymbols) {
  for (int reel = 0; reel < length; ++reel) {
    slotWinningSymbols.Add(reel, line[reel]);
    winningSymbols[reel] = line[reel];
  }
  if (length < numberOfReels) return;
  const std::span<const Line> lines = PlayedLines();
  // The number of the line comes from its address, so a full run is recorded only for an element
  // of PlayedLines().
  const auto index = &line - lines.data();
  if (index >= 0 && index < std::ssize(lines)) fullWinningLines.push_back(static_cast<int>(index));
}

// A win by ways has to start on the first reel, so only the line symbols there are candidates.
// Each is listed once, because ReadWays() already counts its repeats, and an empty symbol ends a
// list that is not full.
std::array<Symbol, kMaxRows> SlotMachine::WaysSymbols() const {
  std::array<Symbol, kMaxRows> symbols{};
  auto end = symbols.begin();
  for (int row = 0; row < VisibleRows(0); ++row) {
    const Symbol symbol = slotResults[0][row];
    if (IsLineSymbol(symbol) && std::find(symbols.begin(), end, symbol) == end) *end++ = symbol;
  }
  return symbols;
}

void SlotMachine::TallyWays() {
  std::ranges::fill(lineCreditValues, Decimal());
  std::ranges::fill(waysWinningSymbols, CellSet());
  std::size_t slot = 0;
  int candidate = 0;
  for (Symbol symbol : WaysSymbols()) {
    if (!symbol) break;
    const WaysRun run = ReadWays(symbol);
    const int pay = payoutData.Pay(symbol, run.length);
    // The slot moves on only for a win, so wins are packed at the front, and the same index in
    // lineCreditValues and waysWinningSymbols means the same win.
    if (pay > 0 && slot < lineCreditValues.size()) {
      // With 1, 2 and 2 matching cells on three reels there are 4 ways. At pay 5 and bet level 2
      // that is 40.
      lineCreditValues[slot] = spinBetLevel * run.ways * pay;
      slotWinningSymbols |= run.cells;
      waysWinningSymbols[slot++] = run.cells;
    }
    // This is the position among the candidates, counting those that pay nothing, and so not
    // always the slot of the win.
    if (run.length == numberOfReels) fullWinningLines.push_back(candidate);
    ++candidate;
  }
}

SlotMachine::WaysRun SlotMachine::ReadWays(Symbol symbol, int maxLength) const {
  WaysRun run;
  run.ways = 1;
  for (; run.length < std::min(numberOfReels, maxLength); ++run.length) {
    int ways = 0;
    const int rows = VisibleRows(run.length);
    for (int row = 0; row < rows; ++row) {
      const int ofCell = WaysOfCell(run.length, row, symbol);
      if (ofCell == 0) continue;
      ways += ofCell;
      run.cells.Add(run.length, row);
    }
    // A reel without a match ends the run before its zero could wipe out the product of the reels
    // so far.
    if (ways == 0) break;
    run.ways *= ways;
  }
  return run;
}

int SlotMachine::WaysOfCell(int reel, int row, Symbol symbol) const {
  const Symbol shown = slotResults[reel][row];
  return shown == symbol || IsWild(shown) ? 1 : 0;
}

// Scatters pay wherever they are visible, so the whole grid is searched. They go into both sets,
// that of all wins and that of scatters alone.
void SlotMachine::MarkScatters(Symbol symbol) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < VisibleRows(reel); ++row) {
      if (slotResults[reel][row] != symbol) continue;
      slotWinningSymbols.Add(reel, row);
      scatterWinningSymbols.Add(reel, row);
    }
  }
}

void SlotMachine::TallyScatter() {
  scatterCreditValue = 0;
  const int pay = payoutData.Pay(SYMBOL_SCATTER, numScatterSymbols);
  if (pay == 0) return;
  scatterCreditValue = spinBetLevel * pay * scatterPayoutMult();
  MarkScatters(SYMBOL_SCATTER);
}

void SlotMachine::TallyFreespinFeature() {
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = false;
  const int beyond = numFreespinSymbols - freespinSymbolsToTrigger;
  if (freespinSymbolsToTrigger == 0 || beyond < 0) return;
  // More of them during free spins add spins, but start no new feature.
  freespinFeatureTriggered = spinType != SpinType::FREESPIN;
  const std::vector<int>& awards = data().freeSpinAwards;
  // The awards start at the trigger count: with 3 needed, 3 symbols take the first entry and 4 the
  // second. Counts beyond the list take its last entry, so the list must not be empty.
  freespinsGained = awards[std::min<std::size_t>(beyond, awards.size() - 1)];
  freespinHitCreditValue =
      spinBetLevel * payoutData.Pay(SYMBOL_FREESPIN, numFreespinSymbols) * scatterPayoutMult();
  MarkScatters(SYMBOL_FREESPIN);
  // Adds to the flag rather than setting it, so a feature already noted is not lost. A retrigger
  // during free spins does not raise it.
  anyFeatureHit |= freespinFeatureTriggered;
}

void SlotMachine::TallyMinigameFeature() {
  minigameHitCreditValue = 0;
  minigameCreditValue = 0;
  minigameFeatureTriggered =
      minigameSymbolsToTrigger > 0 && numMinigameSymbols >= minigameSymbolsToTrigger;
  if (!minigameFeatureTriggered) return;
  minigameHitCreditValue =
      spinBetLevel * payoutData.Pay(SYMBOL_MINIGAME, numMinigameSymbols) * scatterPayoutMult();
  // If the machine has such a prize, the feature is settled at once with a win factor of 1 and
  // becomes part of this spin's payout.
  if (data().miniGamePrize) minigameCreditValue = calcMinigameWinnings(1);
  MarkScatters(SYMBOL_MINIGAME);
  anyFeatureHit = true;
}

Decimal SlotMachine::CalcPayout() const {
  Decimal sum = scatterCreditValue + freespinHitCreditValue + minigameHitCreditValue +
                minigameCreditValue + jackpotCreditValue;
  for (const Decimal& value : lineCreditValues) {
    if (!value.IsZero()) sum += value;
  }
  return sum * creditWinningsMult;
}

void SlotMachine::SetFinalPayout() {
  finalCreditPayout = CalcPayout();
  if (finalCreditPayout.Sign() > 0) {
    // Through a sequence of respins the last win is their sum.
    lastWin = spinType == SpinType::RESPIN ? lastWin + finalCreditPayout : finalCreditPayout;
  }
  if (spinType == SpinType::FREESPIN) totalFreespinPayout += finalCreditPayout;
  // The spin that leads to a respin counts as the start of the series. If it pays 50 and its two
  // respins pay 0 and 70, the total is 120. New respins must therefore be queued before this runs.
  if (spinType == SpinType::RESPIN || NextToken() == SpinType::RESPIN) {
    totalRespinPayout += finalCreditPayout;
  }
}

// Needs the totals of SetFinalPayout(). While a respin is still to come the answer stays false,
// and the last respin is judged by the sum of the series. A jackpot is not also a big win.
void SlotMachine::SetBigWin() {
  bigWin = false;
  if (jackpotHit || NextToken() == SpinType::RESPIN) return;
  const Decimal threshold = bigWinSmallFactor * PlayPriceForBetLevel(spinBetLevel);
  if (spinType == SpinType::RESPIN) {
    bigWin = totalRespinPayout >= threshold;
  } else if (spinType != SpinType::TOURNAMENT && spinType != SpinType::NONE) {
    bigWin = finalCreditPayout >= threshold;
  }
}

// Turns a win factor into credits by way of an average: during a spin it comes from hit rate, RTP
// and bet, otherwise the host supplies it. The result is then brought to a short, round number.
Decimal SlotMachine::calcMinigameWinnings(const Decimal& win, bool trunc) const {
  const Decimal average = host().IsSpinningOrRedeeming()
                              ? minigameHitrate * minigameRTP * spinBetLevel * scatterPayoutMult()
                              : host().independentMinigameValue();
  Decimal value = win * average;
  // Small values are cut to one decimal and never go up: 7.38 becomes 7.3.
  if (value < 10) return (value * 10).Floor() / 10;
  // Two digits that count, the second up by chance so that the average holds.
  Decimal scale = 1;
  while (value >= 100) {
    value /= 10;
    scale *= 10;
  }
  const Decimal whole = value.Floor();
  // A value of 4730 arrives here as 47.3 with scale 100. It becomes 4800 with a chance of 0.3 and
  // 4700 otherwise, which averages 4730. With trunc it is always 4700.
  const bool up = !trunc && Random::Rules().NextDouble() < (value - whole).ToDouble();
  return (up ? whole + 1 : whole) * scale;
}

// Draws and scores a spin on a grid of its own, so that the player's grid, marks and win values
// stay as they are. That is why it uses ReadLine() and not PayLine(), which would mark cells.
Decimal SlotMachine::RunOpponentTournamentSpin() {
  SymbolGrid grid;
  int scatters = 0;
  auto* own = dynamic_cast<ScoresOpponents*>(this);
  Symbol secret;  // what all secret symbols turn into
  for (int reel = 0; reel < numberOfReels; ++reel) {
    const Strip& strip = reelsData[reel];
    const int length = static_cast<int>(strip.size());
    const int stop = RandomSet::singleInRange(0, length - 1);
    for (int row = 0; row < numberOfRows; ++row) {
      Symbol& cell = grid[reel][row] = strip[(stop + row) % length];
      scatters += cell == SYMBOL_SCATTER;
      // The replacement is drawn at the first secret symbol and reused for the rest, so they all
      // match. A machine that scores opponents itself gets these symbols unchanged.
      if (cell == "ms" && !own) cell = secret = secret ? secret : RandomLineSymbol();
      // No feature is played for an opponent, so its trigger symbols become ordinary line symbols.
      if (cell == SYMBOL_FREESPIN || cell == SYMBOL_MINIGAME) cell = RandomLineSymbol();
    }
  }
  Decimal pays = payoutData.Pay(SYMBOL_SCATTER, scatters) * scatterPayoutMult();
  // Pays are added up in units of the bet level, which is multiplied in once at the end.
  if (own) return (pays + own->OpponentLinePays(grid)) * spinBetLevel;
  const std::span<const Line> lines = PlayedLines();
  for (const Line& line : lines.first(std::min<std::size_t>(spinLineLevel, lines.size()))) {
    pays += ReadLine(grid, line, payoutData, lineRules).pay;
  }
  return pays * spinBetLevel;
}
