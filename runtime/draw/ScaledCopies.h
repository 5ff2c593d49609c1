#pragma once
// Copies of pictures at the size in which they keep being shown, so that a stretched panel or a big
// soft light costs the processor no more than a plain one.
#include <cstdint>
#include <memory>
#include <unordered_map>

#include "runtime/draw/Image.h"
#include "runtime/math/Geometry.h"

class ScaledCopies {
 public:
  void BeginFrame() { frame_++, made_ = 0; }
  // None until that part was shown at the same size in a few frames. `size` is what was rounded to
  // `width` and `height`: what swells has no copies, as on whole pixels it would tremble.
  const Image* Find(const Image& image, const PixelRect& part, int width, int height, Vec2 size);
  void EndFrame();

 private:
  struct Key {
    std::uint32_t image;
    int version;
    PixelRect part;
    int width, height;
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    std::size_t operator()(const Key& key) const;
  };
  struct Copy {
    std::unique_ptr<Image> image;
    Vec2 size;
    int lastFrame = 0, frames = 0;
  };

  std::unordered_map<Key, Copy, Hash> copies_;
  int frame_ = 0;
  int made_ = 0, held_ = 0;  // pixels, in this frame and before
};
