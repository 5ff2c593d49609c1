#pragma once
// The window cut into tiles, each with the sum of all that was last painted there: where that is
// the same in the next frame, the tile stays as it is.
#include <cstdint>
#include <limits>
#include <vector>

#include "runtime/draw/SoftPiece.h"

class Tiles {
 public:
  static constexpr int kSide = 16;  // pixels
  static constexpr int kGround = -1, kTop = std::numeric_limits<int>::max();

  // `anew`: none of them stays. Pieces are numbered from the lowest; below all lies the ground.
  void Find(const std::vector<SoftPiece>& pieces, std::uint32_t ground, const PixelRect& window,
            bool anew);
  int ShapesToPaint() const { return shapesToPaint_; }  // one for each tile that they touch

  // Calls `work` with each part of an area where that piece is to be painted.
  template <class Work>
  void Each(const PixelRect& area, int piece, Work&& work) const {
    const int end = (area.right + kSide - 1) / kSide;
    for (int row = area.top / kSide; row * kSide < area.bottom; row++) {
      const Tile* line = &tiles_[static_cast<std::size_t>(row * columns_)];
      for (int column = area.left / kSide; column < end; column++) {
        const int first = column;
        while (column < end && line[column].changed && line[column].lowest <= piece) column++;
        if (column > first) work(Area(row, first, column));
      }
    }
  }

 private:
  struct Tile {
    std::uint64_t shown = 0, sum = 0;
    int lowest = kGround;  // that isn't hidden
    int shapes = 0;
    bool changed = false;
  };
  PixelRect Area(int row, int first, int end) const {
    return PixelRect{first * kSide, row * kSide, end * kSide, (row + 1) * kSide}.Intersect(window_);
  }

  PixelRect window_;
  int columns_ = 0, shapesToPaint_ = 0;
  std::vector<Tile> tiles_;
};
