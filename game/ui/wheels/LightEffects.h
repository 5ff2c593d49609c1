#pragma once
// A ring of bulbs, which are objects that are switched on and off: those below it, unless `lights`
// names others. At rest it chases and blinks in turn; while a wheel turns it fills and empties.
//
//   <Object name="Bulbs"><LightEffects/>...</Object>        ring->ChangeState(STATE::ACTION);
//
// What is asked of a ring that sleeps begins when it wakes, so a window may light its rings as it
// opens.
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

NAMED_ENUM(LightEffectsState, IDLE, ACTION, REWARD)
NAMED_ENUM(LightEffectAnimType, Idle1, Idle2, Spin)

// What screens ask of any show of lights.
class BaseLightEffects : public Component {
 public:
  static void Describe(ClassTable<BaseLightEffects>& t);
  using STATE = LightEffectsState;

  virtual void PlayIdleAnimations() {}
  virtual void PlaySpinAnimation() {}
  virtual void ForceStopAllAnimations() {}
  virtual void ChangeState(STATE) {}
  virtual void Idle1() {}
};

class LightEffects : public BaseLightEffects {
 public:
  static void Describe(ClassTable<LightEffects>& t);

  std::vector<Ref<Object>> lights;    // anticlockwise
  float flickerSequenceDelay = 0.1f;  // a step of a chase
  float evenLightDuration = 0.2f, oddLightDuration = 0.2f;
  float fillDelay = 0.2f;
  float idleStateDuration1 = 3, idleStateDuration2 = 3;  // of chasing, of blinking
  float spinStateDuration = 3;
  bool idleAnimChange = false;  // it chased last
  LightEffectAnimType whatAnimType = LightEffectAnimType::Idle1;
  bool playOnEnable = false;  // that one, unless it was asked for another

  // --- shows
  void PlayIdleAnimations() override;
  void PlaySpinAnimation() override;
  void ForceStopAllAnimations() override;
  void ChangeState(STATE state) override;  // dark for a reward

  // --- patterns that repeat
  void SetLightAnimation();  // the one of `whatAnimType`
  void Idle1() override;     // blinks
  void Idle2();              // chases
  void SpinAnimation();      // fills

  // --- patterns that run once, and may overlap
  void PlayEvenLights() { FlashEveryOther(0, evenLightDuration); }
  void PlayOddLights() { FlashEveryOther(1, oddLightDuration); }
  void PlayLightFlickerSequenceCW();
  void PlayLightFlickerSequenceCWW();
  void PlayFillInOut(bool clockWise);
  void PlayFillInOutCW() { PlayFillInOut(true); }
  void PlayFillInOutCCW() { PlayFillInOut(false); }

  void SetAllLights(bool isActive);
  void AffectLight(int index, bool isActive);

  void OnEnabled() override;
  void OnDisabled() override { CancelCalls(); }

 private:
  using Show = void (LightEffects::*)();
  bool IsAwakeFor(Show show);
  int Count();
  int Bulb(int step, bool clockWise) { return clockWise ? Count() - 1 - step : step; }
  void Run(Routine routine);
  void Repeat(const char* pattern, float first, float interval);
  void FlashEveryOther(int first, float seconds);
  Routine AutoToggleLight(int index, float seconds);
  Routine FlickerSequence(bool clockWise);
  Routine Fill(bool isActive, bool clockWise, float delay);
  Routine IdleShow();
  Routine SpinShow();

  Show awaited_ = nullptr;  // begins when it wakes
};
