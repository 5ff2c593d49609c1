#pragma once
// A pseudo-random source that can be seeded. Two streams serve the game: Rules() decides outcomes,
// Looks() only what they look like, so that a change of an effect never changes a seeded spin.
// Each thread has its own pair.
#include <cstdint>

class Random {
 public:
  explicit Random(std::uint64_t seed);
  static std::uint64_t SeedFromClock();

  void Seed(std::uint64_t seed);
  std::uint32_t Bits();             // 32 random bits
  int Next();                       // 0 to 2^31 - 2
  int Next(int limit);              // 0 to limit - 1; 0 for a limit of 0 or less
  int Next(int low, int high);      // low to high - 1
  double NextDouble();              // 0 to just under 1
  float Range(float low, float high);

  static Random& Rules();
  static Random& Looks();

 private:
  std::uint64_t state_[2];
};
