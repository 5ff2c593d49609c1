#pragma once
// Moves the ProgressBar beside it to a value, first running up to full once for each level gained:
//
//   slider->SetSliderValue(0.3f, 2, Owner());      hears "OnMaxUpReached" twice,
//                                                  then "OnProgressTweenComplete"
//
// Downwards, or while it is hidden, it jumps, and nobody is told.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class SliderParticleEffect;

class SmoothUISlider : public Component {
 public:
  static void Describe(ClassTable<SmoothUISlider>& t);

  // True when a move has begun. Without `callBackTo`, the last one is told.
  bool SetSliderValue(float toValue, int maxUpTimes = 0, Object* callBackTo = nullptr);
  void SetSlider(float value);  // at once
  float sliderValue() const { return target_; }
  float GetSliderTimeTotal() const { return sliderTimeTotal; }  // of the last move

  float sliderTime = 2;   // for a full bar
  float minimumTime = 1;  // of the first and the last stretch
  float minSliderValue = 0.001f;
  Ref<SliderParticleEffect> sliderParticleEffect;
  Ref<Object> sendMaxUpCallBackTo;
  bool debug = false;

  void OnDisabled() override;

 private:
  bool IsShown() const;
  void Move(int maxUpTimes);
  void Show(float value);
  void Tell(const char* message);

  float target_ = 0, previousSliderValue = 0, sliderTween = 0, sliderTimeTotal = 0;
};
