#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>
#include <thread>

#include "runtime/Cache.h"
#include "runtime/Resources.h"
#include "runtime/draw/Art.h"
#include "runtime/draw/ArtSource.h"
#include "runtime/draw/Canvas.h"
#include "runtime/draw/Screen.h"
#include "runtime/draw/Sketch.h"

namespace fs = std::filesystem;

namespace {

// Art of its own in a folder that goes with the test.
class ArtTest : public testing::Test {
 protected:
  ArtTest() {
    static int count = 0;
    folder_ =
        fs::path(testing::TempDir()) / ("art" + std::to_string(getpid()) + std::to_string(++count));
    set_ = "set" + std::to_string(count);
    Write(set_ + "/box.svg", Box("red", 10));
    Write("other" + set_ + "/box.svg", Box("blue", 10));
    Write("other" + set_ + "/only.svg", Box("lime", 10));
    Resources::SetRoot(folder_);
    cache_ = Cache::SetFolder(folder_ / "cache");
    Art::WaitAtMost(std::chrono::minutes(1));
    Art::BeginFrame(1);
  }
  ~ArtTest() override {
    Resources::SetRoot(root_);
    Cache::SetFolder(cache_);
    fs::remove_all(folder_);
  }
  static std::string Box(const std::string& colour, int size) {
    std::string side = std::to_string(size);
    return "<svg width='" + side + "' height='" + side + "'><rect width='100' height='100' fill='" +
           colour + "'/></svg>";
  }
  void Write(const std::string& below, const std::string& text) {
    fs::create_directories((folder_ / "art" / below).parent_path());
    std::ofstream(folder_ / "art" / below) << text;
  }
  // The middle of the screen, with the picture over it.
  static std::uint32_t Show(Picture picture) {
    Screen screen(192, 108);
    screen.SetStill(true);
    screen.Begin({0, 0, 0, 1});
    screen.Look(screen.WholeView()).Draw(picture, {}, {-200, -200, 400, 400}, {});
    screen.End();
    return screen.Capture().Row(54)[96];
  }

