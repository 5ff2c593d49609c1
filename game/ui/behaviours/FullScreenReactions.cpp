#include "game/ui/behaviours/FullScreenReactions.h"

#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/ui/behaviours/FullScreenSlots.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Widget.h"

REGISTER_COMPONENT(FullScreenReaction, Component)
REGISTER_COMPONENT(ToggleActiveOnFullScreen, FullScreenReaction)
REGISTER_COMPONENT(FadePanelOnFullScreen, FullScreenReaction)
REGISTER_COMPONENT(SetAlphaOnFullScreen, FullScreenReaction)

void FullScreenReaction::Describe(ClassTable<FullScreenReaction>& t) {
  t.Field("onlyWhenHideReels", &FullScreenReaction::onlyWhenHideReels);
  t.Call(kFullScreenToggle, &FullScreenReaction::OnFullScreenToggle);
}

void FullScreenReaction::OnCreated() { NotificationCenter::AddObserver(this, kFullScreenToggle); }

// Coming back always counts: what was hidden must show again.
void FullScreenReaction::OnFullScreenToggle(const Notification& notice) {
  bool fullScreen = notice.Get(kFullScreenToggle);
  if (!fullScreen || !onlyWhenHideReels || FullScreenSlots::isHidingReels()) Toggle(fullScreen);
}

void ToggleActiveOnFullScreen::Describe(ClassTable<ToggleActiveOnFullScreen>& t) {
  t.Field("targets", &ToggleActiveOnFullScreen::targets);
  t.Field("startsActive", &ToggleActiveOnFullScreen::startsActive);
  t.Field("recursiveActive", &ToggleActiveOnFullScreen::recursiveActive);
}

void ToggleActiveOnFullScreen::OnCreated() {
  FullScreenReaction::OnCreated();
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
  Tween::Kill(panel);
  Tween::Alpha(panel, fullScreen ? 0 : normalAlpha, duration).Ease(Ease::Linear);
}

void FadePanelOnFullScreen::OnDisabled() {
  auto* panel = Get<Panel>();
  if (!panel) return;
  Tween::Kill(panel);
  panel->SetAlpha(normalAlpha);
}

void SetAlphaOnFullScreen::Describe(ClassTable<SetAlphaOnFullScreen>& t) {
  t.Field("normalAlpha", &SetAlphaOnFullScreen::normalAlpha);
  t.Field("fullscreenAlpha", &SetAlphaOnFullScreen::fullscreenAlpha);
  t.Field("duration", &SetAlphaOnFullScreen::duration).Field("tween", &SetAlphaOnFullScreen::tween);
  t.Field("doRecursively", &SetAlphaOnFullScreen::doRecursively);
  t.Field("ignoreHierarchy", &SetAlphaOnFullScreen::ignoreHierarchy);
  t.Field("alphaOverrides", &SetAlphaOnFullScreen::alphaOverrides);
  t.Field("alphaValues", &SetAlphaOnFullScreen::alphaValues);
}

float SetAlphaOnFullScreen::ApplyAlpha(const Object* go, bool faded) const {
  if (faded) return fullscreenAlpha;
  for (std::size_t i = 0; i < alphaOverrides.size(); ++i) {
    if (alphaOverrides[i] == go) return i < alphaValues.size() ? alphaValues[i] : 1;
  }
  return normalAlpha;
}

void SetAlphaOnFullScreen::Fade(Object* object, bool isFaded) {
  bool ignored = std::any_of(ignoreHierarchy.begin(), ignoreHierarchy.end(),
                             [&](const Ref<Object>& o) { return o.Get() == object; });
  if (ignored) return;
  if (object->Get<Panel>() || object->Get<Widget>()) {
    Tween::Alpha(object, ApplyAlpha(object, isFaded), tween ? duration : 0);
  }
  if (!doRecursively) return;
  for (Object* child : object->Children()) Fade(child, isFaded);
}
