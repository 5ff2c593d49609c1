#include "runtime/widgets/TextureView.h"

#include <cmath>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(TextureView, Sprite)

void TextureView::Describe(ClassTable<TextureView>& t) {
  t.Field("part", &TextureView::part).Field("scroll", &TextureView::scroll);
  t.Field("tiles", &TextureView::tiles);
}

void TextureView::Draw(Canvas& canvas) {
  ::Picture picture = Shown();
  if (!picture) return;
  if (scroll != Vec2()) {
    auto passed = static_cast<float>(std::min(1.0, Time::Now() - last_));
    last_ = Time::Now();
    part.x = std::fmod(part.x + scroll.x * passed, 1.f);
    part.y = std::fmod(part.y + scroll.y * passed, 1.f);
  }
  Frame frame = InUnits();
  Rect shown = part;
  if (tiles) {
    shown.width = frame.area.width / picture.Size().x;
    shown.height = frame.area.height / picture.Size().y;
  }
  canvas.Draw(picture, frame.place, frame.area, {colour, blend}, shown);
}
