#include "runtime/widgets/Slider.h"

#include <algorithm>
#include <cmath>

#include "runtime/input/Pointer.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(Slider, TapArea)

void Slider::Describe(ClassTable<Slider>& t) {
  t.Field("value", &Slider::Value, &Slider::SetValue);
  t.Field("least", &Slider::least).Field("most", &Slider::most).Field("step", &Slider::step);
  t.Field("rim", &Slider::rim)
      .Field("fill", &Slider::fill)
      .Field("knob", &Slider::knob)
      .Field("onChange", &Slider::onChange);
  t.Call("SetValue", &Slider::SetValue).Call("OnPress", &Slider::OnPress);
  t.Call("OnDrag", &Slider::OnDrag);
}

// Its limits may be set after it.
float Slider::Value() const { return std::clamp(value_, least, std::max(least, most)); }

float Slider::Part() const { return most > least ? (Value() - least) / (most - least) : 0; }

void Slider::SetValue(float value) {
  if (!IsEnabled()) {
    value_ = value;
    return;
  }
  if (step > 0) value = least + std::round((value - least) / step) * step;
  value = std::clamp(value, least, std::max(least, most));
  if (value == value_) return;
  value_ = value;
  Show();
  onChange.Fire();
}

void Slider::OnEnabled() {
  TapArea::OnEnabled();
  Object* below = Owner()->Child("Fill");
  if (!fill && below) fill = below->Get<Sprite>();
  if (!knob) knob = Owner()->Child("Knob");
  Show();
}

void Slider::OnPress(bool pressed) {
  if (pressed) Follow();
  if (knob) Tween::Scale(knob, pressed ? 1.15f : 1.f, 0.15f);
}

void Slider::Follow() {
  Rect area = Area();
  Vec2 at = Owner()->ToLocal(SceneView::ToWorld(Pointer::Position(), this)).XY();
  float way = std::max(1.f, area.width - area.height);
  SetValue(least + (at.x - area.x - area.height / 2) / way * (most - least));
}

void Slider::Show() {
  Rect area = Area();
  if (fill) {
    fill->size = {area.width - 2 * rim, area.height - 2 * rim};
    fill->amount = Part();
  }
  float x = area.x + area.height / 2 + (area.width - area.height) * Part();
  if (knob) knob->SetPosition(Vec2{x, area.Centre().y});
}
