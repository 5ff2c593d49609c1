#pragma once
// Long Fuse Circus. The meter of the fuse machine above the reels, in five looks. A level names the
// template of one in its AdditionalMachineUI. They only show the machine's counters: a marker
// travels after each spin that burnt some steps, and at the end the look's own explosion opens
// (FuseExplosions.cpp).
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "runtime/math/Geometry.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Routine.h"

class Label;
class Panel;
class SpritesheetAnimation;

// A spark eats a wavy fuse from the right.
class DidedezoReruvFuseEffect : public Component {
 public:
  static void Describe(ClassTable<DidedezoReruvFuseEffect>& t);

  int fuseProgress = 0;  // as last shown
  int fuseLength = 52;
  bool inFreespins = false;
  float incrementTime = 1;  // of a movement
  Ref<Object> thumb, progressEffect, container;
  Ref<Panel> mask;  // its cut-out travels too
  Ref<Label> countLabel;
  std::vector<int> yTransitionPoints{21, 13, 8, 0, -5, -11, -16, -12, -6, 0, 6, 14};

  float CalculateYPosition(int progress) const;

  void OnCreated() override;
  void OnStart() override { Setup(); }

 protected:
  virtual void InitialSetup();
  virtual void Setup();  // an empty meter
  virtual void TriggerFreespinsAnimation() { Explode("DidedezoReruvExplosion", 0.5f); }
  virtual Vec2 ThumbTarget() const;
  virtual void PlaceThumb(Vec2 at);
  virtual void SetMoving(bool /*moving*/) {}

  void Explode(const std::string& window, float fadeSeconds);

  Vec2 initialThumbTransform;
  Rect clippingInitialDimesions;
  float incrementPerTick = 0, clippingIncrementPerTick = 0;  // to the left

 private:
  void OnSpinEnded();
  void OnFreeSpinsStart();
  void DidedezoReruvPostSpinAnimations();
  void ProgressTheBar();
  Routine MoveTo(Vec2 target);
  void ShowCount();

  RoutineHandle movement_;
};

// Oil rises through a straight pipe from the left.
class ZazUravedFuseEffect : public DidedezoReruvFuseEffect {
 protected:
  void InitialSetup() override;
  void Setup() override;
  void TriggerFreespinsAnimation() override;
  Vec2 ThumbTarget() const override;
};

// The base of the looks in which a creature draws a bar behind it, and has no cut-out.
class TrailingFuseEffect : public DidedezoReruvFuseEffect {
 public:
  static void Describe(ClassTable<TrailingFuseEffect>& t);
  Ref<Object> fillBar;  // one unit large
  float fillBarHeight = 35;

 protected:
  void Setup() override;
  Vec2 ThumbTarget() const override;
  void PlaceThumb(Vec2 at) override;
};

// A bird flies, and blinks now and then.
class BrisalineFuseEffect : public TrailingFuseEffect {
 public:
  static void Describe(ClassTable<BrisalineFuseEffect>& t);
  Ref<SpritesheetAnimation> flyingAnimation, blink;

 protected:
  void InitialSetup() override;
  void TriggerFreespinsAnimation() override { Explode("BrisalineExplosion", 1); }
  void SetMoving(bool moving) override;

 private:
  void blinkAnimPlay();
};

// A seal paddles.
class ZeruziVaradiFuseEffect : public TrailingFuseEffect {
 public:
  static void Describe(ClassTable<ZeruziVaradiFuseEffect>& t);
  Ref<SpritesheetAnimation> paddleAnimation;

 protected:
  void TriggerFreespinsAnimation() override { Explode("ZeruziVaradiExplosion", 1); }
  void SetMoving(bool moving) override;
};

// A mouse nibbles its way, and blinks while it waits.
class VuvuvOzivFuseEffect : public TrailingFuseEffect {
 public:
  static void Describe(ClassTable<VuvuvOzivFuseEffect>& t);
  Ref<Object> blink, mouthClose;

  void OnEnabled() override { CallEvery("BlinkWhileWaiting", 10, 10); }
  void OnDisabled() override { CancelCalls(); }

 protected:
  void TriggerFreespinsAnimation() override { Explode("VuvuvOzivExplosion", 1); }
  void SetMoving(bool moving) override;

 private:
  void BlinkWhileWaiting();
  Routine MouseBlink(float seconds);
  Routine MouseNom();

  bool isMoving_ = false;
  RoutineHandle nibbling_;
};

inline constexpr Notice<> kDidedezoReruvPostSpinAnimations{"DidedezoReruvPostSpinAnimations"};
inline constexpr Notice<> kShakeUI{"OnShakeUI"};
