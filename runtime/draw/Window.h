#pragma once
// The game's window. Draws through the graphics card where there is one, else through the
// processor; both look the same.
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "runtime/draw/InputEvent.h"
#include "runtime/draw/Screen.h"
#include "runtime/draw/WindowPlace.h"

class Window : public Screen {
 public:
  struct Options {
    std::string title = "Skarnholt";
    WindowPlace place;  // without an area: as suits the screen
    int leastWidth = 640, leastHeight = 360;
  };
  // None without a display; `error` then says so in one line.
  static std::unique_ptr<Window> Open(const Options& options, std::string* error);
  ~Window() override;

  std::vector<InputEvent> TakeEvents();
  void End() override;  // shows the frame
  Pixels Capture() override;

  void SetTitle(const std::string& title);
  void SetIcon(const Pixels& pixels);
  void Raise();  // as far as the desktop allows
  void SetFullScreen(bool fullScreen);
  bool IsFullScreen() const;
  const WindowPlace& Place() const;  // as the last events left it
  // Neither hidden nor minimised nor on a dark monitor, as far as anybody can tell.
  bool IsSeen() const;
  bool MayHideUnnoticed() const;  // the desktop doesn't tell of all that hides it
  // Whether text comes; if so, where it goes, in pixels from the window's upper left. There an
  // input method shows what there is to choose from.
  void SetTyping(const std::optional<Rect>& place);

 private:
  struct Device;
  explicit Window(std::unique_ptr<Device> device);
  void Measure();
  Vec2 Density() const;  // pixels in a unit of the desktop, by which hands move and windows stand
  void NotePlace();
  std::unique_ptr<Device> device_;
};
