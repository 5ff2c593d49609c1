#pragma once
// Paints a frame through SDL's renderer, on the graphics card. Neighbours with the same picture go
// out in one call.
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "runtime/draw/DrawList.h"

struct SDL_Renderer;
struct SDL_Texture;

class CardPainter {
 public:
  explicit CardPainter(SDL_Renderer* renderer);
  ~CardPainter() { Forget(); }
  CardPainter(const CardPainter&) = delete;
  CardPainter& operator=(const CardPainter&) = delete;

  // False when it is the last frame once more: nothing was painted, and nothing need be shown.
  bool Paint(const DrawList& frame, bool anew);
  void Forget();  // what the card holds, as when it has lost that

 private:
  struct Texture {
    SDL_Texture* texture = nullptr;
    int version = 0, width = 0, height = 0, lastFrame = 0;
  };
  SDL_Texture* Find(const Image& image);

  SDL_Renderer* renderer_;
  int mostSide_;  // of a texture
  std::unordered_map<std::uint32_t, Texture> textures_;
  std::vector<DrawList::Corner> corners_;
  std::vector<int> indices_;
  int frame_ = 0;
  std::uint64_t sum_ = 0;  // of the last frame
};
