#include <SDL.h>
#include <dlfcn.h>
#include <gtest/gtest.h>

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <utility>

#include "core/Log.h"
#include "runtime/Preferences.h"
#include "runtime/app/Loop.h"
#include "runtime/app/Pace.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"

namespace {

TEST(Loop, KeepsItsPaceHoweverFewPicturesThereAre) {
  for (int pictures : {144, 60, 24, 8, 5}) {
    Pace pace;
    int steps = 0;
    for (int picture = 0; picture < 10 * pictures; ++picture) steps += pace.Take(1.0 / pictures);
    EXPECT_NEAR(steps, 600, 1) << pictures;
  }
  EXPECT_LE(Pace().Take(3600), 15);  // the computer slept

  Pace pace;
  for (int step = 0; step < 100; ++step) {
    const double toNext = pace.SecondsToNext();
    EXPECT_EQ(pace.Take(toNext - 1e-6), 0);
    EXPECT_EQ(pace.Take(2e-6), 1);
  }
}

// Pays on leaving, as a machine does, and may cause the leaving.
class Guest : public Component {
 public:
  static void Describe(ClassTable<Guest>&) {}
  void OnFrame() override {
    if (auto* go = std::exchange(leave, nullptr)) go();  // a slow picture has many frames
  }
  void OnAppQuit() override { Preferences::Set("paid", Preferences::GetInt("paid") + 1); }
  void (*leave)() = nullptr;
};
REGISTER_COMPONENT(Guest, Component)

// Hides the window, and counts the steps that the next half second brings.
class Hider : public Component {
 public:
  using Clock = std::chrono::steady_clock;
  static void Describe(ClassTable<Hider>&) {}
  void OnFrame() override {
    if (steps++ == 0) {
      for (Uint32 id = 0; id < 100; ++id) {
        if (SDL_Window* window = SDL_GetWindowFromID(id)) SDL_HideWindow(window);
      }
      begun = Clock::now();
    }
    if (Clock::now() - begun > std::chrono::milliseconds(500)) Loop::Quit();
  }
  static inline int steps = 0;
  Clock::time_point begun;
};
REGISTER_COMPONENT(Hider, Component)

TEST(Loop, CreepsBehindAHiddenWindowUnlessALongRunIsUnderWay) {
  auto steps = [] {
    Hider::steps = 0;
    Object::Make("Hider")->Add<Hider>();
    EXPECT_EQ(Loop::Run("Test"), 0);
    return Hider::steps;
  };
  EXPECT_LT(steps(), 10);
  const Loop::FullPace pace;
  EXPECT_GT(steps(), 15);
}

// What X's library does when its server is gone, up to the end of the program.
void LoseDisplay() {
  using Handler = int (*)(void*);
  void* x11 = dlopen("libX11.so.6", RTLD_LAZY);
  auto set = reinterpret_cast<Handler (*)(Handler)>(dlsym(x11, "XSetIOErrorHandler"));
  set(nullptr)(nullptr);
}

TEST(Loop, EndsFromOutsideAsByTheWindowsCross) {
  std::signal(SIGHUP, SIG_DFL);  // the tests themselves may run under nohup
  const std::string file = std::string(std::getenv("HOME")) + "/preferences.db";
  for (auto* leave : {+[] { std::raise(SIGHUP); }, +[] { std::raise(SIGTERM); },
                      +[] { LoseDisplay(), Loop::Quit(); }}) {
    Preferences::Open(file);
    Preferences::Set("paid", 0);
    Object::Make("Guest")->Add<Guest>()->leave = leave;
    EXPECT_EQ(Loop::Run("Test"), 0);
    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetInt("paid"), 1);
  }
}

}  // namespace
