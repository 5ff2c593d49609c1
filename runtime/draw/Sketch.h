#pragma once
// A picture that the game draws itself: a scene that stands still behind moving things, a ticket to
// scratch, a photograph in a frame. Use its picture like any other; it goes with the sketch.
#include <memory>

#include "runtime/draw/Picture.h"

class Canvas;
class FrameCanvas;
class SoftPainter;

class Sketch {
 public:
  explicit Sketch(Vec2 size);  // units; its middle is 0, 0
  ~Sketch();
  Sketch(const Sketch&) = delete;
  Sketch& operator=(const Sketch&) = delete;

  Canvas& Begin();  // clear
  Picture End();
  Picture Shown() const { return picture_; }

 private:
  Vec2 size_;
  Picture picture_;
  std::unique_ptr<FrameCanvas> canvas_;
  std::unique_ptr<SoftPainter> painter_;
};
