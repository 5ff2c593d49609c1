#pragma once
// A new level's reward, in a panel that slides in without stopping play. It starts when it is
// switched on, counts the reward up, and pays it when it closes, however that happens. Others of
// its kind override what is shown and what is paid. See templates/hud/LevelUp.xml.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

class Label;
class TweenAlpha;
class TweenColour;
class Tweener;
class TweenPosition;
class TweenScale;

// What the slide-ins share: an amount that counts up, bounces, and is paid exactly once.
class CountingSlideIn : public Component {
 public:
  static void Describe(ClassTable<CountingSlideIn>& t);

  Ref<Label> amountLabel;
  float countDuration = 2;
  Ref<TweenScale> tweenScale;  // the bounce after the count
  Ref<TweenColour> glow;
  Ref<TweenAlpha> tweenAlpha;  // the fade-in, if it has one

  void TurnOn() { SetActive(true); }
  void SetLabelAmount(const std::string& text);
  virtual void RewardAndClose() = 0;

  void OnDisabled() override;

 protected:
  virtual void RewardPlayer() = 0;
  virtual void OnCountUpComplete();
  static void Replay(Tweener* tweener);
  virtual void ShowAmount(const Decimal& amount);
  void StartCountUp();

  Decimal rewardAmount;  // not paid yet
  Vec3 cacheLocalScale{1, 1, 1};

 private:
  Routine CountUp(Decimal target);
};

NAMED_ENUM(SlideDirection, DOWN = 0, UP = 1, RIGHT = 2)

class LevelupFrictionless : public CountingSlideIn {
 public:
  static void Describe(ClassTable<LevelupFrictionless>& t);

  SlideDirection slideDirection = SlideDirection::DOWN;
  Ref<TweenPosition> tweenPos;      // slides it down or up
  Ref<TweenScale> slideTweenScale;  // unrolls it to the right
  Ref<Label> levelLabel;            // if it has one

  void RewardAndClose() override;
  static bool IsWheelWinPending();

  void OnCreated() override;
  void OnEnabled() override;

 protected:
  void RewardPlayer() override;
  virtual void ShowAvailableTeasers();
  virtual void SetUp();
  virtual void PlayCompleteAnimation();
  void SlideOut();

  int previousPlayerLevel = 0;
};
