#pragma once
// Lets the symbol of a win box dance: out from the middle of the reels and larger, in a short burst
// when it wins, more gently when its win has its turn.
#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/motion/Curve.h"
#include "runtime/scene/Component.h"

NAMED_ENUM(HighlightStyle, None = 0, ScaleUp = 1, ScaleUpDown = 2)

class SymbolHighlightScaleAnimation : public Component {
 public:
  static void Describe(ClassTable<SymbolHighlightScaleAnimation>& t);

  // For all boxes, as their look says (WinBoxFXDefinition).
  static inline HighlightStyle highlightStyleOption = HighlightStyle::ScaleUpDown;
  static inline bool scaleWhileCyclingOption = false, scaleOnWinOption = false;
  static inline float winBurstScale = 0, winBurstDuration = 0.3f;
  static inline float lineCycleScale = 0.05f, lineCycleDuration = 0.5f;
  static inline float staggerAnimDelay = 0.2f;  // for each reel further to the right

  Curve winScaleUpCurve, winScaleUpDownCurve, lineCycleScaleUpCurve, lineCycleScaleUpDownCurve;

  SymbolHighlightScaleAnimation();
  void SetReel(int reelNum, int rowNum, float popoutEffectMultiplier);
  void Play(bool winBurst);

  void OnCreated() override;
  void OnEnabled() override;

 private:
  Routine Animate(Curve curve, float scale, float seconds);
  void Show(float amount, float scale);

  RoutineHandle running_;
  Vec3 originalPosition_, originalScale_, popoutOffset_;
  int reelNumber_ = 0;
};
