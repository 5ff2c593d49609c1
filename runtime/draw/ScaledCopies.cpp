/*
 * Keeps pictures resampled to the whole-pixel size at which they are drawn, under a key of
 * picture, version, part and size. Find counts the frames in which a request comes back and makes
 * the copy once there are enough of them and both pixel budgets allow it. EndFrame drops what has
 * gone unused and counts anew what is held. BeginFrame has to come before a frame's calls of Find,
 * as the counting goes by frame number.
 */
#include "runtime/draw/ScaledCopies.h"

#include <utility>

#include "runtime/draw/PixelRows.h"

namespace {

constexpr int kCopyAfter = 3, kForgetCopyAfter = 30;
constexpr int kMostMade = 500'000;    // pixels in a frame, about 2 ms
constexpr int kMostHeld = 4'000'000;  // pixels; on a large screen memory is dearer than time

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
  // Several requests in one frame count once. With kCopyAfter at 3, the first two frames get
  // nothing and the third may make the copy.
  if (std::exchange(copy.lastFrame, frame_) != frame_) ++copy.frames;
  if (copy.frames < kCopyAfter) return nullptr;
  // `made_` is tested before this copy is added, so one copy may pass the frame's limit. A refused
  // request answers null and is tried again in a later frame.
  if (!copy.image && made_ < kMostMade && held_ + made_ + width * height <= kMostHeld) {
    made_ += width * height;
    Pixels scaled(width, height);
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

void ScaledCopies::EndFrame() {
  held_ = 0;
  std::erase_if(copies_, [&](const auto& entry) {
    const Copy& copy = entry.second;
    // A copy last used in frame 10 goes at the end of frame 41, as 10 < 41 - 30. One found in this
    // frame stays, so its pointer holds until the painting is done.
    if (copy.lastFrame < frame_ - kForgetCopyAfter) return true;
    if (copy.image) held_ += static_cast<int>(copy.image->pixels.data.size());
    return false;
  });
}
