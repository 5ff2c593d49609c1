// Edits of the drawn grid: near misses, forced features, forced losses.
#include <algorithm>
#include <cmath>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/CoveredCells.h"
#include "game/engine/machine/HiddenRows.h"
#include "game/engine/machine/SlotMachine.h"

namespace {

constexpr std::string_view kLastTriggerTime = "LastTriggerTime_NearMissFreeSpins";
constexpr std::string_view kLifeTimeTriggers = "LifeTimeNearMissTriggers";

int RandomBelow(int limit) { return RandomSet::singleInRange(0, limit - 1); }

// The first two reels share no symbol, so no line of equal ones gets past them.
void ShowUnlikeReels(SlotMachine& machine) {
  const std::vector<Symbol>& shown = machine.lineSymbols;
  RandomSet symbols;
  symbols.addIntRange(0, static_cast<int>(shown.size()) - 1);
  for (int row = 0; row < machine.numberOfRows; ++row) {
    for (int reel = 0; reel < std::min(machine.numberOfReels, 2); ++reel) {
      if (row < machine.VisibleRows(reel)) machine.SetSymbol(reel, row, shown[symbols.roll()]);
    }
  }
  symbols.reset();
  symbols.replacement = true;
  for (int reel = 2; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.VisibleRows(reel); ++row) {
      machine.SetSymbol(reel, row, shown[symbols.roll()]);
    }
  }
}

}  // namespace

void SlotMachine::SetSymbol(int reel, int row, Symbol symbol) {
  if (!IsSymbolAvailable(symbol)) return;
  if (int* counter = CounterOf(slotResults[reel][row])) --*counter;
  slotResults[reel][row] = symbol;
  if (int* counter = CounterOf(symbol)) ++*counter;
}

void SlotMachine::WipeBonusSymbols() {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < VisibleRows(reel); ++row) {
      const Symbol symbol = slotResults[reel][row];
      if (symbol == SYMBOL_FREESPIN || symbol == SYMBOL_MINIGAME) {
        SetSymbol(reel, row, RandomLineSymbol());
      }
    }
  }
}

// Where families, mixed wins or single symbols pay even so, the strips are asked for a loss.
void SlotMachine::SetLoss() {
  if (jackpotCreditValue.Sign() > 0) return;  // it has been claimed
  auto pays = [this] {
    CountSymbols();
    anyFeatureHit = false;
    Tally();
    return CalcPayout().Sign() > 0;
  };
  constexpr int kMostDraws = 1000;
  ShowUnlikeReels(*this);
  for (int draw = 0; draw < kMostDraws && pays(); ++draw) {
    PrepMachine();
    SetSlotResults(nullptr);
    WipeBonusSymbols();
  }
}

int SlotMachine::LineSymbolIndex(Symbol symbol) const {
  const auto found = std::ranges::find(lineSymbols, symbol);
  return found == lineSymbols.end() ? -1 : static_cast<int>(found - lineSymbols.begin());
}

void SlotMachine::SetMaxLineLength(int length) {
  if (length < 1 || length >= numberOfReels) return;
  RandomSet symbols;
  symbols.addIntRange(0, static_cast<int>(lineSymbols.size()) - 1);
  for (int row = 0; row < VisibleRows(length - 1); ++row) {
    if (IsWild(slotResults[length - 1][row])) {
      SetSymbol(length - 1, row, lineSymbols[symbols.roll()]);
    } else {
      symbols.use(LineSymbolIndex(slotResults[length - 1][row]));
    }
  }
  for (int row = 0; row < VisibleRows(length); ++row) {
    SetSymbol(length, row, lineSymbols[symbols.roll()]);
  }
}

const Line& SlotMachine::RandomPlayedLine() const {
  const std::span<const Line> lines = PlayedLines();
  return lines[RandomBelow(std::min(spinLineLevel, static_cast<int>(lines.size())))];
}

void SlotMachine::AddLineWin(int length, int minSymbolIndex, int maxSymbolIndex, float wildRate) {
  const Symbol symbol = lineSymbols[RandomSet::singleInRange(minSymbolIndex, maxSymbolIndex)];
  const Line& line = RandomPlayedLine();
  for (int reel = 0; reel < length; ++reel) {
    const bool wild = reel < length - 1 && Random::Looks().Range(0, 1) < wildRate;
    SetSymbol(reel, line[reel], wild ? SYMBOL_WILD : symbol);
  }
}

