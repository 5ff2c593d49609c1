#pragma once
// The window of a machine: reels from the left, rows from the top, both counted from 0.
// Room for the largest machine, so that a spin never allocates.
#include <array>
#include <bit>
#include <cstdint>
#include <vector>

#include "game/engine/machine/Symbol.h"

inline constexpr int kMaxReels = 9;
inline constexpr int kMaxRows = 7;

// One value for each cell: grid[reel][row].
template <class T>
using Grid = std::array<std::array<T, kMaxRows>, kMaxReels>;
using SymbolGrid = Grid<Symbol>;

// One value for each reel. A pay line is the row on each reel; a winning line has -1 after its run.
template <class T>
using PerReel = std::array<T, kMaxReels>;
using Line = PerReel<std::int8_t>;

using Strip = std::vector<Symbol>;  // the symbols of a reel, all round

// A set of cells.
class CellSet {
 public:
  bool Has(int reel, int row) const { return (bits_ & Bit(reel, row)) != 0; }
  void Add(int reel, int row) { bits_ |= Bit(reel, row); }
  void Remove(int reel, int row) { bits_ &= ~Bit(reel, row); }
  void Set(int reel, int row, bool in) { in ? Add(reel, row) : Remove(reel, row); }
  void Clear() { bits_ = 0; }
  bool Any() const { return bits_ != 0; }
  bool AnyOnReel(int reel) const { return (bits_ & Reel(reel)) != 0; }
  void AddReel(int reel, int rows) { bits_ |= ((1ull << rows) - 1) << (reel * kMaxRows); }
  int Count() const { return std::popcount(bits_); }
  CellSet& operator|=(CellSet other) { return bits_ |= other.bits_, *this; }
  CellSet& operator-=(CellSet other) { return bits_ &= ~other.bits_, *this; }
  friend bool operator==(CellSet, CellSet) = default;

 private:
  static_assert(kMaxReels * kMaxRows <= 64);
  static std::uint64_t Bit(int reel, int row) { return 1ull << (reel * kMaxRows + row); }
  static std::uint64_t Reel(int reel) { return ((1ull << kMaxRows) - 1) << (reel * kMaxRows); }

  std::uint64_t bits_ = 0;
};
