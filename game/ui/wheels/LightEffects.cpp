/*
 * Switches a ring of bulbs on and off in repeating shows. A show such as IdleShow sets up timed
 * calls by name through Repeat, and these calls start short routines that switch the bulbs. The
 * two are ended apart: CancelCalls stops further calls but lets a pattern under way run on, while
 * ForceStopAllAnimations ends calls and routines and darkens the ring. A show asked for while the
 * component is disabled is kept in awaited_ until OnEnabled.
 */
#include "game/ui/wheels/LightEffects.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(BaseLightEffects, Component)
void BaseLightEffects::Describe(ClassTable<BaseLightEffects>& t) {
  using L = BaseLightEffects;
  t.Call("PlayIdleAnimations", &L::PlayIdleAnimations)
      .Call("PlaySpinAnimation", &L::PlaySpinAnimation);
  t.Call("ForceStopAllAnimations", &L::ForceStopAllAnimations);
  t.Call("ChangeState", &L::ChangeState).Call("Idle1", &L::Idle1);
}

REGISTER_COMPONENT(LightEffects, BaseLightEffects)
void LightEffects::Describe(ClassTable<LightEffects>& t) {
  using L = LightEffects;
  t.Field("lights", &L::lights).Field("flickerSequenceDelay", &L::flickerSequenceDelay);
  t.Field("evenLightDuration", &L::evenLightDuration)
      .Field("oddLightDuration", &L::oddLightDuration);
  t.Field("fillDelay", &L::fillDelay).Field("spinStateDuration", &L::spinStateDuration);
  t.Field("idleStateDuration1", &L::idleStateDuration1);
  t.Field("idleStateDuration2", &L::idleStateDuration2);
  t.Field("idleAnimChange", &L::idleAnimChange).Field("whatAnimType", &L::whatAnimType);
  t.Field("playOnEnable", &L::playOnEnable);
  t.Call("SetLightAnimation", &L::SetLightAnimation).Call("SetAllLights", &L::SetAllLights);
  t.Call("Idle2", &L::Idle2).Call("SpinAnimation", &L::SpinAnimation);
  t.Call("PlayEvenLights", &L::PlayEvenLights).Call("PlayOddLights", &L::PlayOddLights);
  t.Call("PlayLightFlickerSequenceCW", &L::PlayLightFlickerSequenceCW);
  t.Call("PlayLightFlickerSequenceCWW", &L::PlayLightFlickerSequenceCWW);
  t.Call("PlayFillInOutCW", &L::PlayFillInOutCW).Call("PlayFillInOutCCW", &L::PlayFillInOutCCW);
}

// --- bulbs

int LightEffects::Count() {
  // Once the list is filled, children added later are not picked up.
  if (lights.empty()) lights.assign(Owner()->Children().begin(), Owner()->Children().end());
  return static_cast<int>(lights.size());
}

void LightEffects::AffectLight(int index, bool isActive) {
  if (index >= 0 && index < Count() && lights[index]) lights[index]->SetActive(isActive);
}

void LightEffects::SetAllLights(bool isActive) {
  for (int i = 0; i < Count(); ++i) AffectLight(i, isActive);
}

// --- shows

bool LightEffects::IsAwakeFor(Show show) {
  // There is room for one show, so a later request replaces an earlier one.
  if (!IsEnabled()) awaited_ = show;
  return IsEnabled();
}

void LightEffects::OnEnabled() {
  // Copied first, since ForceStopAllAnimations clears awaited_.
  Show show = awaited_;
  if (!show && playOnEnable) show = &LightEffects::SetLightAnimation;
  ForceStopAllAnimations();
  if (show) (this->*show)();
}

void LightEffects::Run(Routine routine) {
  if (IsEnabled()) Start(std::move(routine));
}

void LightEffects::ForceStopAllAnimations() {
  awaited_ = nullptr;
  CancelCalls();
  StopAll();
  SetAllLights(false);
}

void LightEffects::ChangeState(STATE state) {
  // Must come before the new show: on a sleeping ring it would otherwise wipe the request just
  // stored.
  ForceStopAllAnimations();
  if (state == STATE::IDLE) PlayIdleAnimations();
  if (state == STATE::ACTION) PlaySpinAnimation();
}

