// What a poster says of a machine that can't be played yet.
#include <string>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/ui/text/TimeTool.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

// The parts are optional in a layout, so an unset one is passed over.
void SwitchPart(Object* part, bool on) {
  if (part) part->SetActive(on);
}

// Shows one of two sprites on the poster: the closed one for a machine locked by level or by VIP
// level, the open one for an available VIP level. In any other state both are hidden.
class MachineLeftSquare : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineLeftSquare>& t) {
    t.Field("unlockedSprite", &MachineLeftSquare::unlockedSprite)
        .Field("lockedSprite", &MachineLeftSquare::lockedSprite);
  }
  Ref<Object> unlockedSprite, lockedSprite;

  void onUpdate(MachineButtonState state) override {
    using enum MachineButtonState;
    SwitchPart(lockedSprite, state == lockedLevel || state == lockedVipLevel);
    SwitchPart(unlockedSprite, state == vipLevelAvailable);
  }
};

// The level that opens the machine, in the label beside it.
class MachineLevelLocked : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineLevelLocked>& t) {
    t.Field("text", &MachineLevelLocked::text).Field("key", &MachineLevelLocked::key, "text");
    t.Field("vip", &MachineLevelLocked::vip).Call("Disable", &MachineLevelLocked::Disable);
  }
  std::string key, text = "{0}";
  bool vip = false;

  void Disable() { SetActive(false); }
  void onUpdate(MachineButtonState state) override {
    // The vipLocked state uses this fixed level, whatever the machine's definition or the vip flag
    // says.
    constexpr int kVipLevelOfOld = 3;
    const LevelDefinition* level = Level();
    Label* label = Get<Label>();
    // Without a label or a level the display stays as it is.
    if (!label || !level) return;
    int needed = vip ? level->vipReqLevel : level->unlockLevel;
    if (state == MachineButtonState::vipLocked) needed = kVipLevelOfOld;
    // With no key the text itself is the pattern: "{0}" and an unlockLevel of 12 give "12".
    label->SetText(Format(key.empty() ? text : Localization::Localize(key, text), {needed}));
  }
};

// Slides out when a locked machine is tapped, and says what it takes.
class MachinePopOutBanner : public MachineDisplay {
 public:
  // Hide is listed by name because the delayed call in OnLockedClicked refers to it by that name.
  static void Describe(ClassTable<MachinePopOutBanner>& t) {
    t.Field("ui_root", &MachinePopOutBanner::ui_root)
        .Field("levelLabel", &MachinePopOutBanner::levelLabel)
        .Field("vipRequiresLabel", &MachinePopOutBanner::vipRequiresLabel)
        .Field("timeToHideBanner", &MachinePopOutBanner::timeToHideBanner)
        .Call("OnLockedClicked", &MachinePopOutBanner::OnLockedClicked)
        .Call("Hide", &MachinePopOutBanner::Hide);
  }
  Ref<Object> ui_root, levelLabel, vipRequiresLabel;
  float timeToHideBanner = 3.5f;

  void onUpdate(MachineButtonState state) override { softUpdate(state); }
  void softUpdate(MachineButtonState state) override {
    // A change of state closes an open banner, whose reason may no longer hold. The labels are
    // chosen now, so that a later tap only has to show the root.
    Hide();
    SwitchPart(levelLabel, state == MachineButtonState::lockedLevel);
    SwitchPart(vipRequiresLabel, state == MachineButtonState::vipLocked);
  }
  void OnLockedClicked() {
    // Hide also cancels the running timer. With taps at 0 and 2 seconds the banner closes at 5.5;
    // otherwise the first timer would close it at 3.5.
    Hide();  // it comes anew at each tap
    SwitchPart(ui_root, true);
    CallLater("Hide", timeToHideBanner);
  }
  void Hide() {
    // Cancelled on each way of hiding, so no old timer is left to cut a later banner short.
    CancelCall("Hide");
    SwitchPart(ui_root, false);
  }
};

// Marks a machine as VIP whether it is locked or available: the text shows in both states, the
// lock only in the first and the level value only in the second.
class MachineVipBadge : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineVipBadge>& t) {
    t.Field("vipTextLabel", &MachineVipBadge::vipTextLabel)
        .Field("vipLockSprite", &MachineVipBadge::vipLockSprite)
        .Field("vipLevelValueLabel", &MachineVipBadge::vipLevelValueLabel);
  }
  Ref<Object> vipTextLabel, vipLockSprite, vipLevelValueLabel;

  void onUpdate(MachineButtonState state) override { softUpdate(state); }
  void softUpdate(MachineButtonState state) override {
    using enum MachineButtonState;
    SwitchPart(vipTextLabel, state == vipLocked || state == vipAvailable);
    SwitchPart(vipLockSprite, state == vipLocked);
    SwitchPart(vipLevelValueLabel, state == vipAvailable);
  }
};

// Counts down to the machine's release, in the label beside it.
class MachineComingSoonDisplay : public MachineDisplay {
 public:
  // Works out the time left anew in each frame, so it needs no timer and follows any change of the
  // game clock.
  void OnFrame() override {
    const LevelDefinition* level = Level();
    Label* label = Get<Label>();
    if (!level || !label) return;
    TimeSpan left = level->releaseDateTime - GameClock::UtcNow();
    // At the very moment of release the rest is zero and already counts as ready, so the timer
    // never shows a negative time.
    if (left <= TimeSpan()) return label->SetText("Ready");
    label->SetText(TimeTool::FormatTimer(left));
  }
};

}  // namespace

// The classes live in an unnamed namespace and can't be named from other sources, so they have to
// be registered here.
REGISTER_COMPONENT(MachineLeftSquare, MachineDisplay)
REGISTER_COMPONENT(MachineLevelLocked, MachineDisplay)
REGISTER_COMPONENT(MachinePopOutBanner, MachineDisplay)
REGISTER_COMPONENT(MachineVipBadge, MachineDisplay)
REGISTER_COMPONENT(MachineComingSoonDisplay, MachineDisplay)
