/*
 * A test starts from a reset Frame with one object, Thing, that carries a Lamp. Log messages other
 * than Info gather in complaints, one to a line.
 */
#pragma once
// Steps the game by hand and gathers what it complains of; one component with something to fade,
// colour and call.
#include <gtest/gtest.h>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Time.h"

class Lamp : public Component {
 public:
  static void Describe(ClassTable<Lamp>& t);
  void Ring() { heard += "ring "; }
  void Take(int number) { heard += Str(number, " "); }

  float alpha = 1;
  Colour colour;
  int level = 0;
  bool lit = false;
  std::string word = "off", heard;
};

class MotionTest : public testing::Test {
 protected:
  MotionTest() {
    Frame::Reset();
    Log::Quiet(true);
    // The listener holds this fixture's address, so the destructor has to take it off again.
    listener_ = Log::Listen([this](LogLevel level, std::string_view text) {
      if (level != LogLevel::Info) complaints += std::string(text) + "\n";
    });
    object = Object::Make("Thing");
    lamp = object->Add<Lamp>();
  }
  ~MotionTest() override {
    Frame::Reset();
    Log::Unlisten(listener_);
    Log::Quiet(false);
  }
  // Sixty frames make a second. The half rounds to the nearest frame, so a product just under 27
  // still gives 27.
  static void Run(float seconds) { Frame::Step(static_cast<int>(seconds * 60 + 0.5f)); }

  Object* object;
  Lamp* lamp;
  std::string diary, complaints;

 private:
  int listener_;
};
