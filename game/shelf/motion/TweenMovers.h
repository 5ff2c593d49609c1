#pragma once
// Movements that a template sets up and code may start.
#include <functional>
#include <string>
#include <vector>

#include "core/Enum.h"
#include "runtime/motion/MovingField.h"
#include "runtime/motion/Tween.h"

// Runs the slider or the progress bar beside it evenly to a value; a sliver always shows.
class TweenSlider : public Component {
 public:
  static void Describe(ClassTable<TweenSlider>& t);
  std::function<void()> OnTweenComplete;

  void AnimateSlider(float start, float final, float time);  // while hidden: at once, and silently
  void UpdateTotalSpent(float value);
  void OnComplete();

 private:
  Routine Tweening(float from, float to, float time);
  RoutineHandle tweening_;
};

NAMED_ENUM(LoopType, Restart, Yoyo)

// Along straight lines through the places of other objects.
class TweenMoveTo : public Component {
 public:
  static void Describe(ClassTable<TweenMoveTo>& t);
  bool onEnable = true, disableAfterComplete = true, useLocalPosition = false;
  std::vector<Ref<Object>> path;
  std::vector<Vec3> points;  // without a path
  float time = 1, delay = 0;
  LoopType loopType = LoopType::Restart;
  int iterations = -1;  // for ever

  void MoveTo();
  void OnComplete();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  Vec3 startingPosition;
  Tween move_;
};

// A number field that follows a curve: the curve's value times the way that it has to go.
class FloatTweenPropertyWithCurve {
 public:
  FloatTweenPropertyWithCurve(std::string propertyName, float endValue, bool isRelative = false)
      : propertyName(std::move(propertyName)), endValue_(endValue), isRelative_(isRelative) {}
  std::string propertyName;
  Curve tweenCurve;

  bool validateTarget(Component* target);
  void prepareForUse(float duration, bool isFrom = false);
  void tick(float elapsed) const;

 private:
  MovingField field_;
  float endValue_, difference_ = 0, duration_ = 1;
  bool isRelative_;
};
