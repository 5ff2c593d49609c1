#pragma once
// What a widget draws on. Calls are gathered, ordered and sent to the window (or to a picture in
// memory) once a frame; places are in the world, so that cameras may look from anywhere.
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "core/Enum.h"
#include "runtime/draw/Picture.h"
#include "runtime/draw/TextStyle.h"
#include "runtime/math/Geometry.h"

NAMED_ENUM(Blend, Normal, Add, Multiply)

NAMED_ENUM(Align, Left, Centre, Right)

// A part of a picture, as for gauges and clocks; the latter two turn from the top.
NAMED_ENUM(Fill, Right, Left, Up, Down, Clockwise, Anticlockwise)

// A text broken into lines and ready to draw; measured in units of its font's size.
struct TextBlock {
  struct Glyph {
    char32_t code;
    Vec2 position;  // of its left end on the baseline
    Colour colour;
    float scale = 1;
  };
  std::vector<Glyph> glyphs;
  Vec2 size;
  int lines = 0;
};

class Canvas {
 public:
  struct Paint {
    Colour colour;  // multiplies the picture's
    Blend blend = Blend::Normal;
  };

  virtual ~Canvas() = default;

  // A picture over the rectangle `area` of the local space that `place` puts into the world.
  // `part` is the piece of the picture that shows, 0 to 1 from its lower left; beyond 1 it repeats.
  virtual void Draw(const Picture& picture, const Affine& place, const Rect& area,
                    const Paint& paint, const Rect& part = {0, 0, 1, 1}) = 0;
  // Keeps the picture's border at its size and stretches the rest.
  virtual void DrawSliced(const Picture& picture, const Affine& place, const Rect& area,
                          const Paint& paint, bool fillCentre = true) = 0;
  // Any shape: corners in local space, three for each triangle.
  struct Corner {
    Vec2 position;
    Vec2 part;
    Colour colour;
  };
  virtual void DrawTriangles(const Picture& picture, const Affine& place,
                             std::span<const Corner> corners, Blend blend) = 0;
  // `origin` is the left end of the first line's top; `height` the font's size in local units.
  // A line is as high as the font's size, with the capitals in its middle.
  virtual void DrawText(const TextBlock& text, const TextStyle& style, const Affine& place,
                        Vec2 origin, float height, const Paint& paint) = 0;

  using Fill = ::Fill;
  // `amount` from 0 to 1 of it shows.
  void DrawFilled(const Picture& picture, const Affine& place, const Rect& area, Fill fill,
                  float amount, const Paint& paint);
  // A line through all points with round corners and soft edges.
  void DrawLine(const Affine& place, std::span<const Vec2> points, float width, const Paint& paint);
  // The same with a picture whose height lies across the line: a rim, a glow and more at once.
  void DrawLine(const Picture& across, const Affine& place, std::span<const Vec2> points,
                float width, const Paint& paint);

  // All that is drawn until the matching pop is cut to the area, multiplied by the tint.
  virtual void PushClip(const Affine& place, const Rect& area) = 0;
  virtual void PopClip() = 0;
  virtual void PushTint(const Colour& tint) = 0;
  virtual void PopTint() = 0;

  // Breaks `text` at line ends and, where `width` is above 0, between words; all measures are in
  // units of the font's size. Both colour mark-ups are read, "[RRGGBB]...[-]" and
  // "<color=#RRGGBB>...</color>", and sizes: "<size=150%>...</size>", or "<size=24>" where the
  // label tells its own `fontSize`.
  static TextBlock LayOut(std::string_view text, const TextStyle& style, Align align,
                          float width = 0, float lineSpacing = 1.1f, float fontSize = 0);
};
