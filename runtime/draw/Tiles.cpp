/*
 * Finds the tiles that need painting. Each tile's sum is built from the ground and the pieces over
 * it, from the lowest up, and compared with the sum that it showed last.
 */
#include "runtime/draw/Tiles.h"

#include <bit>

void Tiles::Find(const std::vector<SoftPiece>& pieces, std::uint32_t ground,
                 const PixelRect& window, bool anew) {
  columns_ = (window.right + kSide - 1) / kSide;
  if (anew || !(window == window_)) {
    const int rows = (window.bottom + kSide - 1) / kSide;
    // Fresh tiles have 0 in `shown`, which no finished sum equals, so all of them count as
    // changed.
    tiles_.assign(static_cast<std::size_t>(columns_ * rows), {});
  }
  window_ = window;
  for (Tile& tile : tiles_) tile.sum = ground, tile.lowest = kGround, tile.shapes = 0;

  for (int number = 0; number < static_cast<int>(pieces.size()); number++) {
    const SoftPiece& piece = pieces[static_cast<std::size_t>(number)];
    for (int row = piece.seen.top / kSide; row * kSide < piece.seen.bottom; row++) {
      Tile* const line = &tiles_[static_cast<std::size_t>(row * columns_)];
      for (int column = piece.seen.left / kSide; column * kSide < piece.seen.right; column++) {
        Tile& tile = line[column];
        const CoverMap::Cover cover =
            piece.map ? piece.CoverOf(Area(row, column, column + 1)) : CoverMap::Cover::Some;
        if (cover == CoverMap::Cover::None) continue;
        // An opaque piece starts the sum afresh, so changes beneath it repaint nothing, and Each
        // leaves out the pieces below `lowest`.
        if (cover == CoverMap::Cover::All) tile.sum = 0, tile.lowest = number, tile.shapes = 0;
        // Turning and multiplying make the order count: the same two pieces swapped give another
        // sum, which a plain xor would not.
        tile.sum = (std::rotl(tile.sum, 5) ^ piece.sum) * 0x9e3779b97f4a7c15;
        tile.shapes += !piece.copied;
      }
    }
  }

  shapesToPaint_ = 0;
  for (Tile& tile : tiles_) {
    tile.sum |= 1;  // never that of a new tile
    tile.changed = tile.shown != tile.sum;
    tile.shown = tile.sum;
    if (tile.changed) shapesToPaint_ += tile.shapes;
  }
}
