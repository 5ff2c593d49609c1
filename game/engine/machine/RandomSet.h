#pragma once
// A bag of numbered items with weights, to draw from with or without putting back, and the game's
// dice. All draws come from Random::Rules(). Rolling never allocates.
#include <initializer_list>
#include <span>
#include <string>
#include <utility>
#include <vector>

class RandomSet {
 public:
  // Both ends included.
  static int singleInRange(int lowest, int highest);
  static int singleInRange(std::span<const int> range) {
    return singleInRange(range.front(), range.back());
  }

  RandomSet() = default;
  explicit RandomSet(bool putBack) : replacement(putBack) {}
  RandomSet(std::initializer_list<std::pair<int, int>> itemsAndWeights, bool putBack = false);

  bool replacement = false;  // a drawn item stays available

  void clear();
  int count() const { return static_cast<int>(items_.size()); }
  int remainingCount() const { return count(); }
  void add(int item, int weight = 1);
  void addIntRange(int lowest, int highest);
  int roll(bool unweighted = false);  // 0 when nothing can be drawn
  // The same with the dice of looks, for choices that must not disturb a seeded spin.
  int rollEngineRandom(bool unweighted = false);
  void use(int item);             // sets an available item aside
  void replace(int item);         // and takes it back
  void reset();                   // takes all back
  int getWeight(int item) const;  // 0 unless available
  // Resets, then draws that many, or as many as there are.
  std::vector<int> stream(int count);
  void printBuckets() const;

 private:
  struct Item {
    int item;
    int weight;
  };
  int Draw(class Random& random, bool unweighted);
  static int Move(int item, std::vector<Item>& from, std::vector<Item>& to);  // its weight

  std::vector<Item> items_;
  std::vector<Item> used_;
  int totalItemWeight_ = 0;
  int totalUsedWeight_ = 0;
};
