#pragma once
// Tweeners play once and rest. These set all those of a window or an effect back when it is hidden,
// so that it plays again the next time.
#include <vector>

#include "core/Enum.h"
#include "runtime/motion/Tweener.h"

using TweenerList = std::vector<Ref<Tweener>>;
enum class TweenersOf { Itself, AllSwitchedOn, All };
TweenerList FindTweeners(const Object* object, TweenersOf which);

// They play anew when it is shown again.
class OnDisableResetTweens : public Component {
 public:
  static void Describe(ClassTable<OnDisableResetTweens>& t);
  void ResetAndPlay();
  TweenerList GetTweeners();
  void OnDisabled() override;

 private:
  TweenerList _uit;
  bool needsRefresh = false;
};

NAMED_ENUM(ResetDirection, NONE = 0, FORWARD = 1, REVERSE = 2)

// The same, forward or backward, with or without those below it.
class OnDisableResetTweensAdvanced : public Component {
 public:
  static void Describe(ClassTable<OnDisableResetTweensAdvanced>& t);
  bool doRecursively = true;
  ResetDirection resetTo = ResetDirection::NONE;
  bool prewarmStartValues = false;  // a delayed tweener shows `from` while it waits
  bool prewarmAtAwake = false, clearCallWhenFinished = false;
  std::vector<int> ignoreTheseTweenGroups;
  int ignoreEnableTweenGroup = 0;  // set back, and left resting

  void ResetAndPlay();
  void OnCreated() override;
  void OnDisabled() override { ResetAndPlay(); }

 private:
  TweenerList _uit;
};
