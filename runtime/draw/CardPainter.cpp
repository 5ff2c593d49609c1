/*
 * Sends a frame's commands to SDL in as few calls as their order allows. Paint first compares a
 * checksum with the last frame's and stops if nothing changed. Otherwise it gathers neighbouring
 * commands in corners_ and indices_, and sends them off whenever picture, blend or clip changes.
 * Find supplies the texture for each such run, kept by the picture's number and filled again when
 * its version changes. The textures belong to the renderer, which must outlive this object.
 */
#include "runtime/draw/CardPainter.h"

#include <SDL.h>
#include <xxhash.h>

#include <algorithm>
#include <iterator>
#include <utility>

namespace {

constexpr int kForgetTextureAfter = 300;  // frames

// ONE takes the source as already multiplied by its alpha: 0.5 with alpha 0.5 on 0.4 gives 0.5 +
// 0.2 = 0.7. DST_COLOR gives 0.5 × 0.4 + 0.2 = 0.4.
SDL_BlendMode MakeBlend(SDL_BlendFactor from) {
  return SDL_ComposeCustomBlendMode(from, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                    SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                    SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

// Differs where anything in the frame does.
std::uint64_t SumOf(const DrawList& frame) {
  // Each sum seeds the next, so the order of the commands counts too.
  auto add = [](std::uint64_t sum, const auto* things, std::size_t count) {
    return XXH3_64bits_withSeed(things, count * sizeof *things, sum);
  };
  const DrawList::Corner& ground = frame.background;
  const int whole[] = {frame.width, frame.height, ground.r, ground.g, ground.b};
  std::uint64_t sum = add(0, whole, std::size(whole));
  for (const DrawList::Command& command : frame.commands) {
    const PixelRect& clip = command.clip;
    const int parts[] = {static_cast<int>(command.image->number),
                         command.image->version,
                         clip.left,
                         clip.top,
                         clip.right,
                         clip.bottom,
                         static_cast<int>(command.count),
                         static_cast<int>(command.shape),
                         command.multiply};
    sum = add(sum, parts, std::size(parts));
  }
  return add(sum, frame.corners.data(), frame.corners.size());
}

}  // namespace

CardPainter::CardPainter(SDL_Renderer* renderer) : renderer_(renderer) {
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(renderer, &info);
  mostSide_ = std::min(info.max_texture_width, info.max_texture_height);
  if (mostSide_ <= 0) mostSide_ = 1 << 20;  // it doesn't say
}

void CardPainter::Forget() {
  for (auto& [number, texture] : textures_) SDL_DestroyTexture(texture.texture);
  textures_.clear();
}

SDL_Texture* CardPainter::Find(const Image& image) {
  Texture& known = textures_[image.number];
  known.lastFrame = frame_;
  if (known.texture && known.version == image.version) return known.texture;

  const Pixels* pixels = &image.pixels;
  Pixels smaller;  // when the card takes none as large
  // With a limit of 2048, a side of 5000 goes to 2500 and then 1250. Texture coordinates are
  // fractions, so the corners still fit.
  while (std::max(pixels->width, pixels->height) > mostSide_) {
    smaller = pixels->Halved();
    pixels = &smaller;
  }
  if (!known.texture || known.width != pixels->width || known.height != pixels->height) {
    if (known.texture) SDL_DestroyTexture(known.texture);
    known.texture = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                      pixels->width, pixels->height);
    // The entry stays without a texture, so the next call tries again; the caller skips what it
    // would have drawn.
    if (!known.texture) return nullptr;
    known.width = pixels->width, known.height = pixels->height;
    SDL_SetTextureScaleMode(known.texture, SDL_ScaleModeLinear);
  }
  SDL_UpdateTexture(known.texture, nullptr, pixels->data.data(), pixels->width * 4);
  known.version = image.version;
  return known.texture;
}

bool CardPainter::Paint(const DrawList& frame, bool anew) {
  const std::uint64_t sum = SumOf(frame);
  // The new sum is stored even when `anew` forces the painting, as the exchange comes first.
  if (sum == std::exchange(sum_, sum) && !anew) return false;

  static const SDL_BlendMode over = MakeBlend(SDL_BLENDFACTOR_ONE);
  static const SDL_BlendMode multiply = MakeBlend(SDL_BLENDFACTOR_DST_COLOR);
  frame_++;
  const DrawList::Corner& ground = frame.background;
  SDL_RenderSetClipRect(renderer_, nullptr);
  SDL_SetRenderDrawColor(renderer_, ground.r, ground.g, ground.b, 255);
  SDL_RenderClear(renderer_);

  const DrawList::Command* first = nullptr;
  // Must run before `first` moves on, since it takes picture, clip and blend from there. The lists
  // are emptied even when there is no texture, or the next run would draw these corners with its
  // own.
  auto send = [&] {
    if (indices_.empty()) return;
    if (SDL_Texture* texture = Find(*first->image)) {
      const PixelRect& clip = first->clip;
      const SDL_Rect area{clip.left, clip.top, clip.right - clip.left, clip.bottom - clip.top};
      SDL_RenderSetClipRect(renderer_, &area);
      SDL_SetTextureBlendMode(texture, first->multiply ? multiply : over);
      constexpr int kStride = sizeof(DrawList::Corner);
      const DrawList::Corner& c = corners_.front();
      SDL_RenderGeometryRaw(renderer_, texture, &c.x, kStride,
                            reinterpret_cast<const SDL_Color*>(&c.r), kStride, &c.u, kStride,
                            static_cast<int>(corners_.size()), indices_.data(),
                            static_cast<int>(indices_.size()), sizeof(int));
    }
    corners_.clear(), indices_.clear();
  };
  for (const DrawList::Command& command : frame.commands) {
    // Only neighbours are joined: moving a command past another could change what covers what.
    if (!first || first->image != command.image || first->multiply != command.multiply ||
        !(first->clip == command.clip)) {
      send();
      first = &command;
    }
    // Indices count from the start of the run: a second rectangle has base 4 and uses 4, 5, 6 and
    // 4, 6, 7.
    const int base = static_cast<int>(corners_.size());
    const DrawList::Corner* corner = &frame.corners[command.first];
    // A rectangle comes as two opposite corners: (0, 0) and (10, 5) gain (10, 0) and (0, 5), both
    // in the first one's colour.
    if (command.shape == DrawList::Shape::Rect) {
      DrawList::Corner right = corner[0], left = corner[0];
      right.x = corner[1].x, right.u = corner[1].u;
      left.y = corner[1].y, left.v = corner[1].v;
      corners_.insert(corners_.end(), {corner[0], right, corner[1], left});
    } else {
      corners_.insert(corners_.end(), corner, corner + command.count);
    }
    if (command.shape == DrawList::Shape::Triangles) {
      for (int i = 0; i < static_cast<int>(command.count); i++) indices_.push_back(base + i);
    } else {
      for (int i : {0, 1, 2, 0, 2, 3}) indices_.push_back(base + i);
    }
  }
  send();
  std::erase_if(textures_, [&](const auto& entry) {
    // Only painted frames count, so nothing ages while the window stands still. A texture last
    // used in frame 100 goes in frame 401.
    if (entry.second.lastFrame >= frame_ - kForgetTextureAfter) return false;
    SDL_DestroyTexture(entry.second.texture);
    return true;
  });
  return true;
}
