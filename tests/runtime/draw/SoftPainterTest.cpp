/*
 * Draws into pixel buffers and compares pixels, to hold the software painter to one promise: what
 * it leaves standing from the frame before looks as if everything had been painted anew. Small
 * pictures are made pixel by pixel and drawn through a Screen, or through a FrameCanvas whose list
 * goes straight to a painter. A painter remembers its last frame, so it has to meet the same
 * buffer again; a new painter told to paint everything serves as the measure. Other tests look at
 * seams and at how evenly light changes.
 */
#include <cmath>
#include <functional>

#include "core/Text.h"
#include "runtime/draw/Art.h"
#include "runtime/draw/SoftPainter.h"
#include "tests/runtime/draw/ScreenPaintedTwice.h"

namespace {

Pixels Plain(int width, int height, std::uint32_t colour) {
  Pixels pixels(width, height);
  std::ranges::fill(pixels.data, colour);
  return pixels;
}

// Colourful, and clear around.
Pixels Spotted() {
  Pixels pixels(70, 50);
  for (int y = 4; y < 46; ++y) {
    for (int x = 4; x < 66; ++x) {
      // Alpha runs slantwise through 0 to 255, and neither red nor blue exceeds it, as
      // premultiplied colours need: at 4, 4 it is (28 + 52) % 256 = 80, with red 40 and blue 4 %
      // 81 = 4.
      const int alpha = (x * 7 + y * 13) % 256;
      pixels.Row(y)[x] =
          static_cast<std::uint32_t>(alpha << 24 | alpha / 2 << 16 | x % (alpha + 1));
    }
  }
  return pixels;
}

TEST(SoftPainter, WhatIsLeftStandingIsWhatItWouldPaint) {
  Picture spots = Picture::FromPixels(Spotted());
  const Picture ground = Picture::FromPixels(Plain(200, 200, 0xff204060));
  const Rect area{-60, -40, 140, 100};
  auto turned = [](float degrees) { return Affine::Make({9, 5, 0}, {0, 0, degrees}, {1, 1, 1}); };
  auto at = [](float x) { return Affine::Make({x, 0, 0}, {}, {1, 1, 1}); };
  struct {
    const char* what;
    std::function<void(Canvas&, float)> draw;
  } const cases[] = {
      {"drifts by less than a pixel",
       [&](auto& c, float t) { c.Draw(spots, at(t / 7), area, {}); }},
      {"turns", [&](auto& c, float t) { c.Draw(spots, turned(t / 3), area, {}); }},
      {"swells", [&](auto& c, float t) { c.Draw(spots, {}, {-60, -40, 140 + t / 5, 100}, {}); }},
      {"fades", [&](auto& c, float t) { c.Draw(spots, {}, area, {{1, 1, 1, t / 99}}); }},
      {"lights", [&](auto& c, float t) { c.Draw(spots, {}, area, {{t / 99, 1, 0}, Blend::Add}); }},
      {"darkens",
       [&](auto& c, float t) { c.Draw(spots, {}, area, {{t / 99, 1, 0}, Blend::Multiply}); }},
      {"scrolls", [&](auto& c, float t) { c.Draw(spots, {}, area, {}, {t / 90, 0, 2, 1.5f}); }},
      {"is cut",
       [&](auto& c, float t) {
         c.PushClip({}, {-80, -80, 70 + t, 300});
         c.Draw(spots, turned(20), area, {});
         c.PopClip();
       }},
      {"counts",
       [&](auto& c, float t) {
         const TextStyle style;
         c.DrawText(Canvas::LayOut(Str(static_cast<int>(t) / 2), style, Align::Left), style, {},
                    {-60, 40}, 60, {});
       }},
      {"is covered and comes out again",
       [&](auto& c, float t) {
         // The ground moves three times as fast. From frame 21 on its left edge, 3t - 100, has
         // passed that of the spots, t - 60, and they begin to come out.
         c.Draw(spots, at(t), area, {});
         c.Draw(ground, at(3 * t), {-100, -100, 300, 300}, {});
       }},
      {"becomes another picture",
       [&](auto& c, float t) {
         if (t == 9) spots.Update(Plain(70, 50, 0xff00ff00));
         if (t == 19) spots.Update(Spotted());
         if (t == 29) spots.Discard(), spots = Picture::FromPixels(Spotted());
         c.Draw(spots, {}, area, {});
       }},
  };
  for (const auto& tried : cases) {
    SCOPED_TRACE(tried.what);
    ScreenPaintedTwice screen(320, 180);
    for (int frame = 0; frame < 60; ++frame) {
      if (frame == 50) screen.Resize(200, 300);
      screen.Begin();
      Canvas& canvas = screen.Look(screen.WholeView());
      canvas.Draw(ground, {}, {-700, -400, 1200, 800}, {});
      tried.draw(canvas, static_cast<float>(frame));
      // Lies above the tried one and is drawn last, so whatever is repainted beneath it has to get
      // it back, too.
      canvas.Draw(spots, {}, {20, 20, 70, 50}, {});
      screen.End();
    }
    EXPECT_EQ(screen.wrong, 0) << "of " << screen.frames;
  }
}

TEST(SoftPainter, PaintsWhereSomethingHasChangedAlone) {
  const Picture light = Picture::FromPixels(Plain(20, 20, 0x80808080));
  const Picture cover = Picture::FromPixels(Plain(100, 100, 0xff204060));
  SoftPainter painter;
  Pixels pixels(320, 180);
  // Gives how many pixels the painter says it has painted. The painter and the pixels outlive the
  // call, so each call is the next frame after the last.
  auto painted = [&](float x) {  // the light lies there, in pixels from the left
    FrameCanvas frame;
    frame.Begin(320, 180, {0, 0, 0, 1});
    frame.Look({.window = {320, 180}});
    Canvas& canvas = frame;
    const float unit = 6;  // units to a pixel
    canvas.Draw(light, {}, {(x - 160) * unit, 0, 20 * unit, 20 * unit}, {});
    canvas.Draw(cover, {}, {40 * unit, -50 * unit, 100 * unit, 100 * unit}, {});
    int area = 0;
    for (const PixelRect& part : painter.Paint(frame.List(), pixels.data.data(), 320, false)) {
      area += part.Width() * part.Height();
    }
    return area;
  };
  // A new painter has nothing to leave standing and paints all 57600 pixels, though it isn't told
  // to.
  EXPECT_EQ(painted(10), 320 * 180);
  EXPECT_EQ(painted(10), 0);
  EXPECT_EQ(painted(10.2f), 0);  // the same pixels
  // One step to the right touches about 21 by 20 pixels; the limit of 3600 leaves room for coarser
  // parts.
  const int moved = painted(11);
  EXPECT_GT(moved, 0);
  EXPECT_LT(moved, 60 * 60);
  // Its new place, 250 to 270, is behind the cover's 200 to 300, but the old one at 11 has to be
  // cleared.
  EXPECT_GT(painted(250), 0);
  EXPECT_EQ(painted(260), 0);  // behind the cover
}

// Where a window has an odd width, its middle lies between two pixels.
TEST(SoftPainter, HalvesMeetInTheMiddleOfAnyWindow) {
  const Picture half = Picture::FromPixels(Plain(100, 100, 0x80808080));
  const Affine plain, mirrored = Affine::Make({}, {}, {-1, 1, 1});
  for (const int width : {320, 321}) {
    for (const bool isLeftMirrored : {true, false}) {
      Screen screen(width, 180);
      for (int frame = 0; frame < 5; ++frame) {  // the stretched one becomes a copy
        screen.Begin({0, 0, 0, 1});
        Canvas& canvas = screen.Look(screen.WholeView());
        // The same area, drawn plain and mirrored about 0, makes both halves. They are half clear
        // over black: a gap between them would be darker, an overlap lighter.
        const Rect area{isLeftMirrored ? 0.f : -900.f, -300, 900, 600};
        for (const Affine& place : {plain, mirrored}) canvas.Draw(half, place, area, {});
        screen.End();
        const Pixels pixels = screen.Capture();
        // Both widths give 158 to 161, around the seam; width / 4 = 80 lies well inside the left
        // half.
        for (int x = width / 2 - 2; x < width / 2 + 2; ++x) {
          EXPECT_EQ(pixels.Row(90)[x], pixels.Row(90)[width / 4]) << x << " of " << width;
        }
      }
    }
  }
}

TEST(SoftPainter, WhatSwellsSlowlyDoesntTremble) {
  const Picture spots = Picture::FromPixels(Spotted());
  SoftPainter painter;
  Pixels kept(320, 180), fresh(320, 180);
  for (int frame = 0; frame < 60; ++frame) {
    FrameCanvas canvas;
    canvas.Begin(320, 180, {0, 0, 0, 1});
    canvas.Look({.window = {320, 180}});
    const float unit = 6;  // units to a pixel
    const Rect area{0.4f * unit, 0, (100 + frame / 10.f) * unit, 60 * unit};
    canvas.Draw(spots, {}, area, {}, {0, 0, 1, 1});
    painter.Paint(canvas.List(), kept.data.data(), 320, frame == 0);
    SoftPainter().Paint(canvas.List(), fresh.data.data(), 320, true);
    ASSERT_EQ(kept.data, fresh.data) << "in frame " << frame;
  }
}

// On whole pixels it would jump now and then, which shows in how much light it gives; so it would
// when for one frame it is as large as another that rests.
TEST(SoftPainter, WhatPulsesSwellsEvenly) {
  Pixels white = Plain(90, 60, 0);
  for (int y = 1; y < 59; ++y) std::fill_n(white.Row(y) + 1, 88, 0xffffffff);
  const Picture picture = Picture::FromPixels(std::move(white)), button = Picture::Find("ui/panel");
  const TextStyle style;
  auto text = [&](float size) {
    return [&style, size](Canvas& canvas, const Affine& place) {
      canvas.DrawText(Canvas::LayOut("HI", style, Align::Left), style, place, {-size / 2, size / 2},
                      size, {});
    };
  };
  const struct {
    const char* what;
    std::function<void(Canvas&, const Affine&)> draw;
  } cases[] = {
      {"picture", [&](auto& c, auto& at) { c.Draw(picture, at, {-45, -30, 90, 60}, {}); }},
      {"picture that is squashed",  // gets lower by what it gets wider
       [&](auto& c, auto& at) {
         // At scale 1.04 it is 0.98 high, an area of 1.019 against 1.02 for the resting one, so
         // its light hardly changes.
         const Affine squashed = Affine::Make(at.origin, {}, {at.x.x, 2.02f - at.x.x, 1});
         c.Draw(picture, squashed, {-45, -30, 90, 60}, {});
       }},
      {"button", [&](auto& c, auto& at) { c.DrawSliced(button, at, {-90, -40, 180, 80}, {}); }},
      {"small letters", text(40)},
      {"letters", text(80)},
      {"large letters", text(127)},
  };
  for (const auto& tried : cases) {
    Screen screen(320, 360);
    View view = screen.WholeView();
    view.zoom = 1 / view.Scale();  // a unit is a pixel
    double last = 0, before = 0, worst = 0;
    for (int frame = 0; frame < 200; ++frame) {
      // From 1 to 1.04 and back in 90 frames. At 1 it is exactly as large as the resting one.
      const float scale = 1.02f - 0.02f * std::cos(static_cast<float>(frame % 90) / 90 * 6.2832f);
      screen.Begin({0, 0, 0, 1});
      Canvas& canvas = screen.Look(view);
      tried.draw(canvas, Affine::Make({0, 90, 0}, {}, {1, 1, 1}));
      tried.draw(canvas, Affine::Make({0.4f, -90.4f, 0}, {}, {scale, scale, 1}));
      screen.End();
      if (frame < 20) Art::Prepare({"ui/panel"});  // waits until it is drawn at this size, too
      double light = 0;
      for (std::uint32_t pixel : screen.Capture().data) light += (pixel >> 8 & 255) / 255.0;
      // This second difference is 0 for steady growth: 100, 101, 102 gives 102 - 202 + 100 = 0.
      // But 100, 100, 102 gives 2, about 0.02 of the light and nearly four times the limit. The
      // first frames are left out, as the art may still be on its way.
      if (frame > 20) worst = std::max(worst, std::abs(light - 2 * last + before) / light);
      before = last, last = light;
    }
    EXPECT_LT(worst, 0.005) << tried.what;
  }
}

}  // namespace
