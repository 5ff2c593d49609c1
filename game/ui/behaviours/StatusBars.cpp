/*
 * Shows and hides bars as notices come in. The base class subscribes each component to the notices
 * of its own controlType and keeps the lock; the derived kinds only carry out Toggle, by fading a
 * panel or playing a position tween. Durations and easing are asked from FullScreenSlots at each
 * toggle.
 */
#include "game/ui/behaviours/StatusBars.h"

#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/ui/behaviours/FullScreenSlots.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(ToggleStatusBarBase, Component)
REGISTER_COMPONENT(ToggleStatusBarAlpha, ToggleStatusBarBase)
REGISTER_COMPONENT(ToggleStatusBarPosition, ToggleStatusBarBase)

void ToggleStatusBarBase::Describe(ClassTable<ToggleStatusBarBase>& t) {
  t.Field("controlType", &ToggleStatusBarBase::controlType);
  t.Call("Show", &ToggleStatusBarBase::Show).Call("Hide", &ToggleStatusBarBase::Hide);
  t.Call(kShowStatusBar, &ToggleStatusBarBase::OnShowStatusBar);
  t.Call(kHideStatusBar, &ToggleStatusBarBase::OnHideStatusBar);
  // Every bar's notices are mapped here because the table is shared by the whole class; OnCreated
  // then observes only the pair of its own bar.
  for (const BarNotices& bar : kBarNotices) {
    t.Call(bar.shows, &ToggleStatusBarBase::Show).Call(bar.hides, &ToggleStatusBarBase::Hide);
  }
}

void ToggleStatusBarBase::OnCreated() {
  const BarNotices& bar = kBarNotices[controlType];
  NotificationCenter::AddObserver(this, {bar.shows, bar.hides});
  if (CanBeLocked()) NotificationCenter::AddObserver(this, {kShowStatusBar, kHideStatusBar});
}

void ToggleStatusBarBase::ToggleUnlessLocked(bool direction) {
  // A request that comes during the lock is dropped, not remembered for later.
  if (!forceHide) Toggle(direction);
}

bool ToggleStatusBarBase::IsMeant(const Notification& notice) const {
  // Serves the show notice too: both are declared with the same value type and the same
  // "ControlsType" text.
  return std::ranges::count(notice.Get(kHideStatusBar), controlType) > 0;
}

void ToggleStatusBarBase::OnShowStatusBar(const Notification& notice) {
  if (!IsMeant(notice)) return;
  forceHide = false;
  // Calls Toggle directly, so the bar appears even if an earlier Show was refused.
  Toggle(true);
}

void ToggleStatusBarBase::OnHideStatusBar(const Notification& notice) {
  if (!IsMeant(notice)) return;
  Toggle(false);
  forceHide = true;
}

// --- the kinds

void ToggleStatusBarAlpha::Toggle(bool direction) {
  // Adds a panel where the scene gave none, so there is always an alpha to fade.
  auto* panel = Owner()->GetOrAdd<Panel>();
  Tween::Kill(panel);
  Tween::Alpha(panel, direction ? 1 : 0, FullScreenSlots::controlsFadeDuration())
      .Ease(Ease::Linear);
}

void ToggleStatusBarPosition::Toggle(bool direction) {
  auto* tween = Get<TweenPosition>();
  if (!tween) return;
  // A slide still running is brought to its end before its duration and ease are changed for the
  // next one.
  if (tween->IsPlaying()) tween->Finish();
  tween->duration = FullScreenSlots::controlsMovementDuration();
  tween->ease = direction ? FullScreenSlots::controlsInMovementMethod()
                          : FullScreenSlots::controlsOutMovementMethod();
  tween->Play(direction);
}
