#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "core/Utf8.h"
#include "runtime/draw/FrameCanvas.h"
#include "runtime/draw/Pixels.h"
#include "runtime/draw/Screen.h"
#include "runtime/widgets/PlainText.h"

namespace {

constexpr std::uint32_t kRed = 0xffff0000, kGreen = 0xff00ff00, kBlue = 0xff0000ff,
                        kBlack = 0xff000000;

// A screen on which a unit is a pixel; 0, 0 is its middle.
struct Board : Screen {
  Board() : Screen(1920, 1080) {
    SetStill(true);
    Begin({0, 0, 0, 1});
  }
  Canvas& Draw() { return Look(WholeView()); }
  std::uint32_t At(float x, float y) const {
    return pixels.Row(static_cast<int>(540 - y))[static_cast<int>(960 + x)];
  }
  void Finish() { End(), pixels = Capture(); }
  Pixels pixels;
};

// Left half red, right half green, lowest row blue.
Picture MakeSample() {
  Pixels pixels(4, 4);
  for (int y = 0; y < 4; y++) {
    for (int x = 0; x < 4; x++) pixels.Row(y)[x] = y == 3 ? kBlue : x < 2 ? kRed : kGreen;
  }
  return Picture::FromPixels(std::move(pixels), {4, 4});
}

TEST(Canvas, PartsRepeatAndMirror) {
  Board board;
  Canvas& canvas = board.Draw();
  Picture sample = MakeSample();
  canvas.Draw(sample, {}, {0, 0, 4, 4}, {});
  canvas.Draw(sample, Affine::Make({100, 0, 0}, {}, {-1, 1, 1}), {0, 0, 4, 4}, {});
  canvas.Draw(sample, {}, {200, 0, 8, 4}, {}, {0.5f, 0, 2, 1});
  canvas.Draw(sample, Affine::Make({300, 0, 0}, {0, 0, 90}, {1, 1, 1}), {0, 0, 4, 4}, {});
  board.Finish();
  EXPECT_EQ(board.At(0.5f, 3.5f), kRed);
  EXPECT_EQ(board.At(3.5f, 3.5f), kGreen);
  EXPECT_EQ(board.At(0.5f, 0.5f), kBlue);
  EXPECT_EQ(board.At(4.5f, 0.5f), kBlack);
  EXPECT_EQ(board.At(99.5f, 3.5f), kRed);
  EXPECT_EQ(board.At(96.5f, 3.5f), kGreen);
  EXPECT_EQ(board.At(200.5f, 3.5f), kGreen);
  EXPECT_EQ(board.At(202.5f, 3.5f), kRed);
  EXPECT_EQ(board.At(206.5f, 3.5f), kRed);
  EXPECT_EQ(board.At(299.5f, 2.5f), kBlue);  // its lower edge now looks to the right
  sample.Discard();
}

TEST(Canvas, BlendTintAndClip) {
  Board board;
  Canvas& canvas = board.Draw();
  Picture plain = Picture::Plain();
  canvas.Draw(plain, {}, {-100, -100, 300, 300}, {.colour = {1, 0, 0, 1}});
  canvas.PushClip({}, {0, 0, 10, 10});
  canvas.PushClip({}, {5, 5, 50, 50});
  canvas.Draw(plain, {}, {-50, -50, 100, 100}, {.colour = {0, 1, 0, 1}});
  canvas.PopClip();
  canvas.PopClip();
  canvas.PushTint({1, 1, 1, 0.5f});
  canvas.Draw(plain, {}, {100, 0, 10, 10}, {.colour = {0, 0, 1, 1}});
  canvas.PopTint();
  canvas.Draw(plain, {}, {120, 0, 10, 10}, {.colour = {1, 1, 0, 1}, .blend = Blend::Add});
  canvas.Draw(plain, {}, {140, 0, 10, 10}, {.colour = {0.5f, 1, 1, 1}, .blend = Blend::Multiply});
  canvas.Draw(plain, {}, {160, 0, 10, 10}, {.colour = {0, 1, 1, 0.5f}, .blend = Blend::Multiply});
  board.Finish();
  EXPECT_EQ(board.At(7, 7), kGreen);
  EXPECT_EQ(board.At(3, 7), kRed);
  EXPECT_EQ(board.At(12, 7), kRed);
  EXPECT_EQ(board.At(105, 5), 0xff7f0080u);
  EXPECT_EQ(board.At(125, 5), 0xffffff00u);
  EXPECT_EQ(board.At(145, 5), 0xff800000u);
  EXPECT_EQ(board.At(165, 5), 0xff7f0000u);
}

TEST(Canvas, FilledPictures) {
  struct Case {
    Canvas::Fill fill;
    bool upperLeft, upperRight, lowerRight, lowerLeft;
  };
  for (const Case& c : {Case{Canvas::Fill::Right, true, false, false, true},
                        Case{Canvas::Fill::Down, true, true, false, false},
                        Case{Canvas::Fill::Clockwise, false, true, true, false},
                        Case{Canvas::Fill::Anticlockwise, true, false, false, true}}) {
    Board board;
    board.Draw().DrawFilled(Picture::Plain(), {}, {-10, -10, 20, 20}, c.fill, 0.5f, {});
    board.Finish();
    EXPECT_EQ(board.At(-5, 6) != kBlack, c.upperLeft);
    EXPECT_EQ(board.At(5, 6) != kBlack, c.upperRight);
    EXPECT_EQ(board.At(5, -6) != kBlack, c.lowerRight);
    EXPECT_EQ(board.At(-5, -6) != kBlack, c.lowerLeft);
  }
}

// Even when something of its kind that swells in the same place has its size for a frame, when what
// rocks is upright for one, and when each frame shows another picture.
TEST(Canvas, OnlyWhatStandsLiesOnWholePixels) {
  const Picture pictures[] = {MakeSample(), MakeSample()};
  const char swelling = 0, rocking = 0, standing = 0;
  FrameCanvas canvas;
  for (int frame = -20; frame <= 20; ++frame) {
    canvas.Begin(1920, 1080, {});
    canvas.Look({.window = {1920, 1080}});
    auto isOnWholePixels = [&](const char& widget, float turn, float scale) {
      canvas.SetWidget(&widget);
      canvas.Draw(pictures[frame & 1],
                  Affine::Make({0.3f, 0.3f, 0}, {0, 0, turn}, {scale, scale, 1}), {-2, -2, 4, 4},
                  {}, {0, 0, 1, 1});
      const float x = canvas.List().corners.back().x;
      return x == std::round(x);
    };
    const float change = static_cast<float>(frame) / 200;
    const bool swells = !isOnWholePixels(swelling, 0, 1 + change);
    const bool rocks = !isOnWholePixels(rocking, change * 20, 1);
    EXPECT_TRUE((swells && rocks) || frame == -20) << "in frame " << frame;
    EXPECT_TRUE(isOnWholePixels(standing, 0, 1)) << "in frame " << frame;
  }
}

TEST(View, ReferenceScreenIsAlwaysWhole) {
  for (Vec2 window : {Vec2{1280, 720}, Vec2{1024, 768}, Vec2{2560, 1080}, Vec2{600, 1000}}) {
    View view{.window = window};
    Rect seen = view.Visible();
    EXPECT_GE(seen.width, 1919.9f);
    EXPECT_GE(seen.height, 1079.9f);
    EXPECT_TRUE(seen.width < 1920.1f || seen.height < 1080.1f);
    view.viewport = {0.5f, 0, 0.5f, 0.5f}, view.centre = {30, 40}, view.zoom = 2;
    Vec2 point{-17, 333}, back = view.ToWorld(view.ToWindow(point));
    EXPECT_NEAR(back.x, point.x, 0.01f);
    EXPECT_NEAR(back.y, point.y, 0.01f);
    EXPECT_FLOAT_EQ(view.ToWindow(view.centre).y, window.y * 0.75f);
  }
}

std::string Letters(const TextBlock& block) {
  std::string text;
  for (const auto& glyph : block.glyphs) text += static_cast<char>(glyph.code);
  return text;
}

TEST(TextLayout, MarkupAndWhatOnlyLooksLikeIt) {
  TextStyle style;
  auto set = [&](const char* text) {
    return Canvas::LayOut(text, style, Align::Left, 0, 1.1f, 20);
  };
  TextBlock block = set("a[FF0000]b<color=#00ff0080>c</color>d[-]e<size=40>f</size><SIZE=50%>g");
  ASSERT_EQ(Letters(block), "abcdefg");
  EXPECT_EQ(block.glyphs[1].colour, (Colour{1, 0, 0, 1}));
  EXPECT_NEAR(block.glyphs[2].colour.a, 0.5f, 0.01f);
  EXPECT_EQ(block.glyphs[3].colour, (Colour{1, 0, 0, 1}));
  EXPECT_EQ(block.glyphs[4].colour, Colour());
  EXPECT_EQ(block.glyphs[5].scale, 2);
  EXPECT_EQ(block.glyphs[6].scale, 0.5f);
  for (const char* plain : {"[a]", "[12345]", "1<2", "<b", "[GG0000]x", "[", "<color=red>x"}) {
    EXPECT_EQ(Letters(set(plain)), plain);
  }
  EXPECT_EQ(Letters(set("[-]</color>x")), "x");
  EXPECT_EQ(set("\xff\xc0x").glyphs.size(), 3u);  // broken letters show as such
}

TEST(TextLayout, LinesBreakBetweenWords) {
  TextStyle style;
  auto set = [&](const char* text, float width, Align align = Align::Left) {
    return Canvas::LayOut(text, style, align, width);
  };
  EXPECT_EQ(set("one two\nthree", 0).lines, 2);
  EXPECT_EQ(set("", 0).lines, 1);
  TextBlock narrow = set("one two three", set("one two", 0).size.x + 0.01f);
  EXPECT_EQ(narrow.lines, 2);
  EXPECT_EQ(narrow.glyphs[6].position.x, 0);
  EXPECT_GT(set("Extraordinarily", 2).lines, 2);  // a word that is too long breaks anywhere
  EXPECT_EQ(set("abc", 0.01f).lines, 3);
  TextBlock right = set("i\nwide", 0, Align::Right);
  EXPECT_GT(right.glyphs[0].position.x, 1);
  EXPECT_GT(right.glyphs[0].position.y, right.glyphs[1].position.y);
}

TEST(TextLayout, ArabicAndHebrewRunFromTheRight) {
  auto fromTheLeft = [](const std::string& text) {
    TextBlock block = Canvas::LayOut(text, TextStyle(), Align::Left);
    std::ranges::stable_sort(block.glyphs, {}, [](const auto& glyph) { return glyph.position.x; });
    std::string shown;
    for (const auto& glyph : block.glyphs) shown += Encode(glyph.code);
    return shown;
  };
  EXPECT_EQ(fromTheLeft("שלום"), "םולש");
  EXPECT_EQ(fromTheLeft("سلم"), "\ufee2\ufee0\ufeb3") << "joined: the last, a middle, the first";
  EXPECT_EQ(fromTheLeft("لا"), "\ufefb") << "two letters in one sign";
  // Whatever somebody is called, the rest of a sentence stays where it is.
  EXPECT_EQ(fromTheLeft(Format("{0}: {1} (5)", {PlainText("שלום 7!"), PlainText("\u202eHi")})),
            "!7םולש:Hi(5)");
}

}  // namespace