  fs::path folder_;
  std::string root_ = Resources::Root(), cache_, set_;
};

TEST_F(ArtTest, StandInChangesEverySpriteThatWasTaken) {
  Atlas* atlas = Atlas::Find(set_);
  Atlas* other = Atlas::Find("other" + set_);
  ASSERT_TRUE(atlas && other);
  Picture box = atlas->Get("box");
  EXPECT_EQ(Show(box), 0xffff0000u);
  EXPECT_FALSE(atlas->Has("only"));
  atlas->StandIn(other);
  EXPECT_EQ(Show(box), 0xff0000ffu);
  EXPECT_TRUE(atlas->Has("only"));
  Picture only = atlas->Get("only");
  EXPECT_EQ(Show(only), 0xff00ff00u);
  atlas->StandIn(nullptr);
  EXPECT_EQ(Show(box), 0xffff0000u);
  EXPECT_EQ(Show(only), 0xff000000u);
}

TEST_F(ArtTest, ACopyOfADiscardedPictureIsNobodyElses) {
  const std::uint8_t red[] = {255, 0, 0, 255}, blue[] = {0, 0, 255, 255};
  Picture first = Picture::FromPixels(1, 1, red), copy = first;
  first.Discard();
  Picture second = Picture::FromPixels(1, 1, blue);
  EXPECT_EQ(Show(copy), 0xff000000u);
  copy.Discard();
  EXPECT_EQ(Show(second), 0xff0000ffu);
}

TEST_F(ArtTest, BeyondItsBudgetArtForgetsTheOldestFirst) {
  Cache::SetFolder("");
  auto isKept = [](Picture picture) { return Art::Show(picture, 1).image != nullptr; };
  auto wait = [](int frames) {
    while (frames-- > 0) Art::EndFrame();
  };
  std::vector<Picture> pictures;
  Art::BeginFrame(1);
  for (int i = 0; i < 5; ++i) Write(set_ + "/" + std::to_string(i) + ".svg", Box("red", 2100));
  for (int i = 0; i < 5; ++i) {  // 18 MB each
    pictures.push_back(Picture::Find(set_ + "/" + std::to_string(i)));
    Art::Show(pictures.back(), 1, Art::Patience::ForExact);
    wait(200);
  }
  Art::ShowLate(true);
  EXPECT_TRUE(isKept(pictures[2]));
  EXPECT_FALSE(isKept(pictures[1]));
  Art::ShowLate(false);
  Art::Prepare({});
}

TEST_F(ArtTest, WhatAWindowBringsNeverHoldsUpAFrameButItsGround) {
  Write(set_ + "/window.svg", Box("red", 40));
  Write(set_ + "/symbol.svg", Box("blue", 40));
  Write(set_ + "/ground.svg", Box("green", 40));
  auto shows = [&](const char* name) {
    return Art::Show(Picture::Find(set_ + name), 1).image != nullptr;
  };
  Art::BeginFrame(1);
  Art::ShowLateBriefly();
  EXPECT_FALSE(shows("/window"));
  EXPECT_TRUE(Art::Show(Picture::Find(set_ + "/ground"), 1, Art::Patience::ForAny).image);
  Art::Prepare({});
  EXPECT_TRUE(shows("/window"));
  for (int frame = 0; frame < 30; ++frame) Art::EndFrame();
  EXPECT_TRUE(shows("/symbol"));
}

TEST_F(ArtTest, AFileThatPromisesTooManyPixelsIsNotUnpacked) {
  EXPECT_TRUE(Pixels::Decode(Pixels(4096, 16).Pack()));
  EXPECT_FALSE(Pixels::Decode(Pixels(4097, 4096).Pack()));
  EXPECT_TRUE(Pixels::Load(root_ + "/readme.jpg"));
  for (const char* other : {"", "\xff\xd8\xff", "<svg width='30000' height='30000'></svg>"}) {
    EXPECT_FALSE(Pixels::Decode(other)) << other;
  }
}

TEST(Pixels, PackedComeBackAndDamagedOnesDont) {
  Pixels pixels(3, 2);
  pixels.data = {0xff102030, 0x80402010, 0, 0x01010101, 0x7f7f0000, 0xffffffff};
  std::string packed = pixels.Pack();
  Pixels back = Pixels::Unpack(packed);
  EXPECT_EQ(back.width, 3);
  EXPECT_EQ(back.data, pixels.data);
  EXPECT_FALSE(Pixels::Unpack(packed.substr(0, packed.size() / 2)));
  EXPECT_FALSE(Pixels::Unpack("no picture"));
  EXPECT_FALSE(Pixels::Unpack({}));
}

TEST_F(ArtTest, PiecesVariantsAndBrokenTexts) {
  Write("pieces/tile.svg",
        "<svg width='10' height='10' data-ink='lime'>"
        "<rect width='10' height='10' fill='{ink}'/></svg>");
  Write("pieces/dark.svg",
        "<svg width='{width}' height='{height}'>{picture}"
        "<rect width='50%' height='100%' x='25%' fill='black'/></svg>");
  Write("variants.json", R"({" DARK": {"piece": "dark"}})");
  Write(set_ + "/atlas.json", R"({"a": {"piece": "tile"}, "b": {"piece": "tile", "ink": "red"},
                                 "c": {"piece": "none"}, "d\"<": {"piece": "tile", "ink": "\"/><"}})");
  Write(set_ + "/broken.svg", "<svg><rect");
  Resources::Forget();
  Atlas* atlas = Atlas::Find(set_);
  EXPECT_EQ(Show(atlas->Get("a")), 0xff00ff00u);
  EXPECT_EQ(Show(atlas->Get("b")), 0xffff0000u);
  EXPECT_TRUE(atlas->Has("b DARK"));
  EXPECT_EQ(Show(atlas->Get("b DARK")), 0xff000000u);
  EXPECT_FALSE(atlas->Has("e DARK"));
  Art::Prepare({set_ + "/* DARK"});
  for (const char* bad : {"c", "d\"<", "broken", "missing"}) Show(atlas->Get(bad));  // no crash
}

