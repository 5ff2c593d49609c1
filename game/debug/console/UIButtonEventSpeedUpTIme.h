#pragma once
// While its button is held the game runs fast or slowly. A pause lasts until the next press of any
// such button.
#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

NAMED_ENUM(TimeEffect, SpeedUp, SlowDown, Pause)

class UIButtonEventSpeedUpTIme : public Component {
 public:
  static void Describe(ClassTable<UIButtonEventSpeedUpTIme>& t);

  static inline float fastTimeScale = 8, slowTimeScale = 0.2f, pauseTimeScale = 0;
  TimeEffect timeEffect = TimeEffect::SpeedUp;

  void OnPress(bool pressed);
  void OnHover(bool hovered);
  void OnDisabled() override { Release(); }

 private:
  void Release();
  void ResetTimeScale();

  bool isHeld_ = false;
};
