#include "game/ui/behaviours/StatusBars.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/ui/behaviours/FullScreenSlots.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Widget.h"

REGISTER_COMPONENT(ToggleStatusBarBase, Component)
REGISTER_COMPONENT(ToggleStatusBarAlpha, ToggleStatusBarBase)
REGISTER_COMPONENT(ToggleStatusBarPosition, ToggleStatusBarBase)
REGISTER_COMPONENT(ToggleStatusBarRenderer, ToggleStatusBarBase)
REGISTER_COMPONENT(ToggleStatusBarActive, ToggleStatusBarBase)

// "BottomStatusBar" in "OnShowBottomStatusBar", but "OtherControls".
static std::string NoticeName(ControlsType type) {
  return type == ControlsType::Other ? "OtherControls" : EnumName(type);
}

void ToggleStatusBarBase::Describe(ClassTable<ToggleStatusBarBase>& t) {
  t.Field("controlType", &ToggleStatusBarBase::controlType);
  t.Call("Show", &ToggleStatusBarBase::Show).Call("Hide", &ToggleStatusBarBase::Hide);
  t.Call("OnShowStatusBar", &ToggleStatusBarBase::OnShowStatusBar);
  t.Call("OnHideStatusBar", &ToggleStatusBarBase::OnHideStatusBar);
  static const auto& names = *new std::vector<std::string>([] {
    std::vector<std::string> all;
    for (const auto& [name, value] : NamesOf(ControlsType()).Members()) {
      for (const char* way : {"OnShow", "OnHide"}) {
        all.push_back(way + NoticeName(static_cast<ControlsType>(value)));
      }
    }
    return all;
  }());
  for (std::size_t i = 0; i < names.size(); i += 2) {
    t.Call(names[i].c_str(), &ToggleStatusBarBase::Show);
    t.Call(names[i + 1].c_str(), &ToggleStatusBarBase::Hide);
  }
}

void ToggleStatusBarBase::OnCreated() {
  NotificationCenter::AddObserver(this, "OnShow" + NoticeName(controlType));
  NotificationCenter::AddObserver(this, "OnHide" + NoticeName(controlType));
  if (!CanBeLocked()) return;
  NotificationCenter::AddObserver(this, "OnShowStatusBar");
  NotificationCenter::AddObserver(this, "OnHideStatusBar");
}

void ToggleStatusBarBase::ToggleUnlessLocked(bool direction) {
  if (!forceHide) Toggle(direction);
}

bool ToggleStatusBarBase::IsMeant(const Notification& notice) const {
  const std::any* value = notice.data.Find("ControlsType");
  auto* bars = value ? std::any_cast<std::vector<ControlsType>>(value) : nullptr;
  return bars && std::find(bars->begin(), bars->end(), controlType) != bars->end();
}

void ToggleStatusBarBase::OnShowStatusBar(const Notification& notice) {
  if (!IsMeant(notice)) return;
  forceHide = false;
  Toggle(true);
}

void ToggleStatusBarBase::OnHideStatusBar(const Notification& notice) {
  if (!IsMeant(notice)) return;
  Toggle(false);
  forceHide = true;
}

// --- the kinds

void ToggleStatusBarAlpha::Toggle(bool direction) {
  auto* panel = Owner()->GetOrAdd<Panel>();
  Tween::Kill(panel);
  Tween::Alpha(panel, direction ? 1 : 0, FullScreenSlots::controlsFadeDuration())
      .Ease(Ease::Linear);
}

void ToggleStatusBarPosition::Toggle(bool direction) {
  auto* tween = Get<TweenPosition>();
  if (!tween) return;
  if (tween->IsPlaying()) tween->Finish();
  tween->duration = FullScreenSlots::controlsMovementDuration();
  tween->ease = direction ? FullScreenSlots::controlsInMovementMethod()
                          : FullScreenSlots::controlsOutMovementMethod();
  tween->Play(direction);
}

void ToggleStatusBarRenderer::Toggle(bool direction) {
  if (auto* widget = Get<Widget>()) widget->SetEnabled(direction);
}

void ToggleStatusBarActive::Describe(ClassTable<ToggleStatusBarActive>& t) {
  t.Field("targets", &ToggleStatusBarActive::targets);
}

void ToggleStatusBarActive::Toggle(bool direction) {
  for (const Ref<Object>& target : targets) {
    if (target) target->SetActive(direction);
  }
}
