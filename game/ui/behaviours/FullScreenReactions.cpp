/*
 * Lets parts of the scene react when full screen starts or ends. The base class observes
 * kFullScreenToggle, decides whether the change counts, and hands it to the virtual Toggle. One
 * kind switches a list of objects, the other fades the panel on its own object.
 */
#include "game/ui/behaviours/FullScreenReactions.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/ui/behaviours/FullScreenSlots.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(FullScreenReaction, Component)
REGISTER_COMPONENT(ToggleActiveOnFullScreen, FullScreenReaction)
REGISTER_COMPONENT(FadePanelOnFullScreen, FullScreenReaction)

void FullScreenReaction::Describe(ClassTable<FullScreenReaction>& t) {
  t.Field("onlyWhenHideReels", &FullScreenReaction::onlyWhenHideReels);
  t.Call(kFullScreenToggle, &FullScreenReaction::OnFullScreenToggle);
}

void FullScreenReaction::OnCreated() { NotificationCenter::AddObserver(this, kFullScreenToggle); }

// Coming back always counts: what was hidden must show again.
void FullScreenReaction::OnFullScreenToggle(const Notification& notice) {
  bool fullScreen = notice.Get(kFullScreenToggle);
  // Toggle(false) may thus come without a Toggle(true) before it, so each reaction must bear being
  // told to return to a state it never left.
  if (!fullScreen || !onlyWhenHideReels || FullScreenSlots::isHidingReels()) Toggle(fullScreen);
}

void ToggleActiveOnFullScreen::Describe(ClassTable<ToggleActiveOnFullScreen>& t) {
  t.Field("targets", &ToggleActiveOnFullScreen::targets);
  t.Field("startsActive", &ToggleActiveOnFullScreen::startsActive);
  t.Field("recursiveActive", &ToggleActiveOnFullScreen::recursiveActive);
}

void ToggleActiveOnFullScreen::OnCreated() {
  // Without the base call this component would never observe the notice.
  FullScreenReaction::OnCreated();
  // Puts the targets in their resting state whatever the scene holds. With startsActive false they
  // are off now, on in full screen (false != true), and off again after it.
  SetTargetsActive(startsActive);
}

void ToggleActiveOnFullScreen::SetTargetsActive(bool isActive) {
  for (const Ref<Object>& target : targets) {
    if (!target) continue;
    if (recursiveActive)
      target->SetActiveWithChildren(isActive);
    else
      target->SetActive(isActive);
  }
}

void FadePanelOnFullScreen::Describe(ClassTable<FadePanelOnFullScreen>& t) {
  t.Field("normalAlpha", &FadePanelOnFullScreen::normalAlpha);
  t.Field("duration", &FadePanelOnFullScreen::duration);
}

void FadePanelOnFullScreen::Toggle(bool fullScreen) {
  auto* panel = Get<Panel>();
  if (!panel) return;
  // Ends a fade still under way, so that two tweens don't pull at the same alpha.
  Tween::Kill(panel);
  Tween::Alpha(panel, fullScreen ? 0 : normalAlpha, duration).Ease(Ease::Linear);
}

void FadePanelOnFullScreen::OnDisabled() {
  auto* panel = Get<Panel>();
  if (!panel) return;
  // Switched off in mid-fade, the panel would otherwise come back half transparent.
  Tween::Kill(panel);
  panel->SetAlpha(normalAlpha);
}
