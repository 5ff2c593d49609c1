/*
 * Two components that react to notices. One makes a button unusable during the busy times its
 * flags select: a beginning disables it at once, while an end leads to a fresh check, since
 * another reason may still hold. The other shows or hides its listed objects when a message names
 * its kind of control.
 */
#include "game/presentation/pieces/SpinSwitches.h"

#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"

REGISTER_COMPONENT(DisableButtonDuringSpins, Component)
REGISTER_COMPONENT(HideObjectsOnMessage, Component)

// --- a button that rests

namespace {

constexpr Notice<> kPowerUpActivated{"OnPowerUpActivated"};
constexpr Notice<> kPowerUpStopped{"OnPowerUpStopped"};

// Ties each flag to the notices that begin and end its busy time. Binding, observing and OnBusy
// all walk this table; the conditions in ShouldIDisableNow are written out separately.
constexpr struct {
  bool DisableButtonDuringSpins::* isWanted;
  Notice<> begins, ends;
} kBusyTimes[] = {
    {&DisableButtonDuringSpins::disableDuringSpins, kSpinStarted, kSpinEnded},
    {&DisableButtonDuringSpins::disableDuringFreeSpins, kFreeSpinsStart, kFreeSpinsEnd},
    {&DisableButtonDuringSpins::disableDuringFreePowerUpActive, kPowerUpActivated, kPowerUpStopped},
    {&DisableButtonDuringSpins::disableDuringAutoSpins, kAutoSpinStart, kAutoSpinEnd},
};

using HudNotice = Notice<std::vector<HudControlsType>>;
constexpr HudNotice kShowObjects{"OnShowGameObject", "ControlsType"};
constexpr HudNotice kHideObjects{"OnHideGameObject", "ControlsType"};

}  // namespace

void DisableButtonDuringSpins::Describe(ClassTable<DisableButtonDuringSpins>& t) {
  using Switch = DisableButtonDuringSpins;
  t.Field("disableDuringSpins", &Switch::disableDuringSpins);
  t.Field("disableDuringFreeSpins", &Switch::disableDuringFreeSpins);
  t.Field("disableDuringFreePowerUpActive", &Switch::disableDuringFreePowerUpActive);
  t.Field("disableDuringAutoSpins", &Switch::disableDuringAutoSpins);
  t.Field("disableDuringBetLocked", &Switch::disableDuringBetLocked);
  t.Call(kBetLockRefresh, &Switch::CheckStatus).Call(kCheckStatus, &Switch::CheckStatus);
  // Binding is per class, before any object's flags are known, so it covers every row; OnCreated
  // then observes just the wanted ones.
  for (const auto& busy : kBusyTimes) {
    t.Call(busy.begins, &Switch::OnBusy).Call(busy.ends, &Switch::CheckStatus);
  }
}

void DisableButtonDuringSpins::OnCreated() {
  for (const auto& [isWanted, begins, ends] : kBusyTimes) {
    if (!(this->*isWanted)) continue;
    NotificationCenter::AddObserver(this, begins);
    NotificationCenter::AddObserver(this, ends);
  }
  // The bet lock has no row of its own, so the end of a spin is observed here as a moment to check
  // it again.
  if (disableDuringBetLocked) NotificationCenter::AddObserver(this, kSpinEnded);
  NotificationCenter::AddObserver(this, kBetLockRefresh);
  NotificationCenter::AddObserver(this, kCheckStatus);
}

bool DisableButtonDuringSpins::ShouldIDisableNow() const {
  const ReelsManager* reels = ReelsManager::Instance();
  const SlotsEngine& engine = *SlotsEngine::Instance();
  // Asks for the present state instead of trusting the last notice. With disableDuringSpins and
  // disableDuringAutoSpins both set, a spin that ends within an autospin leaves the reels idle,
  // but the AUTOSPIN state still gives true and the button stays unusable.
  return (disableDuringSpins && reels && reels->GetSpinState() != ReelsSpinState::Idle) ||
         (disableDuringFreeSpins && IsFeatureNext()) ||
         (disableDuringAutoSpins && engine.HasState(SlotsEngineState::AUTOSPIN)) ||
         (disableDuringBetLocked && (engine.betSelectionLocked || ChallengeSlots::IsBetLocked()));
}

void DisableButtonDuringSpins::CheckStatus() {
  // Without reels the button keeps the state it has.
  if (ReelsManager::Instance()) SetUsable(!ShouldIDisableNow());
}

// Notices reach all components of an object, also those that didn't ask for them.
void DisableButtonDuringSpins::OnBusy(const Notification& notice) {
  for (const auto& busy : kBusyTimes) {
    if (notice.Is(busy.begins) && this->*busy.isWanted) SetUsable(false);
  }
}

void DisableButtonDuringSpins::SetUsable(bool usable) {
  if (auto* button = Get<Button>()) button->SetUsable(usable);
}

// --- parts of the screen that a machine does without

void HideObjectsOnMessage::Describe(ClassTable<HideObjectsOnMessage>& t) {
  using Switch = HideObjectsOnMessage;
  t.Field("controlType", &Switch::controlType).Field("NeedToHide", &Switch::NeedToHide);
  t.Call(kShowObjects, &Switch::OnMessage).Call(kHideObjects, &Switch::OnMessage);
}

// Reaches every observing component whose controlType is among the kinds; the others ignore it.
void HideObjectsOnMessage::Post(bool shown, const std::vector<HudControlsType>& kinds) {
  NotificationCenter::PostNotification(nullptr, shown ? kShowObjects : kHideObjects, kinds);
}

void HideObjectsOnMessage::OnCreated() {
  NotificationCenter::AddObserver(this, kShowObjects);
  NotificationCenter::AddObserver(this, kHideObjects);
}

void HideObjectsOnMessage::OnMessage(const Notification& notice) {
  // Both notices have the same payload type and key, so reading through kShowObjects serves
  // kHideObjects too.
  if (std::ranges::count(notice.Get(kShowObjects), controlType) == 0) return;
  // Despite the name NeedToHide, the same list is switched on again by the show notice.
  for (Object* object : NeedToHide) object->SetActive(notice.Is(kShowObjects));
}
