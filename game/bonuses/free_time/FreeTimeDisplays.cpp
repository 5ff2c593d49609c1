// Where FREE TIME shows beside its window: at the side of the reels, in place of the bet, and in
// the lobby's top menu.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/bonuses/free_time/FreeTimeBonusPopup.h"
#include "game/lobby/bars/TopMenu.h"
#include "game/player/Game.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

namespace {

// Dereferences without a check, so it may be used only once the manager exists. Each OnStart below
// tests for that before its first use.
FreeTimeBonusManager& FreeTime() { return *FreeTimeBonusManager::Instance(); }

// Returns true when the view is being removed, and the caller must then stop at once. The whole
// owner object is destroyed, not just this component, which is why nothing may be subscribed
// before this call.
bool RemoveUnlessShowable(Component& view) {
  if (FreeTimeBonusManager::Instance() && FreeTimeBonusManager::FeatureCanBeShown()) return false;
  view.SetActive(false);
  view.Owner()->Destroy();
  return true;
}

// Says that it is ready; afterwards shows by turns the spins towards the next and the time for
// them.
class FreeTimeBonusGameUI : public Component {
 public:
  static void Describe(ClassTable<FreeTimeBonusGameUI>& t) {
    using Self = FreeTimeBonusGameUI;
    t.Field("ready_state", &Self::ready_state).Field("locked_state", &Self::locked_state);
    t.Field("lockedStateLabel", &Self::lockedStateLabel);
    t.Field("showProgressTime", &Self::showProgressTime);
    t.Field("showTimeLeftTime", &Self::showTimeLeftTime);
    t.Call("OnClickLockedState", &Self::OnClickLockedState);
    // The same list feeds the handlers here and the subscriptions in OnStart, so a notice added to
    // kNotices gets both.
    for (Notice<> notice : kNotices) t.Call(notice, &Self::UpdateUI);
  }

  void OnStart() override {
    if (RemoveUnlessShowable(*this)) return;
    UpdateUI();
    for (Notice<> notice : kNotices) NotificationCenter::AddObserver(this, notice);
    // The machine can be entered with a summary still uncollected; the state is then COLLECT from
    // the start, and no spin would bring the window up.
    if (FreeTime().GetCurrentState() == FreeTimeState::COLLECT) FreeTime().ShowSummary();
  }

  // Catches the end of the locked period between notices. Only the locked panel is switched off
  // here; the ready panel is left to the next UpdateUI.
  void OnFrame() override {
    if (!locked_state->IsOn()) return;
    if (FreeTime().GetCurrentState() == FreeTimeState::READY_LOCKED) return UpdateLockedLabel();
    locked_state->SetActive(false);
  }

 private:
  static constexpr Notice<> kNotices[] = {kSpinStarted, kSpinEnded, kFreeTimeReset};

  void OnClickLockedState() { FreeTimeBonusPopup::Show(); }

  // Posts the ready notice on every run in these two states, thus at each spin's start and end, so
  // its receivers must bear repeats. While free time runs, both panels are off, as the ready one
  // is for READY alone.
  void UpdateUI() {
    const FreeTimeState state = FreeTime().GetCurrentState();
    if (state == FreeTimeState::READY || state == FreeTimeState::READY_RUNNING) {
      NotificationCenter::PostNotification(this, kFreeTimeReady);
    }
    ready_state->SetActive(state == FreeTimeState::READY);
    locked_state->SetActive(state == FreeTimeState::READY_LOCKED);
  }

  void UpdateLockedLabel() {
    labelSwitchTimer -= Time::Delta();
    // The timer starts at 0 and the flag at true, so the first frame flips to progress. With the
    // default times that shows for 6 seconds, then the time left for 3, and so on. The timer runs
    // only while the locked panel is on.
    if (labelSwitchTimer <= 0) {
      showingTimeLeft = !showingTimeLeft;
      labelSwitchTimer = showingTimeLeft ? showTimeLeftTime : showProgressTime;
    }
    lockedStateLabel->SetText(showingTimeLeft ? FreeTimeBonusPopup::GetRetriggerTimeRemaining()
                                              : Str(FreeTime().currentRetriggerSpinsCount(), "/",
                                                    FreeTime().currentRetriggerSpinsReq()));
  }

