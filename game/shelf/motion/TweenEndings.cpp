// What hides itself when its tweens are over.
#include <algorithm>

#include "game/shelf/motion/TweenResets.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"

// Comes, stays a while or until it is tapped, and goes the way it came.
class ReversePlayTweensAfterDelay : public Component {
 public:
  static void Describe(ClassTable<ReversePlayTweensAfterDelay>& t) {
    using Self = ReversePlayTweensAfterDelay;
    t.Field("tweenGroupId", &Self::tweenGroupId).Field("delay", &Self::delay);
    t.Field("disableWhenFinished", &Self::disableWhenFinished);
    t.Field("disableWhenClicked", &Self::disableWhenClicked);
    t.Field("clearCallWhenFinished", &Self::clearCallWhenFinished);
    t.Field("objectToDisable", &Self::objectToDisable);
    t.Call("ReverseNow", &Self::ReverseNow).Call("Reset", &Self::Reset);
    t.Call("DisableSelf", &Self::DisableSelf).Call("OnClick", &Self::OnClick);
  }
  int tweenGroupId = 0;
  float delay = 1.5f;
  bool disableWhenFinished = true, disableWhenClicked = true, clearCallWhenFinished = false;
  Ref<Object> objectToDisable;  // none: its own

  // Restarts the group's tweeners forward, without touching the calls that are waiting; OnEnabled
  // sees to those.
  void Reset() {
    for (Tweener* tweener : tweeners) {
      if (!IsMine(tweener)) continue;
      // This drops whatever listens for the end, and does so at every showing, so a listener has
      // to be added again after it.
      if (clearCallWhenFinished) tweener->onFinished.Clear();
      tweener->Restart(true);
    }
  }
  void ReverseNow() {
    float seconds = 0;
    for (Tweener* tweener : tweeners) {
      if (!IsMine(tweener)) continue;
      tweener->PlayBackward();
      // The wait lasts until the slowest is through: 0.2 delay + 0.5 duration and 0 + 0.6 give 0.7
      // seconds. If no tweener is in the group, it is 0.
      seconds = std::max(seconds, tweener->delay + tweener->duration);
    }
    if (disableWhenFinished) CallLater("DisableSelf", seconds);
  }
  void OnClick() {
    if (!disableWhenClicked) return;
    // Either ReverseNow or, on a second tap, DisableSelf may be waiting. Left in place, the first
    // would reverse again later and the second would hide the object by the old time.
    CancelCalls();
    ReverseNow();
  }
  void DisableSelf() {
    if (objectToDisable) objectToDisable->SetActive(false);
  }

  void OnCreated() override {
    // The list is made once, so a child that is switched off now stays out of it even if it is
    // switched on later.
    tweeners = FindTweeners(Owner(), TweenersOf::AllSwitchedOn);
    if (!objectToDisable) objectToDisable = Owner();
  }
  void OnEnabled() override {
    Reset();
    // A call left from an earlier showing would otherwise cut this one short.
    CancelCalls();
    CallLater("ReverseNow", delay);
  }

 private:
  // Group 0 is a group like the others here: the default picks the tweeners whose group is 0, not
  // all of them.
  bool IsMine(const Tweener* tweener) const { return tweener && tweener->group == tweenGroupId; }
  TweenerList tweeners;
};
REGISTER_COMPONENT(ReversePlayTweensAfterDelay, Component)

// When the longest of its tweens is through.
class HideSelfAfterTweens : public Component {
 public:
  static void Describe(ClassTable<HideSelfAfterTweens>& t) {
    using Self = HideSelfAfterTweens;
    t.Field("duration", &Self::duration).Field("objectToDisable", &Self::objectToDisable);
    // Both names lead to the same method, so a template may call either to hide the object before
    // its time.
    t.Call("HideSelf", &Self::HideSelf).Call("close", &Self::HideSelf);
  }
  float duration = 1;           // at least; the delays of tweeners don't count
  Ref<Object> objectToDisable;  // none: its own

  void HideSelf() {
    if (objectToDisable) objectToDisable->SetActive(false);
  }
  void OnCreated() override {
    for (Tweener* tweener : FindTweeners(Owner(), TweenersOf::AllSwitchedOn)) {
      // Durations of 0.4 and 1.8 raise the default 1 to 1.8, while 0.4 alone leaves it at 1. The
      // result is kept for every later showing.
      duration = std::max(duration, tweener->duration);
    }
    if (!objectToDisable) objectToDisable = Owner();
  }
  void OnEnabled() override {
    // Without this, a HideSelf still waiting from an earlier showing could hide the object too
    // soon.
    CancelCalls();
    CallLater("HideSelf", duration);
  }
};
REGISTER_COMPONENT(HideSelfAfterTweens, Component)

//   <TweenAlpha onFinished="OnTweenEnd"/><DisableOnAlphaTweenFadeOut/>
class DisableOnAlphaTweenFadeOut : public Component {
 public:
  static void Describe(ClassTable<DisableOnAlphaTweenFadeOut>& t) {
    t.Field("theTween", &DisableOnAlphaTweenFadeOut::theTween);
    t.Call("OnTweenEnd", &DisableOnAlphaTweenFadeOut::OnTweenEnd);
  }
  Ref<TweenAlpha> theTween;  // none: the one beside it

  void OnTweenEnd() {
    // Looked up at the first call that needs it and then kept.
    if (!theTween) theTween = Get<TweenAlpha>();
    // The value tells which way the tween went: a fade out that ends at 0 hides the object, a fade
    // in that ends at 1 leaves it. The margin spares an exact comparison with 0.
    if (theTween && theTween->Value() < 0.1f) SetActive(false);
  }
};
REGISTER_COMPONENT(DisableOnAlphaTweenFadeOut, Component)
