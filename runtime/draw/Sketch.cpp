/*
 * Records drawing on a canvas of its own and paints it into a picture. Begin sizes the canvas by
 * the current art scale; End paints it and makes the picture the first time, then updates that
 * same one, which the destructor discards.
 */
#include "runtime/draw/Sketch.h"

#include <algorithm>
#include <cmath>

#include "runtime/draw/Art.h"
#include "runtime/draw/FrameCanvas.h"
#include "runtime/draw/SoftPainter.h"

Sketch::Sketch(Vec2 size)
    : size_(size),
      canvas_(std::make_unique<FrameCanvas>()),
      painter_(std::make_unique<SoftPainter>()) {}

Sketch::~Sketch() { picture_.Discard(); }

Canvas& Sketch::Begin() {
  float scale = Art::Scale();
  // Even a size of zero gives one pixel.
  int width = std::max(1, static_cast<int>(std::lround(size_.x * scale)));
  int height = std::max(1, static_cast<int>(std::lround(size_.y * scale)));
  canvas_->Begin(width, height, {0, 0, 0, 0});
  View view{.window = {static_cast<float>(width), static_cast<float>(height)}};
  // Dividing by the view's own scale leaves `scale` as the one that counts, whatever the window's
  // size.
  view.zoom = scale / view.Scale();
  canvas_->Look(view);
  return *canvas_;
}

Picture Sketch::End() {
  const DrawList& list = canvas_->List();
  Pixels pixels(list.width, list.height);
  // The buffer is new at each End, so no tile may be skipped.
  painter_->Paint(list, pixels.data.data(), pixels.width, true);
  if (picture_) {
    picture_.Update(std::move(pixels));
  } else {
    picture_ = Picture::FromPixels(std::move(pixels), size_);
  }
  return picture_;
}
