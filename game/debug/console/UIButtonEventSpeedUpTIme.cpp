/*
 * Changes the game's time scale while a button is held and sets it back to 1 afterwards.
 */
#include "game/debug/console/UIButtonEventSpeedUpTIme.h"

#include <utility>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(UIButtonEventSpeedUpTIme, Component)
void UIButtonEventSpeedUpTIme::Describe(ClassTable<UIButtonEventSpeedUpTIme>& t) {
  using B = UIButtonEventSpeedUpTIme;
  t.Field("timeEffect", &B::timeEffect).Call("ResetTimeScale", &B::ResetTimeScale);
  t.Call("OnPress", &B::OnPress).Call("OnHover", &B::OnHover);
}

void UIButtonEventSpeedUpTIme::OnPress(bool pressed) {
  if (!pressed) return Release();
  const float scales[] = {fastTimeScale, slowTimeScale, pauseTimeScale};
  // During a pause any press resumes normal speed, whatever this button's effect. The array must
  // keep the order of TimeEffect.
  Time::SetScale(Time::Scale() == 0 ? 1 : scales[static_cast<int>(timeEffect)]);
  isHeld_ = true;
}

void UIButtonEventSpeedUpTIme::OnHover(bool hovered) {
  if (!hovered) Release();
}

// In game time, which a pause holds still.
void UIButtonEventSpeedUpTIme::Release() {
  // Letting go, leaving and disabling may follow one another; only the first after a press counts.
  if (!std::exchange(isHeld_, false)) return;
  CancelCalls();
  CallLater("ResetTimeScale", 0.01f);
}

void UIButtonEventSpeedUpTIme::ResetTimeScale() { Time::SetScale(1); }