TEST_F(ArtTest, OneEntryDealsValuesFromTheEndAndSumsAreReckoned) {
  Write("pieces/dealt.svg",
        "<svg width='{side/2+5}' height='10' data-side='10' data-ink='red|lime|blue'>"
        "<rect width='99' height='10' fill='{ink}'/></svg>");
  Write(set_ + "/atlas.json", R"({"a,b,c,d": {"piece": "dealt", "side": "30|50"}})");
  Resources::Forget();
  Atlas* atlas = Atlas::Find(set_);
  EXPECT_EQ(atlas->Names(), (std::vector<std::string>{"a", "b", "box", "c", "d"}));
  for (auto [name, colour, width] : {std::tuple{"a", 0xffff0000u, 20.f},
                                     {"b", 0xffff0000u, 20.f},
                                     {"c", 0xff00ff00u, 20.f},
                                     {"d", 0xff0000ffu, 30.f}}) {
    EXPECT_EQ(Show(atlas->Get(name)), colour) << name;
    EXPECT_EQ(atlas->Get(name).Size().x, width) << name;
  }
}

TEST_F(ArtTest, LetteringFillsItsBoxAndStaysInside) {
  for (std::string text : {"I", "A very long name", "Two/lines"}) {
    ArtSource art{.svg =
                      "<svg><lettering font='Lato-Black' box='20 10 60 30' stretch='99' "
                      "arch='.3' text='" +
                      text + "'/></svg>",
                  .size = {100, 50}};
    Pixels pixels = art.Draw(100, 50, nullptr);
    int left = 100, right = 0, top = 50, bottom = 0;
    for (int y = 0; y < pixels.height; y++) {
      for (int x = 0; x < pixels.width; x++) {
        if (pixels.Row(y)[x] == 0) continue;
        left = std::min(left, x), right = std::max(right, x + 1);
        top = std::min(top, y), bottom = std::max(bottom, y + 1);
      }
    }
    for (auto [is, wanted] : {std::pair{left, 20}, {right, 80}, {top, 10}, {bottom, 40}}) {
      EXPECT_NEAR(is, wanted, 1) << text;
    }
  }
}

TEST_F(ArtTest, PreparedOnAllCores) {
  std::vector<std::string> names;
  for (int i = 0; i < 40; i++) {
    std::string name = set_ + "/p" + std::to_string(i);
    Write(name + ".svg", Box("#0000" + std::to_string(10 + i), 30));
    names.push_back(name);
  }
  Art::Prepare(names);
  EXPECT_EQ(Art::Waiting(), 0);
  EXPECT_EQ(Show(Picture::Find(names[5])), 0xff000015u);
}

