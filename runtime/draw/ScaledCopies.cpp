#include "runtime/draw/ScaledCopies.h"

#include <algorithm>
#include <utility>

#include "runtime/draw/PixelRows.h"

namespace {

constexpr int kCopyAfter = 3, kForgetCopyAfter = 30;
constexpr int kMostMade = 500'000;             // pixels in a frame, about 2 ms
constexpr std::size_t kMostSpare = 2'000'000;  // pixels
constexpr int kSpareFor = 1024;                // frames at most

}  // namespace

std::size_t ScaledCopies::Hash::operator()(const Key& key) const {
  std::size_t hash = key.image;
  const PixelRect& part = key.part;
  for (int value :
       {key.version, part.left, part.top, part.right, part.bottom, key.width, key.height}) {
    hash = hash * 1000003 + static_cast<std::size_t>(value);
  }
  return hash;
}

const Image* ScaledCopies::Find(const Image& image, const PixelRect& part, int width, int height,
                                Vec2 size) {
  Copy& copy = copies_[{image.number, image.version, part, width, height}];
  constexpr float kHair = 1e-3f;  // pixels
  if ((size - std::exchange(copy.size, size)).Length() > kHair) copy.frames = 0;
  if (std::exchange(copy.lastFrame, frame_) != frame_) ++copy.frames;
  if (copy.frames < kCopyAfter) return nullptr;
  if (!copy.image && made_ < kMostMade) {
    made_ += width * height;
    Pixels scaled = MakeRoom(width, height);
    const float stepU = static_cast<float>(part.Width()) / width;
    const float stepV = static_cast<float>(part.Height()) / height;
    for (int y = 0; y < height; y++) {
      PixelRows::Sample(image.pixels, scaled.Row(y), 0, width, width,
                        {part.left + stepU / 2, part.top + (y + 0.5f) * stepV, stepU, 0});
    }
    copy.image = std::make_unique<Image>(std::move(scaled));
  }
  return copy.image.get();
}

Pixels ScaledCopies::MakeRoom(int width, int height) {
  const std::size_t count = static_cast<std::size_t>(width) * static_cast<std::size_t>(height);
  const auto fits = std::ranges::find_if(spare_, [&](const Pixels& old) {
    return old.data.capacity() >= count && old.data.capacity() < 2 * count;
  });
  Pixels room;
  if (fits != spare_.end()) {
    room = std::move(*fits);
    spare_.erase(fits);
    spared_ -= room.data.capacity();
  } else {
    room.data.reserve(count + count / 8);  // the next is often a little larger
  }
  room.width = width, room.height = height;
  room.data.resize(count);
  return room;
}

void ScaledCopies::EndFrame() {
  if (frame_ % kSpareFor == 0) spare_.clear(), spared_ = 0;
  std::erase_if(copies_, [&](const auto& entry) {
    const Copy& copy = entry.second;
    if (copy.lastFrame >= frame_ - kForgetCopyAfter) return false;
    if (copy.image && spared_ + copy.image->pixels.data.capacity() <= kMostSpare) {
      spared_ += copy.image->pixels.data.capacity();
      spare_.push_back(std::move(copy.image->pixels));
    }
    return true;
  });
}
