#pragma once
// A screen whose frames the graphics card paints, too: they must look the same there.
#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "runtime/draw/CardPainter.h"
#include "runtime/draw/FrameCanvas.h"
#include "runtime/draw/Screen.h"
#include "runtime/draw/SoftPainter.h"
#include "tests/runtime/draw/ImitatedCard.h"

class ScreenOfBothPainters : public Screen {
 public:
  ScreenOfBothPainters(int width, int height)
      : Screen(width, height), renderer_(MakeRenderer(width, height)), card_(renderer_) {
    SetStill(true);  // what isn't ready yet is enlarged, which each does in its own way
  }

  void End() override {
    const DrawList& list = Frame().List();
    Pixels byCard(list.width, list.height), inSoftware(list.width, list.height);
    card_.Paint(list, true);
    SDL_RenderReadPixels(renderer_, nullptr, SDL_PIXELFORMAT_ARGB8888, byCard.data.data(),
                         list.width * 4);
    // By one that is new: a stretched picture that stays it would move to whole pixels.
    SoftPainter().Paint(list, inSoftware.data.data(), list.width, true);
    Compare(byCard, inSoftware);
    FinishFrame();
    ++frames_;
  }

 private:
  // Both round, each in its own way, and a slanting edge may pass a pixel's middle on either side.
  static constexpr int kSteps = 8;     // of 255
  static constexpr int kOneIn = 1000;  // pixels may be further apart

  static SDL_Renderer* MakeRenderer(int width, int height) {
    ImitatedCard::Open();
    SDL_Window* window = SDL_CreateWindow("", 0, 0, width, height, 0);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (!renderer) ADD_FAILURE() << "Not even an imitated graphics card: " << SDL_GetError();
    return renderer;
  }

  void Compare(const Pixels& one, const Pixels& other) const {
    int apart = 0;
    PixelRect where{one.width, one.height, 0, 0};
    for (int y = 0; y < one.height; ++y) {
      for (int x = 0; x < one.width; ++x) {
        const std::uint32_t a = one.Row(y)[x], b = other.Row(y)[x];
        auto differs = [&](int shift) {
          return std::abs(static_cast<int>(a >> shift & 255) - static_cast<int>(b >> shift & 255)) >
                 kSteps;
        };
        if (!differs(0) && !differs(8) && !differs(16)) continue;
        ++apart;
        where = {std::min(where.left, x), std::min(where.top, y), std::max(where.right, x + 1),
                 std::max(where.bottom, y + 1)};
      }
    }
    EXPECT_LE(apart, one.width * one.height / kOneIn)
        << "in frame " << frames_ << ", between " << where.left << ", " << where.top << " and "
        << where.right << ", " << where.bottom;
  }

  SDL_Renderer* renderer_;
  CardPainter card_;
  int frames_ = 0;
};
