#include "game/engine/machine/RandomSet.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"

int RandomSet::singleInRange(int lowest, int highest) {
  return lowest + Random::Rules().Next(highest - lowest + 1);
}

RandomSet::RandomSet(std::initializer_list<std::pair<int, int>> itemsAndWeights, bool putBack)
    : replacement(putBack) {
  for (auto [item, weight] : itemsAndWeights) add(item, weight);
}

void RandomSet::clear() {
  items_.clear();
  used_.clear();
  totalItemWeight_ = totalUsedWeight_ = 0;
}

void RandomSet::add(int item, int weight) {
  items_.push_back({item, weight});
  totalItemWeight_ += weight;
  used_.reserve(items_.capacity());
}

void RandomSet::addIntRange(int lowest, int highest) {
  for (int item = lowest; item <= highest; ++item) add(item);
}

int RandomSet::Draw(Random& random, bool unweighted) {
  int left = random.Next(unweighted ? count() : totalItemWeight_);
  for (const Item& item : items_) {
    const int weight = unweighted ? 1 : item.weight;
    if (left < weight) {
      const int drawn = item.item;
      if (!replacement) use(drawn);
      return drawn;
    }
    left -= weight;
  }
  // Only items without weight are left.
  if (!replacement) use(0);
  return 0;
}

int RandomSet::roll(bool unweighted) { return Draw(Random::Rules(), unweighted); }
int RandomSet::rollEngineRandom(bool unweighted) { return Draw(Random::Looks(), unweighted); }

int RandomSet::Move(int item, std::vector<Item>& from, std::vector<Item>& to) {
  auto found = std::ranges::find(from, item, &Item::item);
  if (found == from.end()) return 0;
  const int weight = found->weight;
  to.push_back(*found);
  from.erase(found);
  return weight;
}

void RandomSet::use(int item) {
  const int weight = Move(item, items_, used_);
  totalItemWeight_ -= weight;
  totalUsedWeight_ += weight;
}

void RandomSet::replace(int item) {
  const int weight = Move(item, used_, items_);
  totalUsedWeight_ -= weight;
  totalItemWeight_ += weight;
}

// In order again: the same dice must draw the same, whatever was drawn before.
void RandomSet::reset() {
  if (used_.empty()) return;
  items_.insert(items_.end(), used_.begin(), used_.end());
  std::ranges::sort(items_, {}, &Item::item);
  totalItemWeight_ += totalUsedWeight_;
  used_.clear();
  totalUsedWeight_ = 0;
}

int RandomSet::getWeight(int item) const {
  auto found = std::ranges::find(items_, item, &Item::item);
  return found == items_.end() ? 0 : found->weight;
}

std::vector<int> RandomSet::stream(int count) {
  reset();
  std::vector<int> drawn;
  while (static_cast<int>(drawn.size()) < count && !items_.empty()) drawn.push_back(roll());
  return drawn;
}

void RandomSet::printBuckets() const {
  auto print = [](std::string_view name, const std::vector<Item>& items) {
    std::string line = Str(name, "( ");
    for (const Item& item : items) line += Str(item.item, ", ");
    Log::Info(line + ")");
  };
  print("avail", items_);
  print("used", used_);
}
