#pragma once
// Where frames are drawn. This one is a picture in memory: it needs no display, and tests and still
// pictures use it. A Window shows its frames.
//
//   screen.Begin();
//   Canvas& canvas = screen.Look(view);  // once for each camera, the rearmost first
//   ...
//   screen.End();
#include <memory>
#include <string>

#include "runtime/draw/Pixels.h"
#include "runtime/draw/View.h"

class Canvas;
class FrameCanvas;
class SoftPainter;

class Screen {
 public:
  Screen(int width, int height);  // pixels
  virtual ~Screen();
  Screen(const Screen&) = delete;
  Screen& operator=(const Screen&) = delete;

  Vec2 Size() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
  View WholeView() const { return {.window = Size()}; }

  void Begin(const Colour& background = {0.04f, 0.01f, 0.12f, 1});
  Canvas& Look(const View& view);
  // Whose turn it is to draw. By it, what it draws is known again in the next frame.
  void SetWidget(const void* widget);
  virtual void End();

  // A still waits until each picture and letter is drawn at the very size in which it shows.
  void SetStill(bool still);
  // The last frame.
  virtual Pixels Capture();
  bool SavePng(const std::string& path) { return Capture().SavePng(path); }

 protected:
  void Resize(int width, int height) { width_ = width, height_ = height; }
  FrameCanvas& Frame() { return *canvas_; }
  SoftPainter& Painter() { return *painter_; }
  void FinishFrame();  // after it was painted

 private:
  int width_, height_;
  std::unique_ptr<FrameCanvas> canvas_;
  std::unique_ptr<SoftPainter> painter_;
  Pixels pixels_;
};
