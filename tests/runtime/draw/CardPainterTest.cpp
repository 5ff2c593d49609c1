#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <utility>

#include "runtime/draw/Canvas.h"
#include "runtime/draw/CardPainter.h"
#include "tests/runtime/draw/ScreenOfBothPainters.h"

namespace {

// Coloured rings that fade away: any shift, wrong edge or wrong mixture shows.
Pixels MakeRings(int width, int height, float rings) {
  Pixels pixels(width, height);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const float u = 2 * (x + 0.5f) / width - 1, v = 2 * (y + 0.5f) / height - 1;
      const float distance = std::hypot(u, v), cover = std::max(0.f, 1 - distance * distance);
      auto part = [&](float colour) { return static_cast<std::uint32_t>(colour * cover * 255); };
      pixels.Row(y)[x] = part(1) << 24 | part(0.5f + std::cos(rings * distance) / 2) << 16 |
                         part((u + 1) / 2) << 8 | part((v + 1) / 2);
    }
  }
  return pixels;
}

// A unit is a pixel; 0, 0 is the middle of a striped ground.
class StripedBoard : public ScreenOfBothPainters {
 public:
  StripedBoard() : ScreenOfBothPainters(320, 180) {}
  void Show(const std::function<void(Canvas&)>& draw) {
    Begin({0.2f, 0.3f, 0.5f, 1});
    View view = WholeView();
    view.zoom = 1 / view.Scale();
    Canvas& canvas = Look(view);
    for (float x = -160; x < 160; x += 16) canvas.Draw(Picture::Plain(), {}, {x, -90, 8, 180}, {});
    draw(canvas);
    End();
  }
};

constexpr Rect kAsItIs{-30, -20, 60, 40};

TEST(CardPainter, PaintsPicturesAsTheSoftwareDoes) {
  struct Way {
    const char* name;
    Rect area = kAsItIs;
    Vec3 turn{}, scale{1, 1, 1};
    Canvas::Paint paint{};
    Rect part{0, 0, 1, 1};
  };
  const Way ways[] = {
      {.name = "as it is"},
      {.name = "between pixels", .area = {-29.6f, -19.3f, 60, 40}},
      {.name = "enlarged", .area = {-90.3f, -50.6f, 171.7f, 113}},
      {.name = "smaller", .area = {-20, -10, 41.3f, 27}},
      {.name = "mirrored", .scale = {-1, 1.2f, 1}},
      {.name = "turned", .turn = {0, 30, 25}, .scale = {3, 3, 1}},
      {.name = "tinted", .paint = {.colour = {0.3f, 1, 0.6f, 0.5f}}},
      {.name = "light", .paint = {.blend = Blend::Add}},
      {.name = "shadow", .paint = {.blend = Blend::Multiply}},
      {.name = "repeated", .part = {0.3f, 0.2f, 2, 1.5f}},
  };
  const Picture rings = Picture::FromPixels(MakeRings(60, 40, 8));
  StripedBoard board;
  for (const Way& way : ways) {
    SCOPED_TRACE(way.name);
    board.Show([&](Canvas& canvas) {
      canvas.Draw(rings, Affine::Make({}, way.turn, way.scale), way.area, way.paint, way.part);
    });
  }
}

TEST(CardPainter, CutsShadesAndRenewsAsTheSoftwareDoes) {
  Picture rings = Picture::FromPixels(MakeRings(60, 40, 8));
  StripedBoard board;
  board.Show([&](Canvas& canvas) {
    for (float x : {-40.f, 10.f}) {
      canvas.PushClip({}, {x, -5, 20, 12});
      canvas.Draw(rings, {}, kAsItIs, {});
      canvas.PopClip();
    }
  });
  board.Show([&](Canvas& canvas) {
    const Canvas::Corner corners[] = {{{-100, -70}, {0, 0}, {1, 0, 0, 1}},
                                      {{90, -60}, {1, 0}, {0, 1, 0, 0.5f}},
                                      {{10, 80}, {0.5f, 1}, {1, 1, 1, 1}}};
    canvas.DrawTriangles(rings, {}, corners, Blend::Normal);
  });
  board.Show([&](Canvas& canvas) {  // the halves of one picture, as particles are drawn
    const Canvas::Corner a{{-40, -20}, {0, 0}, {}}, b{{30, -45}, {1, 0}, {}},
        c{{55, 12}, {1, 1}, {}}, d{{-15, 37}, {0, 1}, {}};
    const Canvas::Corner corners[] = {a, b, c, a, c, d};
    canvas.DrawTriangles(rings, {}, corners, Blend::Add);
  });
  rings.Update(MakeRings(60, 40, 5));
  board.Show([&](Canvas& canvas) { canvas.Draw(rings, {}, kAsItIs, {}); });
}

TEST(CardPainter, ShrinksWhatIsLargerThanTheCardTakes) {
  const Picture wide = Picture::FromPixels(MakeRings(20000, 100, 0));
  StripedBoard().Show([&](Canvas& canvas) { canvas.Draw(wide, {}, {-150, -50, 300, 100}, {}); });
}

}  // namespace