// Random cells may repeat, and a machine may refuse the symbol: it stops when most likely no cell
// is left.
void SlotMachine::PlantAnywhere(Symbol symbol, const int& count, int wanted) {
  if (!IsSymbolAvailable(symbol)) return;
  for (int tries = 0; count < wanted && tries < 1000; ++tries) {
    const int reel = RandomBelow(numberOfReels);
    SetSymbol(reel, RandomBelow(VisibleRows(reel)), symbol);
  }
}

void SlotMachine::PlantSymbols(Symbol symbol, int wanted, const std::vector<int>& reels) {
  if (!IsSymbolAvailable(symbol)) return;
  for (int reel : reels) {
    if (GetResultsSymbolCount(symbol) >= wanted) return;
    if (!HasSymbolInReel(symbol, reel)) SetSymbol(reel, RandomBelow(VisibleRows(reel)), symbol);
  }
}

void SlotMachine::AddMinigameScatter() {
  const std::vector<int>& reels = data().miniGame.reels;
  if (reels.empty()) {
    PlantAnywhere(SYMBOL_MINIGAME, numMinigameSymbols, minigameSymbolsToTrigger);
  } else {
    PlantSymbols(SYMBOL_MINIGAME, minigameSymbolsToTrigger, reels);
  }
}

void SlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::FREESPIN) return;
  const std::vector<int>& reels = data().freeSpins.reels;
  if (reels.empty()) {
    PlantAnywhere(SYMBOL_FREESPIN, numFreespinSymbols, freespinSymbolsToTrigger);
  } else {
    PlantSymbols(SYMBOL_FREESPIN, freespinSymbolsToTrigger, reels);
  }
}

void SlotMachine::AddScatter() { PlantAnywhere(SYMBOL_SCATTER, numScatterSymbols, 3); }

void SlotMachine::SetWildCount(int count) { PlantAnywhere(SYMBOL_WILD, numWildSymbols, count); }

bool SlotMachine::AddGameFeatureSymbol(Symbol symbol) {
  std::array<std::pair<int, int>, kMaxReels * kMaxRows> free;
  int count = 0;
  CellSet taken = slotWinningSymbols;
  taken |= symbolsLocked;
  if (auto* covers = dynamic_cast<const CoversCells*>(this)) taken |= covers->CoveredCells();
  const int hidden = HiddenRows(*this);
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (reelsLocked[reel]) continue;
    for (int row = hidden; row < VisibleRows(reel) - hidden; ++row) {
      if (!taken.Has(reel, row)) free[count++] = {reel, row};
    }
  }
  if (count == 0) return false;
  const auto [reel, row] = free[RandomBelow(count)];
  SetSymbol(reel, row, symbol);
  slotWinningSymbols.Add(reel, row);
  scatterWinningSymbols.Add(reel, row);
  return true;
}

// Walks the reels in random steps. A step that shares a factor with the number of reels comes round
// too early: after as many reels without a place it goes no further.
void SlotMachine::PlantNearMiss(Symbol symbol, const int& count, int wanted) {
  if (!IsSymbolAvailable(symbol)) return;
  const int step = RandomSet::singleInRange(1, 4);
  int reel = RandomBelow(numberOfReels);
  for (int passed = 0; count < wanted && passed < numberOfReels; ++passed) {
    if (!HasSymbolInReel(symbol, reel)) {
      SetSymbol(reel, RandomBelow(VisibleRows(reel)), symbol);
      passed = 0;
    }
    reel = (reel + step) % numberOfReels;
  }
}

void SlotMachine::SetFreespinNearMiss() {
  if (spinType == SpinType::FREESPIN) return;
  const std::vector<int>& reels = data().freeSpins.reels;
  if (reels.empty()) {
    PlantNearMiss(SYMBOL_FREESPIN, numFreespinSymbols, freespinSymbolsToTrigger - 1);
  } else {
    PlantSymbols(SYMBOL_FREESPIN, freespinSymbolsToTrigger - 1, reels);
  }
}

