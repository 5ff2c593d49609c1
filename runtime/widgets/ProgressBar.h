#pragma once
// Shows how far something has come: its fill, a sprite below it, glides to the value. That sprite's
// own `fill` says where it grows, also around a circle.
//   <Object name="Level" base="ui/ProgressBar"><ProgressBar value="0.6"/></Object>
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class Sprite;

class ProgressBar : public Component {
 public:
  static void Describe(ClassTable<ProgressBar>& t);

  Ref<Sprite> fill;    // the object Fill below it, unless told otherwise
  Ref<Object> tip;     // moves with the end of the fill: a light, a coin
  float rim = 4;       // by how much the fill is smaller than the picture beside this
  float glide = 0.4f;  // seconds until it is nearly there; 0: at once
  Event onFull;

  float Value() const { return value_; }  // 0 to 1
  void SetValue(float value);
  void Jump(float value);  // without gliding

  void OnEnabled() override { Jump(value_); }
  void OnFrame() override;

 private:
  void Show();
  float value_ = 0, shown_ = 0;
};
