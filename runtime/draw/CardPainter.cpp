#include "runtime/draw/CardPainter.h"

#include <SDL.h>

namespace {

constexpr int kForgetTextureAfter = 300;  // frames

SDL_BlendMode MakeBlend(SDL_BlendFactor from) {
  return SDL_ComposeCustomBlendMode(from, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                    SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                    SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

}  // namespace

CardPainter::~CardPainter() {
  for (auto& [number, texture] : textures_) SDL_DestroyTexture(texture.texture);
}

SDL_Texture* CardPainter::Find(const Image& image) {
  Texture& known = textures_[image.number];
  known.lastFrame = frame_;
  const Pixels& pixels = image.pixels;
  if (known.texture && (known.width != pixels.width || known.height != pixels.height)) {
    SDL_DestroyTexture(known.texture);
    known.texture = nullptr;
  }
  if (!known.texture) {
    known.texture = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                      pixels.width, pixels.height);
    known.width = pixels.width, known.height = pixels.height, known.version = -1;
    if (!known.texture) return nullptr;
    SDL_SetTextureScaleMode(known.texture, SDL_ScaleModeLinear);
  }
  if (known.version != image.version) {
    SDL_UpdateTexture(known.texture, nullptr, pixels.data.data(), pixels.width * 4);
    known.version = image.version;
  }
  return known.texture;
}

void CardPainter::Paint(const DrawList& frame) {
  static const SDL_BlendMode over = MakeBlend(SDL_BLENDFACTOR_ONE);
  static const SDL_BlendMode multiply = MakeBlend(SDL_BLENDFACTOR_DST_COLOR);
  frame_++;
  const DrawList::Corner& ground = frame.background;
  SDL_RenderSetClipRect(renderer_, nullptr);
  SDL_SetRenderDrawColor(renderer_, ground.r, ground.g, ground.b, 255);
  SDL_RenderClear(renderer_);

  std::vector<DrawList::Corner> corners;
  const DrawList::Command* first = nullptr;
  auto send = [&] {
    if (!first || indices_.empty()) return;
    if (SDL_Texture* texture = Find(*first->image)) {
      SDL_Rect clip{first->clip.left, first->clip.top, first->clip.right - first->clip.left,
                    first->clip.bottom - first->clip.top};
      SDL_RenderSetClipRect(renderer_, &clip);
      SDL_SetTextureBlendMode(texture, first->multiply ? multiply : over);
      constexpr int kStride = sizeof(DrawList::Corner);
      const DrawList::Corner& c = corners.front();
      SDL_RenderGeometryRaw(renderer_, texture, &c.x, kStride,
                            reinterpret_cast<const SDL_Color*>(&c.r), kStride, &c.u, kStride,
                            static_cast<int>(corners.size()), indices_.data(),
                            static_cast<int>(indices_.size()), sizeof(int));
    }
    corners.clear(), indices_.clear();
  };
  for (const DrawList::Command& command : frame.commands) {
    if (!first || first->image != command.image || first->multiply != command.multiply ||
        !(first->clip == command.clip)) {
      send();
      first = &command;
    }
    int base = static_cast<int>(corners.size());
    const DrawList::Corner* corner = &frame.corners[command.first];
    if (command.shape == DrawList::Shape::Rect) {
      DrawList::Corner right = corner[0], left = corner[0];
      right.x = corner[1].x, right.u = corner[1].u;
      left.y = corner[1].y, left.v = corner[1].v;
      corners.insert(corners.end(), {corner[0], right, corner[1], left});
    } else {
      corners.insert(corners.end(), corner, corner + command.count);
    }
    if (command.shape == DrawList::Shape::Triangles) {
      for (int i = 0; i < static_cast<int>(command.count); i++) indices_.push_back(base + i);
    } else {
      for (int i : {0, 1, 2, 0, 2, 3}) indices_.push_back(base + i);
    }
  }
  send();
  std::erase_if(textures_, [&](const auto& entry) {
    if (entry.second.lastFrame >= frame_ - kForgetTextureAfter) return false;
    SDL_DestroyTexture(entry.second.texture);
    return true;
  });
}
