#pragma once
// What the games of the factory are written in: symbols that are bits, pay rules that are masks of
// them, and reels that are counts. A wild is no more than a bit that many masks hold.
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "core/Enum.h"
#include "game/engine/machine/MachineData.h"

NAMED_ENUM(BlazingFeatureType, None = 0, Respin2x3x4x = 1, LibertyFreespins = 2, SimpleRespin = 3,
           ChanceNudge = 4, SecondChance = 5, Rewind = 6)

struct BlazingSymbol {
  Symbol symbol;
  int bit = 0;  // 0: no rule takes it
  int multiplier = 1;
  BlazingFeatureType trigger = BlazingFeatureType::None;  // fed by its landing
};

struct BlazingPayout {
  using Symbols = std::span<const BlazingSymbol* const>;  // of a line, from the left

  bool matches(Symbols line) const;
  Decimal payout(Symbols line) const;  // of a line that matches, in bets

  std::vector<int> pattern;  // for each reel, the bits that it takes
  Decimal value;
  std::string description;                                // for reports
  bool useMultiplier = false;                             // the line's symbols multiply the value
  BlazingFeatureType trigger = BlazingFeatureType::None;  // fed by its win

  // For reports.
  std::int64_t timesHit = 0;
  std::int64_t multTimesHit = 0;  // each hit as often as it is multiplied
  Decimal totalPay;
};

class BlazingReel {
 public:
  // All but `add` go by a symbol's first entry.
  void add(Symbol symbol, int count) { entries_.push_back({symbol, count}); }
  void inc(Symbol symbol);
  void dec(Symbol symbol);
  int count(Symbol symbol) const;
  int totalCount() const;

  // From now on this strip spins; the counts remain for the PARS sheet.
  void finalize(Strip strip) { finalReel_ = std::move(strip); }
  // That strip, or else the counts shuffled, with few equal neighbours.
  Strip generate() const;

 private:
  struct Entry {
    Symbol symbol;
    int count;
  };
  std::vector<Entry> entries_;
  Strip finalReel_;
};