void LightEffects::PlayIdleAnimations() {
  if (IsAwakeFor(&LightEffects::PlayIdleAnimations)) Start(IdleShow());
}
Routine LightEffects::IdleShow() {
  for (;;) {
    CancelCalls();
    // CancelCalls does not stop a chase that has begun. Over 10 bulbs at 0.1 it takes 1 second,
    // and waiting that long keeps it out of the blinking.
    if (idleAnimChange) co_await Seconds(flickerSequenceDelay * Count());  // the last chase ends
    idleAnimChange = !idleAnimChange;
    idleAnimChange ? Idle2() : Idle1();
    co_await Seconds(idleAnimChange ? idleStateDuration1 : idleStateDuration2);
  }
}

void LightEffects::PlaySpinAnimation() {
  if (IsAwakeFor(&LightEffects::PlaySpinAnimation)) Start(SpinShow());
}
Routine LightEffects::SpinShow() {
  SpinAnimation();
  co_await Seconds(spinStateDuration);
  CancelCalls();
}

// --- patterns that repeat

void LightEffects::Repeat(const char* pattern, float first, float interval) {
  CancelCall(pattern);
  // With no bulbs the interval SpinAnimation works out would be 0.
  if (Count() > 0) CallEvery(pattern, first, interval);
}

void LightEffects::SetLightAnimation() {
  if (whatAnimType == LightEffectAnimType::Idle1) Idle1();
  if (whatAnimType == LightEffectAnimType::Idle2) Idle2();
  if (whatAnimType == LightEffectAnimType::Spin) SpinAnimation();
}

void LightEffects::Idle1() {
  if (!IsAwakeFor(&LightEffects::Idle1)) return;
  // At 0.2 seconds each, even bulbs light at 0.4, 0.8 and so on, odd ones at 0.6, 1.0 and so on,
  // for 0.2 at a time, so the halves alternate. They keep in step while the two durations are
  // equal.
  Repeat("PlayEvenLights", 2 * evenLightDuration, 2 * evenLightDuration);
  Repeat("PlayOddLights", 2 * oddLightDuration + evenLightDuration, 2 * oddLightDuration);
}

void LightEffects::Idle2() {
  if (!IsAwakeFor(&LightEffects::Idle2)) return;
  // A new chase starts every seven steps, so 21 bulbs have three lights running at once, seven
  // apart.
  Repeat("PlayLightFlickerSequenceCW", 7 * flickerSequenceDelay, 7 * flickerSequenceDelay);
}

void LightEffects::SpinAnimation() {
  if (!IsAwakeFor(&LightEffects::SpinAnimation)) return;
  Repeat("PlayFillInOutCCW", 0, fillDelay * Count() * 2);
}

// --- patterns that run once

void LightEffects::FlashEveryOther(int first, float seconds) {
  for (int i = first; i < Count(); i += 2) Run(AutoToggleLight(i, seconds));
}

Routine LightEffects::AutoToggleLight(int index, float seconds) {
  AffectLight(index, true);
  co_await Seconds(seconds);
  AffectLight(index, false);
}

void LightEffects::PlayLightFlickerSequenceCW() { Run(FlickerSequence(true)); }
void LightEffects::PlayLightFlickerSequenceCWW() { Run(FlickerSequence(false)); }
Routine LightEffects::FlickerSequence(bool clockWise) {
  for (int step = 0; step < Count(); ++step) {
    // The list runs anticlockwise, so clockwise counts down: of 10 bulbs, step 0 is bulb 9.
    co_await AutoToggleLight(Bulb(step, clockWise), flickerSequenceDelay);
  }
}

void LightEffects::PlayFillInOut(bool clockWise) {
  Run(Fill(true, clockWise, 0));
  // With 10 bulbs at 0.2, the first bulb lights at 0 and goes dark at 0.2 * 16 = 3.2 seconds.
  // SpinAnimation starts the next fill at 0.2 * 10 * 2 = 4, while the far bulbs are still going
  // dark.
  Run(Fill(false, clockWise, fillDelay * (Count() + 6)));
}

Routine LightEffects::Fill(bool isActive, bool clockWise, float delay) {
  if (delay > 0) co_await Seconds(delay);
  for (int step = 0; step < Count(); ++step) {
    AffectLight(Bulb(step, clockWise), isActive);
    co_await Seconds(fillDelay);
  }
}
