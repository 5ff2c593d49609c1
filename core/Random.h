#pragma once
// A pseudo-random source that can be seeded. Two streams serve the game: Rules() decides what spins
// and wheels bring, Looks() all else (effects, but goals and offers, too), so that a change of an
// effect never changes a seeded spin.
// Each thread has its own pair.
#include <bit>
#include <cstdint>

class Random {
 public:
  explicit Random(std::uint64_t seed) { Seed(seed); }
  static std::uint64_t SeedFromClock();

  void Seed(std::uint64_t seed);
  std::uint32_t Bits() { return static_cast<std::uint32_t>(Draw() >> 32); }  // 32 random bits
  int Next() { return Next(0x7FFFFFFF); }                                    // 0 to 2^31 - 2
  // 0 to limit - 1; 0 for a limit of 0 or less.
  int Next(int limit) { return limit > 0 ? static_cast<int>(Below(limit)) : 0; }
  // low to high - 1; low when there is nothing between.
  int Next(int low, int high) {
    if (low >= high) return low;
    return static_cast<int>(low + static_cast<std::int64_t>(Below(std::int64_t{high} - low)));
  }
  double NextDouble() { return static_cast<double>(Draw() >> 11) * 0x1p-53; }  // 0 to just under 1
  float Range(float low, float high) {
    return low + (high - low) * static_cast<float>(Draw() >> 40) * 0x1p-24f;
  }

  static Random& Rules();
  static Random& Looks();

 private:
  // xoroshiro128+: quick, and sound in its upper bits, which are the ones used.
  std::uint64_t Draw() {
    std::uint64_t a = state_[0], b = state_[1];
    std::uint64_t drawn = a + b;
    b ^= a;
    state_[0] = std::rotl(a, 24) ^ b ^ (b << 16);
    state_[1] = std::rotl(b, 37);
    return drawn;
  }
  // Favours no number by more than one draw in 2^32.
  std::uint64_t Below(std::uint64_t limit) {
    return static_cast<std::uint64_t>(static_cast<unsigned __int128>(Draw()) * limit >> 64);
  }

  std::uint64_t state_[2];
};
