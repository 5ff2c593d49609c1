#include "game/engine/controller/SymbolCollect.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/RandomSet.h"

void SymbolCollect::Generate() {
  struct Range {
    int low, high, unit;
  };
  static constexpr Range kTargets[] = {
      {2, 7, 50}, {2, 7, 50}, {5, 10, 50}, {5, 10, 100}, {8, 12, 100}};
  const std::vector<Symbol>& symbols = engine_.machine()->allSymbols;
  card_.clear();
  tallies_ = {};
  RandomSet choice;
  choice.addIntRange(0, static_cast<int>(symbols.size()) - 3);
  int size = RandomSet::singleInRange(3, 5), largest = 0;
  for (int i = 0; i < size; ++i) {
    const Range& range = kTargets[i];
    int target = RandomSet::singleInRange(range.low, range.high) * range.unit;
    largest = std::max(largest, target);
    card_.push_back({symbols[choice.roll()], target});
  }
  prize_ = largest * 10;
}

int SymbolCollect::CollectMult() const {
  static constexpr int kMults[] = {0, 0, 1, 1, 1, 1, 2, 2, 2, 2, 2, 3, 3, 3, 3, 4,
                                   4, 4, 4, 4, 4, 4, 5, 5, 5, 5, 5, 5, 5, 5, 5};
  return kMults[std::clamp<std::size_t>(engine_.betLevelIndex, 0, std::size(kMults) - 1)];
}

void SymbolCollect::IncrementPrize(const Decimal& bet) {
  prize_ += bet * RandomSet::singleInRange(5000, 35000) / 10000000;
  ++tallies_[std::max(CollectMult(), 1)];
}

void SymbolCollect::IncrementSymbols() {
  const MachineFront& machine = *engine_.machine();
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.numberOfRows; ++row) {
      auto entry = std::find_if(card_.begin(), card_.end(), [&](const Entry& e) {
        return e.symbol == machine.slotResults[reel][row];
      });
      if (entry != card_.end()) {
        entry->count = std::min(entry->count + CollectMult(), entry->target);
      }
    }
  }
}

bool SymbolCollect::IsComplete() const {
  return std::all_of(card_.begin(), card_.end(),
                     [](const Entry& e) { return e.count >= e.target; });
}

int SymbolCollect::PrizeMult() const {
  auto most = std::max_element(tallies_.rbegin(), tallies_.rend());  // of equal ones the highest
  return static_cast<int>(tallies_.rend() - most) - 1;
}

void SymbolCollect::Print() const {
  std::string entries, tallies;
  for (const Entry& e : card_) entries += Str(" '", e.symbol, "' ", e.count, "/", e.target, " ");
  for (int tally : tallies_) tallies += Str(tallies.empty() ? "" : ",", tally);
  Log::Warning(Str("  [ ", entries, " ]x", CollectMult(), "    prize: ", prize_.Truncate(),
                   "     tallies: [", tallies, "]"));
}
