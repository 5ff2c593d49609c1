#include "runtime/draw/CoverMaps.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kBlock = 16;           // pixels
constexpr int kForgetMapAfter = 60;  // frames

}  // namespace

CoverMap::CoverMap(const Image& image) : columns_((image.pixels.width + kBlock - 1) / kBlock) {
  const Pixels& pixels = image.pixels;
  if (image.opaque) {
    const int rows = (pixels.height + kBlock - 1) / kBlock;
    blocks_.assign(static_cast<std::size_t>(columns_ * rows), Cover::All);
    return;
  }
  struct Bits {
    std::uint32_t inAll = 0xffffffff, inAny = 0;
  };
  std::vector<Bits> row;
  for (int top = 0; top < pixels.height; top += kBlock) {
    row.assign(static_cast<std::size_t>(columns_), {});
    for (int y = top; y < std::min(top + kBlock, pixels.height); y++) {
      const std::uint32_t* pixel = pixels.Row(y);
      int left = pixels.width;
      for (Bits& block : row) {
        Bits bits = block;
        for (int i = std::min(kBlock, left); i > 0; i--, pixel++) {
          bits.inAll &= *pixel, bits.inAny |= *pixel;
        }
        block = bits, left -= kBlock;
      }
    }
    // What has colour without alpha adds light.
    for (const Bits& block : row) {
      blocks_.push_back(block.inAny == 0            ? Cover::None
                        : block.inAll >> 24 == 0xff ? Cover::All
                                                    : Cover::Some);
    }
  }
}

CoverMap::Cover CoverMap::In(const PixelRect& part) const {
  const int firstColumn = part.left / kBlock, lastColumn = (part.right - 1) / kBlock;
  const int firstRow = part.top / kBlock, lastRow = (part.bottom - 1) / kBlock;
  const Cover* line = &blocks_[static_cast<std::size_t>(firstRow * columns_)];
  const Cover cover = line[firstColumn];
  if (cover == Cover::Some) return cover;
  for (int row = firstRow; row <= lastRow; row++, line += columns_) {
    for (int column = firstColumn; column <= lastColumn; column++) {
      if (line[column] != cover) return Cover::Some;
    }
  }
  return cover;
}

const CoverMap& CoverMaps::Of(const Image& image) {
  Known& known = known_[image.number];
  known.lastFrame = frame_;
  if (std::exchange(known.version, image.version) != image.version) {
    known.map = CoverMap(image);
  }
  return known.map;
}

void CoverMaps::EndFrame() {
  frame_++;
  std::erase_if(
      known_, [&](const auto& entry) { return entry.second.lastFrame < frame_ - kForgetMapAfter; });
}
