#pragma once
// A game without a window: an empty scene, preferences in memory, complaints gathered.
#include <gtest/gtest.h>

#include <string>

#include "core/DateTime.h"
#include "core/Log.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Frame.h"

class AppTest : public testing::Test {
 protected:
  AppTest() {
    Frame::Reset();
    Preferences::Open("");
    Log::Quiet(true);
    listener_ = Log::Listen([this](LogLevel level, std::string_view text) {
      if (level != LogLevel::Info) complaints += std::string(text) + "\n";
    });
  }
  ~AppTest() override {
    Frame::Reset();
    Log::Unlisten(listener_);
    Log::Quiet(false);
    SystemClock::Thaw();
  }
  static void Wait(float seconds) { Frame::Step(static_cast<int>(seconds * 60 + 0.5f)); }

  std::string complaints;

 private:
  int listener_;
};
