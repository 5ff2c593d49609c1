#pragma once
// Writes what is drawn into the frame's list, as a view sees it.
#include <bit>
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "runtime/draw/Art.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/DrawList.h"
#include "runtime/draw/View.h"

class GlyphSheet;

class FrameCanvas : public Canvas {
 public:
  void Begin(int width, int height, const Colour& background);
  void Look(const View& view);
  void SetWidget(const void* widget) { thing_ = std::bit_cast<std::uintptr_t>(widget) << 16; }
  const DrawList& List() const { return list_; }
  // Each picture and letter at the very size at once, for stills. Otherwise sizes that change from
  // frame to frame are stretched.
  void SetExact(bool exact) { patience_ = exact ? Art::Patience::ForExact : Art::Patience::Little; }

  void Draw(const Picture& picture, const Affine& place, const Rect& area, const Paint& paint,
            const Rect& part) override;
  void DrawSliced(const Picture& picture, const Affine& place, const Rect& area, const Paint& paint,
                  bool fillCentre) override;
  void DrawTriangles(const Picture& picture, const Affine& place, std::span<const Corner> corners,
                     Blend blend) override;
  void DrawText(const TextBlock& text, const TextStyle& style, const Affine& place, Vec2 origin,
                float height, const Paint& paint) override;
  void PushClip(const Affine& place, const Rect& area) override;
  void PopClip() override;
  void PushTint(const Colour& tint) override;
  void PopTint() override;

 private:
  // From local units to the window's pixels.
  struct Map {
    Vec2 x, y, origin;
    float scaleX, scaleY;  // pixels for each unit, as if nothing were turned away
    bool swells = false;   // then it lies between pixels, as on whole ones it would tremble
    Vec2 At(Vec2 p) const { return x * p.x + y * p.y + origin; }
    bool IsUpright() const;
  };
  Map MakeMap(const Affine& place) const;
  bool Swells(const Map& map);
  bool IsSeen(const Map& map, const Rect& area) const;
  bool CoversScreen(const Map& map, const Rect& area) const;
  DrawList::Corner MakeColour(const Colour& colour, Blend blend) const;
  void Add(const Image& image, DrawList::Shape shape, std::uint32_t corners, Blend blend);
  // `part` from the upper left. What adjoins others must keep its edges where they are; the rest
  // may move by less than a pixel to be sharp.
  void AddArea(const Image& image, const Map& map, const Rect& area, const Rect& part,
               const DrawList::Corner& colour, Blend blend, bool adjoins = false);

  DrawList list_;
  View view_;
  std::uint64_t thing_ = 0;  // drawn next: its widget, and how many that has drawn before
  Art::Patience patience_ = Art::Patience::Little;
  std::vector<PixelRect> clips_;
  std::vector<Colour> tints_;
  struct Seen {
    Vec2 x, y;
    int frames;  // in a row with these axes
  };
  std::unordered_map<std::uint64_t, Seen> seen_, seenBefore_;  // in this frame and the last
};
