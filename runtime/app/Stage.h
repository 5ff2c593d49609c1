#pragma once
// The game without a window, for tests and pictures: load something, let time pass, tap, look.
//
//   Stage stage;
//   stage.Make("ui/Window");
//   stage.Step(30);
//   stage.Tap("Close");
//   EXPECT_EQ(stage.Read("Title"), "Settings");
//   stage.Save("settings.png");
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "runtime/math/Geometry.h"

class Object;
class Screen;

class Stage {
 public:
  explicit Stage(int width = 1280, int height = 720);
  ~Stage();  // ends all scenes and forgets the preferences
  Stage(const Stage&) = delete;
  Stage& operator=(const Stage&) = delete;

  Object* Make(std::string_view templatePath);
  void OpenScene(std::string_view name);
  void Resize(int width, int height);

  void Step(int frames = 1);
  void Wait(float seconds) { Step(static_cast<int>(seconds * 60 + 0.5f)); }
  // False when it didn't come true within that much game time.
  bool WaitUntil(const std::function<bool()>& condition, float seconds = 10);

  // By name or path; the first active one. A tap goes where a finger would, so it fails when
  // something else lies on top.
  Object* Find(std::string_view name) const;
  // Waits a moment for what still slides in.
  bool Tap(std::string_view name);
  bool Tap(Object* object);
  void Drag(Vec2 fromWorld, Vec2 toWorld, int frames = 10);
  void Press(std::string_view key);
  std::string Read(std::string_view name) const;  // the text that it shows

  bool Save(const std::string& png);
  // Warnings and errors since the last call.
  std::string Complaints();

 private:
  std::unique_ptr<Screen> screen_;
  std::string complaints_;
  int listener_;
};
