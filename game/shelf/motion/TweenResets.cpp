/*
 * Finds the tweeners of an object, and of those below it if asked, and sets them back when the
 * object is hidden or next shown. OnDisableResetTweens and its Advanced kin do so in OnDisabled,
 * while ResetUITweensAfterDisable only notes it there and does the work in its next OnFrame. The
 * lists are kept between uses, so their entries are checked for null each time.
 */
#include "game/shelf/motion/TweenResets.h"

#include <algorithm>

#include "runtime/scene/Describe.h"

// By the objects' own switches: below one that is waking, none is active yet.
TweenerList FindTweeners(const Object* object, TweenersOf which) {
  // The object's own tweeners come first, then those of each child in turn. Unless All is asked
  // for, a child that is switched off is left out with everything below it; the switch of the
  // object itself isn't looked at.
  TweenerList found;
  for (const auto& component : object->Components()) {
    if (auto* tweener = dynamic_cast<Tweener*>(component.get())) found.push_back(tweener);
  }
  if (which == TweenersOf::Itself) return found;
  for (const Object* child : object->Children()) {
    if (which != TweenersOf::All && !child->IsOn()) continue;
    std::ranges::copy(FindTweeners(child, which), std::back_inserter(found));
  }
  return found;
}

// --- OnDisableResetTweens

REGISTER_COMPONENT(OnDisableResetTweens, Component)
void OnDisableResetTweens::Describe(ClassTable<OnDisableResetTweens>& t) {
  t.Call("ResetAndPlay", &OnDisableResetTweens::ResetAndPlay);
}

// An older name.
class OnDisableResetTween : public OnDisableResetTweens {};
REGISTER_COMPONENT(OnDisableResetTween, OnDisableResetTweens)

TweenerList OnDisableResetTweens::GetTweeners() {
  needsRefresh = false;
  return FindTweeners(Owner(), TweenersOf::All);
}

void OnDisableResetTweens::OnDisabled() {
  // The mark was left by an earlier ResetAndPlay that met a null entry. The search thus happens at
  // the next hiding, and tweeners added since then are found as well.
  if (needsRefresh) _uit = GetTweeners();
  ResetAndPlay();
}

void OnDisableResetTweens::ResetAndPlay() {
  // This fills the list at first use. An object without tweeners is searched again every time.
  if (_uit.empty()) _uit = GetTweeners();
  for (Tweener* tweener : _uit) {
    if (tweener) tweener->Restart();
    // One null entry is enough to set the mark, and later entries can't clear it; only GetTweeners
    // does.
    needsRefresh |= !tweener;
  }
}

// --- OnDisableResetTweensAdvanced

REGISTER_COMPONENT(OnDisableResetTweensAdvanced, Component)
void OnDisableResetTweensAdvanced::Describe(ClassTable<OnDisableResetTweensAdvanced>& t) {
  using Self = OnDisableResetTweensAdvanced;
  t.Field("doRecursively", &Self::doRecursively).Field("resetTo", &Self::resetTo);
  t.Field("prewarmStartValues", &Self::prewarmStartValues);
  t.Field("prewarmAtAwake", &Self::prewarmAtAwake);
  t.Field("clearCallWhenFinished", &Self::clearCallWhenFinished);
  t.Field("ignoreTheseTweenGroups", &Self::ignoreTheseTweenGroups);
  t.Field("ignoreEnableTweenGroup", &Self::ignoreEnableTweenGroup);
  t.Call("ResetAndPlay", &Self::ResetAndPlay);
}

void OnDisableResetTweensAdvanced::OnCreated() {
  if (prewarmAtAwake) ResetAndPlay();
}

void OnDisableResetTweensAdvanced::ResetAndPlay() {
  // The list is made once and kept as long as it has entries, so a later change of doRecursively
  // has no effect on it.
  if (_uit.empty())
    _uit = FindTweeners(Owner(), doRecursively ? TweenersOf::All : TweenersOf::Itself);
  for (Tweener* tweener : _uit) {
    if (!tweener || std::ranges::count(ignoreTheseTweenGroups, tweener->group)) continue;
    // NONE keeps the way that the tweener is going, FORWARD passes true and REVERSE passes false.
    tweener->Restart(resetTo == ResetDirection::NONE ? tweener->IsForward()
                                                     : resetTo == ResetDirection::FORWARD);
    if (clearCallWhenFinished) tweener->onFinished.Clear();
    if (prewarmStartValues && tweener->delay > 0) tweener->Show(0);
    // Group 0 can't be chosen, as 0 is the default and stands for no group. The tweener is
    // switched off after its Restart, so it is set back but doesn't play.
    if (tweener->group != 0 && tweener->group == ignoreEnableTweenGroup) tweener->SetEnabled(false);
  }
}

// Sets them back in the first frame in which it is shown again.
class ResetUITweensAfterDisable : public Component {
 public:
  static void Describe(ClassTable<ResetUITweensAfterDisable>& t) {
    using Self = ResetUITweensAfterDisable;
    t.Field("reset", &Self::reset).Field("clearCallWhenFinished", &Self::clearCallWhenFinished);
    t.Field("includeChildren", &Self::includeChildren);
    t.Field("includeInactiveChildren", &Self::includeInactiveChildren);
    t.Call("Reset", &Self::Reset).Call("DisableSelf", &Self::DisableSelf);
  }
  bool reset = true;  // false: it is still to do
  bool clearCallWhenFinished = false, includeChildren = true, includeInactiveChildren = false;

  void Reset() {
    // Setting this back keeps OnFrame from restarting the tweeners in every frame.
    reset = true;
    for (Tweener* tweener : tweeners) {
      if (!tweener) continue;
      if (clearCallWhenFinished) tweener->onFinished.Clear();
      tweener->Restart(true);
    }
  }
  void DisableSelf() {
    // Here the tweeners are set back at once, instead of in the next frame shown. Hiding also
    // clears `reset`, so they are restarted then as well.
    SetActive(false);
    for (Tweener* tweener : tweeners) {
      if (tweener) tweener->Reset();
    }
  }

  void OnCreated() override {
    // includeInactiveChildren counts only if includeChildren is on. The list is made once, so
    // children added later are not in it.
    tweeners = FindTweeners(Owner(), !includeChildren          ? TweenersOf::Itself
                                     : includeInactiveChildren ? TweenersOf::All
                                                               : TweenersOf::AllSwitchedOn);
  }
  void OnFrame() override {
    // On the first showing nothing is done, since `reset` starts as true and only a hiding clears
    // it.
    if (!reset) Reset();
  }
  void OnDisabled() override { reset = false; }

 private:
  TweenerList tweeners;
};
REGISTER_COMPONENT(ResetUITweensAfterDisable, Component)
