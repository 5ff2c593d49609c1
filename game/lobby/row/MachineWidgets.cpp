/*
 * Small parts of a machine's display, each filling its own sprite, label or banner from the level
 * it belongs to. Most do so in onUpdate, which receives the machine's state; the countdown works
 * on each frame instead, as its text changes without any change of state. Parts that need a level
 * or a widget do nothing while it is absent.
 */
#include "game/lobby/row/MachineWidgets.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "runtime/draw/Atlas.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// --- MachineSprite

REGISTER_COMPONENT(MachineSprite, MachineDisplay)
void MachineSprite::Describe(ClassTable<MachineSprite>& t) {
  t.Field("pattern", &MachineSprite::pattern).Field("LOCKED_TINT", &MachineSprite::LOCKED_TINT);
}

void MachineSprite::onUpdate(MachineButtonState state) {
  const LevelDefinition* level = Level();
  Sprite* sprite = Get<Sprite>();
  if (!level || !sprite) return;
  std::string name = Replace(pattern, "*", level->levelName);
  std::size_t slash = name.rfind('/');
  const Atlas* atlas = Atlas::Find(name.substr(0, slash));
  sprite->SetEnabled(atlas && atlas->Has(name.substr(slash + 1)));
  // Skips a picture that is hidden or already set.
  if (sprite->IsOn() && sprite->Picture() != name) sprite->SetPicture(name);
  // A machine being downloaded is dimmed like a locked one.
  bool locked = state == MachineButtonState::lockedLevel ||
                state == MachineButtonState::lockedVipLevel ||
                state == MachineButtonState::adventureLocked || Root()->downloading;
  sprite->colour = locked ? LOCKED_TINT : Colour();
}

// --- MachineTitle

REGISTER_COMPONENT(MachineTitle, MachineDisplay)
void MachineTitle::onUpdate(MachineButtonState) {
  const LevelDefinition* level = Level();
  if (Label* label = Get<Label>(); label && level) {
    label->SetText(ToUpper(Localization::Localize(level->levelName, level->Title())));
  }
}

// --- MachineLevelLocked

REGISTER_COMPONENT(MachineLevelLocked, MachineDisplay)
void MachineLevelLocked::Describe(ClassTable<MachineLevelLocked>& t) {
  t.Field("text", &MachineLevelLocked::text).Field("vip", &MachineLevelLocked::vip);
}
void MachineLevelLocked::onUpdate(MachineButtonState) {
  const LevelDefinition* level = Level();
  if (Label* label = Get<Label>(); label && level) {
    label->SetText(Format(text, {vip ? level->vipReqLevel : level->unlockLevel}));
  }
}

// --- MachinePopOutBanner

REGISTER_COMPONENT(MachinePopOutBanner, MachineDisplay)
void MachinePopOutBanner::Describe(ClassTable<MachinePopOutBanner>& t) {
  t.Field("ui_root", &MachinePopOutBanner::ui_root)
      .Field("timeToHideBanner", &MachinePopOutBanner::timeToHideBanner)
      .Call("OnLockedClicked", &MachinePopOutBanner::OnLockedClicked)
      .Call("Hide", &MachinePopOutBanner::Hide);
}
void MachinePopOutBanner::onUpdate(MachineButtonState) { Hide(); }
void MachinePopOutBanner::OnLockedClicked() {
  // Drops the earlier tap's timer, or it would cut this showing short: with 3.5 seconds, taps at 0
  // and 3 hide the banner at 6.5, not at 3.5.
  CancelCall("Hide");
  ui_root->SetActive(false);  // it comes anew at each tap
  ui_root->SetActive(true);
  CallLater("Hide", timeToHideBanner);
}
void MachinePopOutBanner::Hide() {
  // onUpdate also hides the banner, so a timer may still be pending.
  CancelCall("Hide");
  if (ui_root) ui_root->SetActive(false);
}

// --- MachineComingSoonDisplay

REGISTER_COMPONENT(MachineComingSoonDisplay, MachineDisplay)
void MachineComingSoonDisplay::OnFrame() {
  const LevelDefinition* level = Level();
  Label* label = Get<Label>();
  if (!level || !label) return;
  TimeSpan left = level->releaseDateTime - DateTimeCheat::UtcNow();
  // Hours don't roll over into days: 2 days, 3 hours, 4 minutes and 5 seconds read 51:04:05. At
  // zero or below it says Ready.
  label->SetText(left > TimeSpan()
                     ? Format("{0:00}:{1:00}:{2:00}",
                              {static_cast<int>(left.TotalHours()), left.Minutes(), left.Seconds()})
                     : "Ready");
}