void SlotMachine::SetMinigameNearMiss() {
  PlantNearMiss(SYMBOL_MINIGAME, numMinigameSymbols, minigameSymbolsToTrigger - 1);
}

void SlotMachine::SetScatterNearMiss() { PlantNearMiss(SYMBOL_SCATTER, numScatterSymbols, 2); }

void SlotMachine::SetLineNearMiss() {
  RandomSet symbols;
  for (int i = 0; i < static_cast<int>(lineSymbols.size()); ++i) symbols.add(i, i);
  // What the first two reels show is set aside before their wilds are replaced, or a replacement
  // could pay with it.
  for (const bool wilds : {false, true}) {
    for (int reel = 0; reel < std::min(numberOfReels, 2); ++reel) {
      for (int row = 0; row < VisibleRows(reel); ++row) {
        const Symbol shown = slotResults[reel][row];
        if (IsWild(shown) != wilds) continue;
        if (wilds) {
          SetSymbol(reel, row, lineSymbols[symbols.roll()]);
        } else {
          symbols.use(LineSymbolIndex(shown));
        }
      }
    }
  }
  const Symbol symbol = lineSymbols[symbols.roll()];
  const int skip = RandomSet::singleInRange(0, 1);
  const Line& line = RandomPlayedLine();
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (reel != skip) SetSymbol(reel, line[reel], symbol);
  }
}

void SlotMachine::AddNearMisses() {
  if (!data().freeSpinNearMisses || spinType != SpinType::NORMAL) return;
  // It might be planted over what has won.
  if (freespinFeatureTriggered || minigameFeatureTriggered || anyFeatureHit) return;
  if (CalcPayout().Sign() > 0 || !IsNearMissFreeSpinEligible()) return;
  SetLastTriggerTime_NearMissFreeSpins(host().UtcNow().ToText());
  SetFreespinNearMiss();
}

bool SlotMachine::IsNearMissFreeSpinEligible() {
  if (steeredBefore_) return steering.isNearMiss = steeredBefore_->isNearMiss;
  const MachineHost::NearMissKnob knob = host().GetNearMissKnob();
  if (!knob.enabled || host().DaysSinceLastPurchase() < knob.daysSincePurchase) return false;
  if (bias_.isInFTUX || bias_.isInFTUXDropoff || !IsGoodTiming()) return false;
  host().OnNearMissFreeSpin();
  host().SetInt(kLifeTimeTriggers, LifeTimeNearMissTriggers() + 1);
  return steering.isNearMiss = true;
}

bool SlotMachine::IsGoodTiming() const {
  if (host().credits() >= PlayPriceForBetLevel(host().getBet(0))) return false;
  return HoursSinceNearMiss() >= 24;
}

double SlotMachine::HoursSinceNearMiss() const {
  const DateTime last = DateTime::Parse(lastTriggerTime_NearMissFreeSpins()).value_or(DateTime());
  return std::abs((host().UtcNow() - last).TotalHours());  // ahead: the clock was wrong then
}

std::string SlotMachine::lastTriggerTime_NearMissFreeSpins() const {
  std::string time = host().GetText(kLastTriggerTime, "");
  if (time.empty()) {
    time = (host().UtcNow() - TimeSpan::Days(100.0)).ToText();
    host().SetText(kLastTriggerTime, time);
  }
  return time;
}

void SlotMachine::SetLastTriggerTime_NearMissFreeSpins(std::string_view time) {
  host().SetText(kLastTriggerTime, time);
}

int SlotMachine::LifeTimeNearMissTriggers() const { return host().GetInt(kLifeTimeTriggers, 0); }

std::string SlotMachine::Debug_GetNearMissFreeSpinStatus() const {
  const MachineHost::NearMissKnob knob = host().GetNearMissKnob();
  if (!knob.enabled) return "DISABLED";
  const OutcomeBias bias = host().TakeBias();
  if (bias.isInFTUX || bias.isInFTUXDropoff) return "IN FTUX";
  const int days = host().DaysSinceLastPurchase() + 1;
  if (knob.daysSincePurchase >= days) {
    return Str("last purchase ", days, " / ", knob.daysSincePurchase, " days");
  }
  const double hours = 24 - HoursSinceNearMiss();
  return hours <= 0 ? "available" : Str("in ", Decimal(hours).Round(1), "hours");
}
