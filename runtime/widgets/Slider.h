#pragma once
// A value that the player drags, from `least` to `most`, in steps where there are some.
//   <Object name="Music" base="ui/Slider">
//     <Slider value="0.8" onChange="#Settings.TakeMusic"/></Object>
#include "runtime/scene/Event.h"
#include "runtime/widgets/TapArea.h"

class Sprite;

class Slider : public TapArea {
 public:
  static void Describe(ClassTable<Slider>& t);

  float least = 0, most = 1, step = 0;
  float rim = 4;     // by how much the fill is smaller than the picture beside this
  Ref<Sprite> fill;  // the objects Fill and Knob below it, unless told otherwise
  Ref<Object> knob;
  Event onChange;  // by the player or by code

  float Value() const;
  void SetValue(float value);
  float Part() const;  // 0 to 1

  void OnEnabled() override;
  void OnPress(bool pressed);
  void OnDrag(Vec2) { Follow(); }

 private:
  void Follow();
  void Show();
  float value_ = 0;
};
