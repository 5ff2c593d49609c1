#include "core/Random.h"

#include <atomic>
#include <chrono>

// Spreads the seed over the whole state (splitmix64), so that neighbouring seeds share nothing.
void Random::Seed(std::uint64_t seed) {
  for (std::uint64_t& word : state_) {
    seed += 0x9E3779B97F4A7C15u;
    std::uint64_t mixed = (seed ^ (seed >> 30)) * 0xBF58476D1CE4E5B9u;
    mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
    word = mixed ^ (mixed >> 31);
  }
}

std::uint64_t Random::SeedFromClock() {
  // Two sources made within one tick of the clock still differ.
  static std::atomic<std::uint64_t> count = 0;
  auto now = std::chrono::system_clock::now().time_since_epoch().count();
  return static_cast<std::uint64_t>(now) + (++count << 48);
}

Random& Random::Rules() {
  static thread_local Random random(SeedFromClock());
  return random;
}

Random& Random::Looks() {
  static thread_local Random random(SeedFromClock());
  return random;
}
