/*
 * Draws frames into a buffer in memory. Begin readies the art and the canvas, Look sets a view on
 * that canvas and hands it out, and End paints the collected list and closes the frame for glyphs
 * and art.
 */
#include "runtime/draw/Screen.h"

#include "runtime/draw/Art.h"
#include "runtime/draw/FrameCanvas.h"
#include "runtime/draw/GlyphSheet.h"
#include "runtime/draw/SoftPainter.h"

Screen::Screen(int width, int height)
    : width_(width),
      height_(height),
      canvas_(std::make_unique<FrameCanvas>()),
      painter_(std::make_unique<SoftPainter>()) {}
Screen::~Screen() = default;

void Screen::Begin(const Colour& background) {
  Art::BeginFrame(WholeView().Scale(), Size());
  canvas_->Begin(width_, height_, background);
}

Canvas& Screen::Look(const View& view) {
  canvas_->Look(view);
  return *canvas_;
}

void Screen::SetWidget(const void* widget) { canvas_->SetWidget(widget); }

void Screen::End() {
  // A new buffer holds nothing of the last frame, so after a change of size the painter must paint
  // all of it. Otherwise it leaves unchanged tiles alone and relies on `pixels_` being untouched.
  const bool isNew = pixels_.width != width_ || pixels_.height != height_;
  if (isNew) pixels_ = Pixels(width_, height_);
  painter_->Paint(canvas_->List(), pixels_.data.data(), width_, isNew);
  FinishFrame();
}

void Screen::FinishFrame() {
  GlyphSheet::EndFrame();
  Art::EndFrame();
}

void Screen::SetStill(bool still) { canvas_->SetExact(still); }

Pixels Screen::Capture() { return pixels_; }
