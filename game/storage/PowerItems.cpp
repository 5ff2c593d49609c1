/*
 * Rounds over the four ids repeat until count are taken, and the last round is cut short, which
 * favours the earlier ids.
 */
#include "game/storage/PowerItems.h"

#include "core/Random.h"

std::vector<std::string> PowerItems::GetSample(int count) {
  std::vector<std::string> sample;
  while (static_cast<int>(sample.size()) < count) {
    for (const char* id : {"pu2x", "pu3x", "pu4x", "pu5x"}) {
      bool drawn = Random::Rules().Next(0, 10) >= 6;
      if (drawn && static_cast<int>(sample.size()) < count) sample.emplace_back(id);
    }
  }
  return sample;
}