TEST_F(ArtTest, DrawnAnewForAnotherWindowOnceItsSizeIsSteady) {
  Picture box = Picture::Find(set_ + "/box");
  auto width = [&](float scale) {
    Art::BeginFrame(scale);
    int width = Art::Show(box, scale).image->pixels.width;
    Art::EndFrame();
    return width;
  };
  EXPECT_EQ(width(4), 40);
  Art::Prepare({});  // waits until nobody draws

  for (int i = 0; i < 50; i++) EXPECT_EQ(width(4 + i * 0.1f), 40);  // while it is being resized
  EXPECT_EQ(Art::Waiting(), 0);
  for (int i = 0; i < 2000 && width(9) != 90; i++)
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  EXPECT_EQ(width(9), 90);
  for (int i = 0; i < 2000 && width(12) != 120; i++) {
    Art::EndFrame();  // in its place another one shows, as in a moving picture
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(width(12), 120);
}

TEST_F(ArtTest, InALargeWindowPicturesShowSmallUntilTheSharpOnesAreDrawn) {
  Write(set_ + "/symbol.svg", Box("red", 300));
  const Picture symbol = Picture::Find(set_ + "/symbol");
  auto frame = [&](float pulse) {
    Art::BeginFrame(2, {3840, 2160});
    const Image* image = Art::Show(symbol, 2 * pulse).image;
    Art::EndFrame();
    return image ? image->pixels.width : 0;
  };
  auto prepare = [&] {
    Art::BeginFrame(2, {3840, 2160});
    Art::PrepareLater({set_ + "/symbol"});
    while (Art::Waiting() > 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Art::EndFrame();
  };
  prepare();
  EXPECT_EQ(frame(1), 200);
  for (int i = 0; i < 2000 && frame(1 + 0.1f * static_cast<float>(i % 5)) != 600; ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  EXPECT_EQ(frame(1), 600);
  while (Art::Drawing() > 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  for (int i = 0; i < 100; ++i) {
    frame(1.1f + 0.1f * static_cast<float>(i % 5));
    EXPECT_EQ(Art::Drawing(), 0);  // it has what it can get
  }

  for (int i = 0; i < 4000; ++i) Art::EndFrame();  // forgotten
  prepare();
  EXPECT_EQ(frame(1), 600);  // from the cache
}

TEST_F(ArtTest, InALargeWindowOnlyWhatShowsBecomesSharpAndAtThatSizeAlone) {
  std::vector<Picture> pictures;
  for (int i = 0; i < 20; ++i) {
    const std::string name = set_ + "/p" + std::to_string(i);
    Write(name + ".svg", Box("red", 300));
    pictures.push_back(Picture::Find(name));
  }
  auto frame = [&](std::size_t shown) {
    Art::BeginFrame(2, {3840, 2160});
    int width = 0;
    for (std::size_t i = 0; i < shown; ++i) {
      if (const Image* image = Art::Show(pictures[i], 2.2f).image) width = image->pixels.width;
    }
    Art::EndFrame();
    return width;
  };
  for (int i = 0; i < 10; ++i) frame(pictures.size());
  for (int i = 0; i < 70; ++i) frame(0);
  EXPECT_LE(Art::Drawing(), 1);  // one was begun
  std::set<int> widths;
  for (int i = 0; i < 2000 && !widths.contains(660); ++i) {
    widths.insert(frame(1));
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(widths, (std::set{200, 660}));
}

TEST_F(ArtTest, ALargePictureHasNoSeams) {
  const ArtSource art{.svg =
                          "<svg><filter id='soft' x='-1' y='-1' width='3' height='3'>"
                          "<feGaussianBlur stdDeviation='12'/></filter>"
                          "<circle cx='750' cy='750' r='500' filter='url(#soft)'/></svg>",
                      .size = {1500, 1500}};
  const Pixels pixels = art.Draw(1500, 1500, nullptr);
  int most = 0;  // by which its quarters differ
  for (int y = 0; y < 750; ++y) {
    for (int x = 0; x < 750; ++x) {
      const int alpha = pixels.Row(y)[x] >> 24;
      for (std::uint32_t other : {pixels.Row(y)[1499 - x], pixels.Row(1499 - y)[x]})
        most = std::max(most, std::abs(alpha - static_cast<int>(other >> 24)));
    }
  }
  EXPECT_LE(most, 3);
}

TEST_F(ArtTest, ABackgroundIsDrawnOnceAsLargeAsTheWindow) {
  Write(set_ + "/ground.svg", Box("green", 2560));
  Art::BeginFrame(1, {1920, 1080});
  Art::PrepareLater({set_ + "/ground"});
  const Picture ground = Picture::Find(set_ + "/ground");
  const Image* first = Art::Show(ground, 0.75f, Art::Patience::ForAny).image;
  ASSERT_TRUE(first);
  EXPECT_EQ(first->pixels.width, 1920);
  for (int frame = 0; frame < 30; ++frame) Art::EndFrame();
  EXPECT_EQ(Art::Show(ground, 0.75f).image, first);
}

TEST_F(ArtTest, SketchIsAPictureThatChanges) {
  Sketch sketch({100, 100});
  sketch.Begin().Draw(Picture::Find(set_ + "/box"), {}, {-50, -50, 100, 100}, {});
  Picture shown = sketch.End();
  EXPECT_EQ(Show(shown), 0xffff0000u);
  sketch.Begin().Draw(Picture::Plain(), {}, {-50, -50, 100, 100}, {.colour = {0, 1, 0, 1}});
  EXPECT_EQ(sketch.End(), shown);
  EXPECT_EQ(Show(shown), 0xff00ff00u);
}

}  // namespace
