#include "game/engine/controller/SpinLuck.h"

#include <array>
#include <bit>
#include <cstdio>

#include "core/Random.h"
#include "core/Text.h"
#include "runtime/Preferences.h"

using Numbers = std::array<unsigned long long, 2>;  // where the stream of a Random stands

static std::string KeyOf(const std::string& spin, SpinLuck::Of step) {
  return Str(spin, step == SpinLuck::Of::Reels ? "_reelsLuck" : "_resultsLuck");
}

int SpinLuck::Keep(const std::string& spin, Of step) {
  const std::string key = KeyOf(spin, step);
  Numbers kept{};
  int draws = 0;
  std::sscanf(Preferences::GetText(key).c_str(), "%llu %llu %5d", &kept[0], &kept[1], &draws);
  if (kept[0] != 0 && kept[1] != 0) {
    Random::Rules() = std::bit_cast<Random>(kept);
    Preferences::Remove(key);
    return draws;
  }
  const auto numbers = std::bit_cast<Numbers>(Random::Rules());
  Preferences::Set(key, Str(numbers[0], " ", numbers[1]));
  return 0;
}

void SpinLuck::KeepDraws(const std::string& spin, int count) {
  const std::string key = KeyOf(spin, Of::Reels);
  if (Preferences::Has(key)) Preferences::Set(key, Str(Preferences::GetText(key), " ", count));
}

void SpinLuck::Forget(const std::string& spin) {
  for (Of step : {Of::Reels, Of::Results}) Preferences::Remove(KeyOf(spin, step));
}
