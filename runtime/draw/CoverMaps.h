#pragma once
// Where pictures are opaque and where they are clear, in blocks of some pixels. What lies below an
// opaque block needn't be painted, and neither need a clear block itself.
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "runtime/draw/DrawList.h"

class CoverMap {
 public:
  enum class Cover : std::uint8_t { None, Some, All };

  CoverMap() = default;
  explicit CoverMap(const Image& image);
  // Some, too, where a part that is clear or opaque shares a block with what isn't.
  Cover In(const PixelRect& part) const;

 private:
  int columns_ = 0;
  std::vector<Cover> blocks_;
};

class CoverMaps {
 public:
  const CoverMap& Of(const Image& image);
  void EndFrame();

 private:
  struct Known {
    CoverMap map;
    int version = -1, lastFrame = 0;
  };
  std::unordered_map<std::uint32_t, Known> known_;
  int frame_ = 0;
};
