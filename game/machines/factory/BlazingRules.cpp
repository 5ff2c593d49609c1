#include "game/machines/factory/BlazingRules.h"

#include <algorithm>

bool BlazingPayout::matches(Symbols line) const {
  for (std::size_t reel = 0; reel < std::min(pattern.size(), line.size()); ++reel) {
    if ((line[reel]->bit & pattern[reel]) == 0) return false;
  }
  return true;
}

Decimal BlazingPayout::payout(Symbols line) const {
  if (!useMultiplier) return value;
  int times = 1;
  for (const BlazingSymbol* symbol : line) times *= symbol->multiplier;
  return value * times;
}

void BlazingReel::inc(Symbol symbol) {
  const auto entry = std::ranges::find(entries_, symbol, &Entry::symbol);
  if (entry == entries_.end()) return add(symbol, 1);
  ++entry->count;
}

void BlazingReel::dec(Symbol symbol) {
  const auto entry = std::ranges::find(entries_, symbol, &Entry::symbol);
  if (entry != entries_.end() && entry->count > 0) --entry->count;
}

int BlazingReel::count(Symbol symbol) const {
  const auto entry = std::ranges::find(entries_, symbol, &Entry::symbol);
  return entry == entries_.end() ? 0 : entry->count;
}

int BlazingReel::totalCount() const {
  int total = 0;
  for (const Entry& entry : entries_) total += entry.count;
  return total;
}

Strip BlazingReel::generate() const {
  if (!finalReel_.empty()) return finalReel_;
  Strip strip;
  for (const Entry& entry : entries_) strip.insert(strip.end(), entry.count, entry.symbol);
  const int length = static_cast<int>(strip.size());
  for (int i = length - 1; i >= 0; --i) std::swap(strip[i], strip[RandomSet::singleInRange(0, i)]);

  // Once round the ring: the second of two equal ones changes places with the next that differs.
  for (int i = 0; i < length; ++i) {
    const auto second = strip.begin() + (i + 1) % length;
    if (*second != strip[i]) continue;
    const auto other = std::find_if(second, strip.end(), [&](Symbol s) { return s != *second; });
    if (other != strip.end()) std::iter_swap(second, other);
  }
  return strip;
}
