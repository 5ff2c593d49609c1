#pragma once
// The letters of one text style at one size in pixels, drawn once with all their effects. Each is
// two pictures: the back (glow, shadow, outline), which goes below all letters of a text, and the
// face.
#include <cmath>
#include <memory>
#include <unordered_map>
#include <vector>

#include "runtime/draw/Image.h"
#include "runtime/draw/TextStyle.h"

class GlyphSheet {
 public:
  struct Part {
    const Image* page = nullptr;  // none: nothing to draw
    int x = 0, y = 0, width = 0, height = 0;
    int left = 0, top = 0;  // from the letter's start on the baseline, y down
  };
  struct Glyph {
    Part back, face;
    bool colourful = false;  // an emoji: mark-up colours don't touch it
  };
  // Small letters stand between pixels in steps of a quarter.
  static constexpr int kSteps = 4;

  GlyphSheet(const TextStyle& style, float size) : style_(style), size_(size) {}
  const Glyph& Get(char32_t code, int step = 0);
  float Size() const { return size_; }
  // Whether letters of this size can be shown as they are: sheets have quarters of a pixel.
  bool Fits(float size) const { return std::abs(size - size_) < 0.13f; }
  bool HasSteps() const { return size_ < 48; }

  // The sheet to draw with at this size. Sizes that change from frame to frame, as in a label that
  // `swells`, share one that is near, and so do very large ones; `exact` gives the very size.
  static GlyphSheet& Pick(const TextStyle& style, float size, bool exact, bool swells);
  static void EndFrame();

 private:
  Glyph Draw(char32_t code, int step);
  Part Place(Pixels pixels, int left, int top);

  TextStyle style_;
  float size_;
  std::unordered_map<std::uint64_t, Glyph> glyphs_;
  std::vector<std::unique_ptr<Image>> pages_;
  int penX_ = 0, penY_ = 0, rowHeight_ = 0;
};
