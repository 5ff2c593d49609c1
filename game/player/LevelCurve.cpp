/*
 * Turns a list of bands into a rule for one step from level to level. It holds no running value:
 * the caller passes in the last one and keeps what Step returns.
 */
#include "game/player/LevelCurve.h"

#include <algorithm>
#include <limits>

#include "core/Json.h"

LevelCurve::LevelCurve(const Json& bands) {
  for (const Json& item : bands.Items()) {
    Band band;
    // A band without "to" has no end.
    band.to = item["to"].AsInt(std::numeric_limits<int>::max());
    band.every = item["every"].AsInt(1);
    for (const Json& level : item["at"].Items()) band.at.push_back(level.AsInt());
    const char* key = item.Has("set") ? "set" : item.Has("add") ? "add" : "times";
    band.change = key[0] == 's' ? Change::Set : key[0] == 'a' ? Change::Add : Change::Times;
    band.amount = item[key].AsDecimal();
    bands_.push_back(std::move(band));
  }
}

Decimal LevelCurve::Step(Decimal value, int newLevel) const {
  auto band =
      std::find_if(bands_.begin(), bands_.end(), [&](const Band& b) { return newLevel <= b.to; });
  // Only the first band that reaches the level counts. With `every` 4 it acts at levels 5, 9 and
  // 13, as (9 - 1) % 4 = 0. Past the last band the value stays.
  if (band == bands_.end() || (newLevel - 1) % band->every != 0) return value;
  // The binary search needs `at` in ascending order.
  if (!band->at.empty() && !std::binary_search(band->at.begin(), band->at.end(), newLevel)) {
    return value;
  }
  switch (band->change) {
    case Change::Set:
      return band->amount;
    case Change::Add:
      return value + band->amount;
    case Change::Times:
      return value * band->amount;
  }
  return value;
}
