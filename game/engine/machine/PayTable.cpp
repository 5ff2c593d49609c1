#include "game/engine/machine/PayTable.h"

#include <algorithm>
#include <utility>

namespace {

// The number of wilds that a key asks for, -1 where its end is something else.
int WildsOf(std::string_view end) {
  int wilds = 0;
  for (; end.starts_with("wi"); end.remove_prefix(2)) ++wilds;
  return end.empty() ? wilds : -1;
}

}  // namespace

void PayTable::Set(std::string_view key, std::vector<int> pays) {
  if (Entry* entry = const_cast<Entry*>(Find(key))) {
    entry->pays = std::move(pays);
  } else {
    entries_.push_back({std::string(key), std::move(pays)});
  }
  Index();
}

void PayTable::Clear() {
  entries_.clear();
  Index();
}

const PayTable::Entry* PayTable::Find(std::string_view key) const {
  auto found = std::ranges::find(entries_, key, &Entry::key);
  return found == entries_.end() ? nullptr : &*found;
}

void PayTable::Index() {
  rows_.assign(1, {});
  keys_.Fill({});
  // Plain keys first: they stand for every number of wilds that has no key of its own.
  for (const bool plain : {true, false}) {
    for (const Entry& entry : entries_) {
      const Symbol symbol = Symbol::Parse(std::string_view(entry.key).substr(0, 2));
      if (!symbol) continue;
      const int wilds = WildsOf(std::string_view(entry.key).substr(2));
      if (wilds < 0 || wilds > kMaxReels || plain != (wilds == 0)) continue;
      const auto row = static_cast<std::uint8_t>(rows_.size());
      rows_.emplace_back();
      std::copy_n(entry.pays.begin(), std::min(entry.pays.size(), rows_.back().size()),
                  rows_.back().begin());
      if (plain) {
        std::ranges::fill(keys_[symbol].row, row);
      } else {
        keys_[symbol].row[wilds] = row;
      }
    }
  }
}
