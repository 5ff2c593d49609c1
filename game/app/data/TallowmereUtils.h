#pragma once
// Small calculations that several features share.
#include <algorithm>
#include <cstdint>
#include <limits>
#include <vector>

namespace TallowmereUtils {
// The table's value at the index; past its end it goes on with the last two entries' difference.
inline int ExtendIntegerTable(const std::vector<int>& table, int index) {
  if (table.size() < 2 || index < 0) return 0;
  int last = static_cast<int>(table.size()) - 1;
  if (index <= last) return table[static_cast<std::size_t>(index)];
  std::int64_t step = std::int64_t{table.back()} - table[table.size() - 2];
  std::int64_t value = table.back() + step * (std::int64_t{index} - last);
  return static_cast<int>(std::min<std::int64_t>(value, std::numeric_limits<int>::max()));
}
}  // namespace TallowmereUtils
