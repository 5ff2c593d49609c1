/*
 * Pushes made-up events into SDL's queue and checks what the window makes of them, then tries an
 * Onlooker against a desktop with a clock of its own, and the arithmetic of places on screens. The
 * fixture opens a window and empties the queue; its tests then push events and take them all out
 * again, in that order, so that one step can't spill into the next.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include <cmath>

#include "core/Text.h"
#include "runtime/draw/Onlooker.h"
#include "runtime/draw/Window.h"
#include "tests/runtime/draw/ImitatedCard.h"

namespace {

// On a display that nobody sees, with what the system would tell of the player's hands.
class WindowTest : public testing::Test {
 protected:
  WindowTest() {
    std::string error;
    window_ = Window::Open({}, &error);
    if (!window_) ADD_FAILURE() << error;
    // Opening a window brings events of its own, which would otherwise stand in the first answer.
    window_->TakeEvents();
  }

  void Finger(std::uint32_t type, SDL_FingerID finger) {
    SDL_Event event{};
    event.tfinger = {.type = type, .fingerId = finger, .x = 0.5f, .y = 0.25f};
    SDL_PushEvent(&event);
  }
  void Button(std::uint32_t type, std::uint8_t button) {
    SDL_Event event{};
    event.button = {.type = type, .button = button};
    SDL_PushEvent(&event);
  }
  void Key(SDL_Keycode key, SDL_Scancode place, int heldBeside = 0) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym = {place, key, static_cast<std::uint16_t>(heldBeside), 0};
    SDL_PushEvent(&event);
  }

  // Empties the queue and tells what was in it in order, as "down, move, up".
  std::string Heard() {
    std::string heard;
    for (const InputEvent& event : window_->TakeEvents()) {
      if (!heard.empty()) heard += ", ";
      if (event.kind == InputEvent::Kind::PointerDown) heard += "down";
      if (event.kind == InputEvent::Kind::PointerMove) heard += "move";
      if (event.kind == InputEvent::Kind::PointerUp) heard += "up";
      if (event.kind == InputEvent::Kind::KeyDown) {
        heard += Str(event.control ? "Ctrl+" : "", event.shift ? "Shift+" : "", event.key);
      }
    }
    return heard;
  }

  std::unique_ptr<Window> window_;
};

TEST_F(WindowTest, TheFirstFingerIsTheOneThatTouchesAlone) {
  // 107 comes while 7 is down, and 207 while 107 still is, so neither touches alone and both stay
  // unheard. All are up before 8 comes; were one still counted, the second round would hear
  // nothing.
  for (SDL_FingerID finger : {7, 8}) {  // as X11 does, each touch has a new number
    Finger(SDL_FINGERDOWN, finger);
    Finger(SDL_FINGERMOTION, finger);
    Finger(SDL_FINGERDOWN, finger + 100);
    Finger(SDL_FINGERUP, finger);
    Finger(SDL_FINGERDOWN, finger + 200);
    Finger(SDL_FINGERUP, finger + 100);
    Finger(SDL_FINGERUP, finger + 200);
    EXPECT_EQ(Heard(), "down, move, up");
  }
}

TEST_F(WindowTest, OnlyTheLeftButtonPresses) {
  for (std::uint8_t button :
       {SDL_BUTTON_LEFT, SDL_BUTTON_MIDDLE, SDL_BUTTON_RIGHT, SDL_BUTTON_X1, SDL_BUTTON_X2}) {
    Button(SDL_MOUSEBUTTONDOWN, button);
    Button(SDL_MOUSEBUTTONUP, button);
    EXPECT_EQ(Heard(), button == SDL_BUTTON_LEFT ? "down, up" : "");
  }
}

TEST_F(WindowTest, ShortcutsLieWhereTheyDoOnALatinKeyboard) {
  constexpr SDL_Keycode kCyrillicEm = 0x43c;
  // A letter that isn't Latin gives way to the place of its key, V; a Latin one counts as the
  // layout has it, Y on the place of Z.
  Key(kCyrillicEm, SDL_SCANCODE_V, KMOD_LCTRL);
  Key(SDLK_y, SDL_SCANCODE_Z);  // a German keyboard
  Key(SDLK_LEFT, SDL_SCANCODE_LEFT, KMOD_RSHIFT);
  EXPECT_EQ(Heard(), "Ctrl+V, Y, Shift+Left");
}

TEST_F(WindowTest, TellsWhatIsComposedHoweverLong) {
  SDL_version sdl;
  SDL_GetVersion(&sdl);
  if (sdl.patch >= 50) GTEST_SKIP() << "An SDL2 on top of SDL3 takes these events only from SDL3.";
  SDL_Event brief{}, longer{};
  brief.edit = {.type = SDL_TEXTEDITING, .text = "ni"};
  const std::string sentence(90, 'x');
  // The plain event has room for 32 bytes, so 90 letters need the extended one. Its text belongs
  // to whoever takes the event, hence memory from SDL.
  longer.editExt = {.type = SDL_TEXTEDITING_EXT, .text = SDL_strdup(sentence.c_str())};
  SDL_PushEvent(&brief);
  SDL_PushEvent(&longer);
  std::vector<std::string> composed;
  for (const InputEvent& event : window_->TakeEvents()) {
    if (event.kind == InputEvent::Kind::Composing) composed.push_back(event.key);
  }
  EXPECT_EQ(composed, (std::vector<std::string>{"ni", sentence}));
}

// A desktop with a window that draws a picture whenever the last was asked for.
class AskingDesktop {
 public:
  // For how much of the time the window took itself for seen. It looks for news every `pause`.
  double Live(double seconds, double asksAfter, double pause = 0.01) {
    // Time is only counted, not waited for. What the desktop and the onlooker remember stays from
    // call to call.
    int there = 0, all = 0;
    for (const double end = now_ + seconds; now_ < end; now_ += pause, ++all) {
      onlooker_.PassTime(pause);
      if (waits_ && now_ >= shown_ + asksAfter) onlooker_.Hear(), waits_ = false;
      const bool isThere = onlooker_.IsThere();
      there += isThere;
      // No new picture while one waits. Unseen, it draws only when it may be back: that one
      // picture finds out whether the desktop asks again.
      if (waits_ || !(isThere || onlooker_.MayBeBack())) continue;
      onlooker_.StartWaiting();
      shown_ = now_;
      waits_ = true;
    }
    return static_cast<double>(there) / all;
  }

 private:
  Onlooker onlooker_;
  double now_ = 0, shown_ = 0;
  bool waits_ = false;
};

TEST(Onlooker, IsThereWhileTheDesktopSoonAsksForPictures) {
  constexpr struct {
    double asksAfter;
    bool seen;
  } kDesktops[] = {{0.01, true}, {0.5, true}, {1, false}, {INFINITY, false}};
  for (const auto& [asksAfter, seen] : kDesktops) {
    AskingDesktop desktop;
    EXPECT_EQ(desktop.Live(5, 0.01), 1);
    // These two seconds, in which it may notice, are not judged. After them the share must be
    // exactly 1 or 0, so a desktop that asks after a second may not make it flicker.
    desktop.Live(2, asksAfter);
    EXPECT_EQ(desktop.Live(60, asksAfter), seen) << asksAfter;
    desktop.Live(0.1, 0.01);
    EXPECT_EQ(desktop.Live(5, 0.01), 1) << asksAfter;
  }
  EXPECT_EQ(AskingDesktop().Live(9, 0.01, 1.5), 1);  // the game was busy
}

TEST(Window, IsPaintedByAnImitatedCardOnlyForWhoAsks) {
  ImitatedCard::Open();
  auto isPaintedByCard = [](const char* asked) {
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, asked);
    std::string error;
    const auto window = Window::Open({}, &error);
    EXPECT_EQ(error, "");
    return SDL_GL_GetCurrentContext() != nullptr;
  };
  EXPECT_TRUE(isPaintedByCard("opengl"));
  EXPECT_FALSE(isPaintedByCard(""));
}

TEST(WindowPlace, StaysInsideTheScreensThatAreThere) {
  const Rect wide{0, 0, 1920, 1050}, right{1920, 0, 1280, 1024};
  auto moved = [](Rect area, const std::vector<Rect>& screens) {
    WindowPlace place{area};
    place.KeepInside(screens);
    return place.area;
  };
  const Rect onTheRight{2000, 100, 800, 600};
  EXPECT_EQ(moved(onTheRight, {wide, right}), onTheRight);
  // A window that only sticks out is moved, here to 1920 - 800 = 1120. One that is too large is
  // also cut, and 40 of the height stay free: 1050 - 40 = 1010.
  EXPECT_EQ(moved(onTheRight, {wide}), (Rect{1120, 100, 800, 600}));
  EXPECT_EQ(moved({-300, -50, 800, 600}, {wide}), (Rect{0, 0, 800, 600}));
  EXPECT_EQ(moved({0, 0, 3840, 2160}, {wide}), (Rect{0, 0, 1920, 1010}));
  EXPECT_EQ(moved({43, 2, 1280, 720}, {{0, 0, 1366, 724}}), (Rect{43, 0, 1280, 684}));
  EXPECT_EQ(moved(onTheRight, {}), onTheRight);
}

TEST(WindowPlace, FirstSuitsTheScreen) {
  auto first = [](Rect screen) { return WindowPlace::FirstArea({screen, {9000, 0, 640, 480}}); };
  // Centred in what is left when the height is 40 less: (1920 - 1280) / 2 = 320 and (1040 - 720) /
  // 2 = 160.
  EXPECT_EQ(first({0, 0, 1920, 1080}), (Rect{320, 160, 1280, 720}));
  EXPECT_EQ(first({0, 27, 1366, 741}), (Rect{43, 27, 1280, 701}));  // beside a bar at the top
  EXPECT_EQ(first({0, 0, 1024, 600}), (Rect{0, 0, 1024, 560}));
  EXPECT_EQ(first({0, 0, 3840, 2160}), (Rect{640, 340, 2560, 1440}));
  // Two thirds of 3440 are 2293, and 2293 * 9 / 16, cut to a whole number, is 1289.
  EXPECT_EQ(first({0, 0, 3440, 1440}).height, 1289);
}

}  // namespace
