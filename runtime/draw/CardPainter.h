#pragma once
// Paints a frame through SDL's renderer, on the graphics card. Neighbours with the same picture go
// out in one call.
#include <unordered_map>
#include <vector>

#include "runtime/draw/DrawList.h"

struct SDL_Renderer;
struct SDL_Texture;

class CardPainter {
 public:
  explicit CardPainter(SDL_Renderer* renderer) : renderer_(renderer) {}
  ~CardPainter();
  void Paint(const DrawList& frame);

 private:
  struct Texture {
    SDL_Texture* texture = nullptr;
    int version = -1, width = 0, height = 0, lastFrame = 0;
  };
  SDL_Texture* Find(const Image& image);
  SDL_Renderer* renderer_;
  std::unordered_map<std::uint32_t, Texture> textures_;
  std::vector<int> indices_;
  int frame_ = 0;
};
