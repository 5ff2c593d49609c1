// The spinners' event as it is seen: a card among the lobby's machines, and a window that says how
// far the player is or hands over the reward.
#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/sales/spin_event/SpinnersParadiseEventHandler.h"
#include "game/ui/effects/CloseAfterCoins.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/text/TimeTool.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

// Both widgets draw straight from the event's handler and keep no numbers of their own. The lobby
// card redraws its count and time at each UpdateLogic, and hides itself once there is nothing to
// win or collect. The window picks its pane and fills its texts when it is enabled, and after that
// only the timer moves. Collecting is a routine: lock the button, show the bank, wait, have the
// handler pay, then let the coins fly and close.
static void ShowSpinsMade(const SpinnersParadiseEventHandler& event, Label* text,
                          ProgressBar* bar) {
  // A count past the goal is shown as the goal: 120 spins of 100 read "100 / 100" and fill the bar
  // to 1.
  int made = std::min(event.spinProgress, event.spinReq);
  // Divided as floats, because 30 / 120 in integers would be 0 and not 0.25. It relies on spinReq
  // being above zero.
  bar->SetValue(static_cast<float>(made) / static_cast<float>(event.spinReq));
  text->SetText(Format("{0} / {1}", {made, event.spinReq}));
}

class SpinnersParadiseMachineButton : public FrameSkipper {
 public:
  static void Describe(ClassTable<SpinnersParadiseMachineButton>& t) {
    using Self = SpinnersParadiseMachineButton;
    t.Field("timeRemainingText", &Self::timeRemainingText).Field("barFill", &Self::barFill);
    t.Field("eventProgressText", &Self::eventProgressText);
    t.Call("onButtonClick", &Self::onButtonClick);
  }
  Ref<Label> timeRemainingText, eventProgressText;
  Ref<ProgressBar> barFill;

  void UpdateLogic() override {
    auto* event = SpinnersParadiseEventHandler::Instance();
    if (!event) return;
    if (!event->IsRunning()) return HideButton();
    ShowSpinsMade(*event, eventProgressText, barFill);
    timeRemainingText->SetText(TimeTool::FormatTimer(event->TimeLeft()));
  }

 private:
  void onButtonClick() { SpinnersParadiseEventHandler::ShowPopup(); }
  void HideButton() {
    SetActive(false);
    // The card is already inactive when the slider refreshes, so the slider can't count it as
    // shown.
    if (auto* slider = MachineButtonSliderController::Instance()) slider->RefreshSlider();
  }
};
REGISTER_COMPONENT(SpinnersParadiseMachineButton, FrameSkipper)

class SpinnersParadisePopup : public FrameSkipper {
 public:
  static void Describe(ClassTable<SpinnersParadisePopup>& t) {
    using Self = SpinnersParadisePopup;
    t.Field("activeEventPopup", &Self::activeEventPopup).Field("barFill", &Self::barFill);
    t.Field("eventCollectPopup", &Self::eventCollectPopup).Field("eventDesc", &Self::eventDesc);
    t.Field("timeRemainingText", &Self::timeRemainingText);
    t.Field("eventProgress", &Self::eventProgress).Field("bankLocation", &Self::bankLocation);
    t.Field("spinsCompletedText", &Self::spinsCompletedText);
    t.Field("rewardValueText", &Self::rewardValueText).Field("collectButton", &Self::collectButton);
    t.Call("OnCollectClick", &Self::OnCollectClick);
  }
  Ref<Object> activeEventPopup, eventCollectPopup, bankLocation;
  Ref<Button> collectButton;
  Ref<ProgressBar> barFill;
  Ref<Label> timeRemainingText, eventProgress, eventDesc, spinsCompletedText, rewardValueText;

  void OnEnabled() override {
    if (!Event()) return;  // it closes with its first frames
    // The pane is chosen only here. If the goal is reached while the window is open, the collect
    // pane appears at the next showing.
    activeEventPopup->SetActive(!Event()->ReadyToCollect());
    eventCollectPopup->SetActive(Event()->ReadyToCollect());
    // Collect leaves the button locked, so each showing has to unlock it.
    collectButton->SetUsable(true);
    PopulateUI(*Event());
    UpdateLogic();
  }
  void OnDisabled() override {
    // The flag is up only during the half second between ShowBank and the payment. A window closed
    // in that time would leave the bank on screen, so it is hidden here; after that time the bank
    // is left to the coins.
    if (std::exchange(isWaitingForBank_, false) && !Frame::IsQuitting()) {
      CoinsEffectsManager::Instance()->HideBank();
    }
  }
  void UpdateLogic() override {
    if (!Event()) return SetActive(false);
    timeRemainingText->SetText(TimeTool::FormatTimer(Event()->TimeLeft()));
  }

 private:
  // Gives the handler only when its event has been read, so PopulateUI may use
  // spinnersParadiseEvent without a check of its own.
  static SpinnersParadiseEventHandler* Event() {
    auto* handler = SpinnersParadiseEventHandler::Instance();
    return handler && handler->spinnersParadiseEvent ? handler : nullptr;
  }
  static std::string GetLocalizedDay(DateTime date) {
    // The order must match DayOfWeek, which counts from 0 for Sunday: 3 gives Wednesday.
    constexpr const char* kDays[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                     "Thursday", "Friday", "Saturday"};
    const char* day = kDays[date.DayOfWeek()];
    return Localization::Localize(day, day);
  }

  void PopulateUI(const SpinnersParadiseEventHandler& event) {
    ShowSpinsMade(event, eventProgress, barFill);
    std::string reward = FormatNumber(event.reward, "#,##0");
    // Converted before the day and the hour are taken, so that the two agree. An end at 02:00 UTC
    // on Saturday is Friday, 9:00 PM, for a player five hours behind.
    DateTime end = SystemClock::ToLocal(event.spinnersParadiseEvent->timeEnd);
    eventDesc->SetText(
        Format(Localization::Localize("spinners_paradise_event_info_text"),
               {event.spinReq, GetLocalizedDay(end), end.ToText("h:mm tt"), reward}));
    spinsCompletedText->SetText(
        Format(Localization::Localize("spinners_paradise_completed_spins"), {event.spinReq}));
    rewardValueText->SetText(reward);
  }

  void OnCollectClick() { Start(Collect()); }
  Routine Collect() {
    // A second tap during the wait would start a second Collect.
    collectButton->SetUsable(false);
    isWaitingForBank_ = true;
    CoinsEffectsManager::Instance()->ShowBank(bankLocation, false);
    co_await Seconds(0.5f);
    // Lowered before paying, so that closing the window from here on doesn't pull the bank away
    // from under the coins.
    isWaitingForBank_ = false;
    Event()->CollectReward();
    CoinsEffectsManager::Instance()->PlayEffect(collectButton->Owner(), bankLocation, true, 2.5f);
    CloseAfterCoins(this);
  }

  bool isWaitingForBank_ = false;
};
REGISTER_COMPONENT(SpinnersParadisePopup, FrameSkipper)
