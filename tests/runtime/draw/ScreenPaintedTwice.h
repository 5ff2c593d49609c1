#pragma once
// A screen whose every frame is painted wholly anew, too: what was left standing must be the same.
#include <gtest/gtest.h>

#include "runtime/draw/FrameCanvas.h"
#include "runtime/draw/Screen.h"
#include "runtime/draw/SoftPainter.h"

class ScreenPaintedTwice : public Screen {
 public:
  using Screen::Resize;
  using Screen::Screen;

  void End() override {
    const DrawList& list = Frame().List();
    Pixels whole(list.width, list.height);
    painter_.Paint(list, whole.data.data(), whole.width, true);
    Screen::End();
    wrong += whole.data != Capture().data;
    ++frames;
  }
  int frames = 0, wrong = 0;

 private:
  SoftPainter painter_;
};