  Ref<Object> ready_state, locked_state;
  Ref<Label> lockedStateLabel;
  float showProgressTime = 6, showTimeLeftTime = 3, labelSwitchTimer = 0;
  bool showingTimeLeft = true;
};
REGISTER_COMPONENT(FreeTimeBonusGameUI, Component)

// The countdown. While it shows, its seat hides the bet's controls.
class FreeTimeBonusBetUI : public FrameSkipper {
 public:
  static void Describe(ClassTable<FreeTimeBonusBetUI>& t) {
    using Self = FreeTimeBonusBetUI;
    t.Field("TimerLabel", &Self::TimerLabel).Field("betLabel", &Self::betLabel);
    t.Field("freeTimeUIGroup", &Self::freeTimeUIGroup);
    t.Call(kSpinStarted, &Self::OnSpinStarted);
  }

  void OnStart() override {
    if (RemoveUnlessShowable(*this)) return;
    Refresh();
    NotificationCenter::AddObserver(this, kSpinStarted);
  }

  // Keeps the countdown current and hides it when free spins end. It can't bring the group back:
  // that takes a spin's start.
  void UpdateLogic() override {
    if (freeTimeUIGroup->IsOn()) Refresh();
  }

 private:
  void OnSpinStarted() {
    // A group that is already on means the free time was under way, so the sound marks only the
    // change from off to on. The test must precede Refresh, which switches the group on.
    if (freeTimeUIGroup->IsOn() || !FreeTime().CheckFreeSpin()) return;
    Sound::Play("free_time/begin");
    Refresh();
  }

  void Refresh() {
    const bool isOn = FreeTime().CheckFreeSpin();
    freeTimeUIGroup->SetActive(isOn);
    if (!isOn) return;
    TimerLabel->SetText(Str(FreeTime().GetFreeTimeLeft(), "s"));
    betLabel->SetText(Format(Localization::Localize("freetime_bet_upper"),
                             {FormatNumber(FreeTime().SpinPrice(), Game::numberFormatInt)}));
  }

  Ref<Label> TimerLabel, betLabel;
  Ref<Object> freeTimeUIGroup;
};
REGISTER_COMPONENT(FreeTimeBonusBetUI, FrameSkipper)

class FreeTimeBonusLobbyButton : public UILobbyTopMenuButton {
 public:
  static void Describe(ClassTable<FreeTimeBonusLobbyButton>& t) {
    t.Call("OnClick_LobbyButton", &FreeTimeBonusLobbyButton::OnClick_LobbyButton);
    t.Call(kFreeTimeReset, &FreeTimeBonusLobbyButton::Refresh);
    t.Call(kDataReady, &FreeTimeBonusLobbyButton::Refresh);
  }

  void OnStart() override {
    if (!FreeTimeBonusManager::Instance()) return;
    Refresh();
    NotificationCenter::AddObserver(this, kFreeTimeReset);
    NotificationCenter::AddObserver(this, kDataReady);  // the first lobby precedes the locks
    // Polling covers the case where the bonus lapses with no notice. It only ever takes the button
    // away; showing it is left to the two notices.
    Owner()->GetOrAdd<FrameSkipper>()->updateLogic.Add(this, [this] {
      if (GetActiveState() && !FreeTime().IsAvailableCanBeShownAndReady()) Refresh();
    });
  }

 private:
  void OnClick_LobbyButton() { FreeTimeBonusPopup::Show(); }
  // Ready here means any state but UNAVAILABLE, so the button also stays during READY_LOCKED, when
  // its window shows the progress.
  void Refresh() { SetActiveStateAndHanldeGrid(FreeTime().IsAvailableCanBeShownAndReady()); }
};
REGISTER_COMPONENT(FreeTimeBonusLobbyButton, UILobbyTopMenuButton)

}  // namespace
