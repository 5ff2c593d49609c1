#pragma once
// What symbols pay, as multiples of the bet per line.
//
// A key is a symbol or a family, or either followed by "wi" once for each wild of the run ("05wi"):
// a line prefers the key with its number of wilds. The first pay of a row is for `firstCount`
// symbols.
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "game/engine/machine/Grid.h"

class PayTable {
 public:
  struct Entry {
    std::string key;
    std::vector<int> pays;
  };

  int firstCount = 2;

  void Set(std::string_view key, std::vector<int> pays);
  void Clear();
  const std::vector<Entry>& Entries() const { return entries_; }
  const Entry* Find(std::string_view key) const;
  bool Has(std::string_view key) const { return Find(key) != nullptr; }

  // Of `count` equal symbols. 0 where the table has nothing for them.
  int Pay(Symbol symbol, int count) const { return Pay(symbol, 0, count); }
  int Pay(Symbol symbol, int wilds, int count) const {
    return count >= firstCount ? At(symbol, wilds, count - firstCount) : 0;
  }
  // The entry itself.
  int At(Symbol symbol, int wilds, int index) const {
    return rows_[keys_[symbol].row[wilds]][index];
  }

 private:
  static constexpr int kCounts = kMaxReels * kMaxRows;  // scatters may fill the window
  using Row = std::array<int, kCounts>;
  struct Key {
    std::uint8_t row[kMaxReels + 1] = {};  // by the number of wilds
  };
  void Index();

  std::vector<Entry> entries_;
  std::vector<Row> rows_ = {{}};  // the first pays nothing
  SymbolTable<Key> keys_;
};
