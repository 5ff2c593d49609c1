#include "runtime/widgets/ProgressBar.h"

#include <algorithm>
#include <cmath>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ProgressBar, Component)

void ProgressBar::Describe(ClassTable<ProgressBar>& t) {
  t.Field("value", &ProgressBar::Value, &ProgressBar::SetValue).Field("glide", &ProgressBar::glide);
  t.Field("rim", &ProgressBar::rim)
      .Field("fill", &ProgressBar::fill)
      .Field("tip", &ProgressBar::tip);
  t.Field("onFull", &ProgressBar::onFull);
  t.Call("SetValue", &ProgressBar::SetValue).Call("Jump", &ProgressBar::Jump);
}

void ProgressBar::SetValue(float value) { value_ = std::clamp(value, 0.f, 1.f); }

void ProgressBar::Jump(float value) {
  SetValue(value);
  shown_ = value_;
  Show();
}

void ProgressBar::OnFrame() {
  if (shown_ == value_) return;
  // Nine tenths of the way in the time that it was given.
  float part = glide > 0 ? 1 - std::pow(0.1f, Time::Delta() / glide) : 1;
  shown_ = Lerp(shown_, value_, part);
  bool arrived = std::abs(shown_ - value_) < 0.001f;
  if (arrived) shown_ = value_;
  Show();
  if (arrived && value_ == 1) onFull.Fire();
}

void ProgressBar::Show() {
  if (!fill) {
    Object* child = Owner()->Child("Fill");
    fill = child ? child->Get<Sprite>() : nullptr;
    if (!fill) return;
  }
  if (Sprite* trough = Get<Sprite>()) fill->size = trough->Size() - Vec2{2 * rim, 2 * rim};
  fill->amount = shown_;
  if (!tip) return;
  Rect area = fill->Area();
  float end = area.x + area.height / 2 + (area.width - area.height) * shown_;
  tip->SetWorldPosition(fill->Owner()->ToWorld(Vec2{end, area.Centre().y}));
}
