// On the poster of the machine that has the release event: how long it runs, or when it begins.
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/app/time/GameClock.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/tournaments/release/ReleaseEventManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

// Two things drive the poster: a change of the button's state, which sets the labels roughly, and
// a ticker, which corrects them from the event's phase and renews the countdown. Both end in
// UpdateLogic, so its choice of labels has the last word.
class MachineLimitedTimeEventDisplay : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineLimitedTimeEventDisplay>& t) {
    using Self = MachineLimitedTimeEventDisplay;
    t.Field("titleLabel", &Self::titleLabel).Field("timerLabel", &Self::timerLabel);
    t.Field("beginsLabel", &Self::beginsLabel);
    t.Field("upcomingDayForEvent", &Self::upcomingDayForEvent);
    t.Field("eventSpecificObjects", &Self::eventSpecificObjects);
  }
  Ref<Label> titleLabel, timerLabel, beginsLabel, upcomingDayForEvent;
  std::vector<Ref<Object>> eventSpecificObjects;

 private:
  void OnCreated() override {
    auto* frameSkipper = Get<FrameSkipper>() ? Get<FrameSkipper>() : Owner()->Add<FrameSkipper>();
    // About once a second at 60 frames a second, enough for a countdown in seconds.
    frameSkipper->framesToSkip = 60;
    frameSkipper->updateLogic.Add(this, [this] { UpdateLogic(); });
  }

  // A poster outlives events, so it looks for its own at every change of its state.
  void onUpdate(MachineButtonState state) override {
    const bool isOpen = state == MachineButtonState::limitedTimeEventAvailable;
    const bool isLocked = state == MachineButtonState::limitedTimeEventLocked;
    // In a state that is neither open nor locked, the four labels go off together.
    ShowLabels(isOpen, isOpen, isLocked, isLocked);
    for (const Ref<Object>& object : eventSpecificObjects) object->SetActive(isOpen);
    // Fills in the texts at once instead of leaving old ones until the next tick.
    if (Owner()->IsOn()) UpdateLogic();
  }

  void UpdateLogic() {
    // This check must stay ahead of the next line, which dereferences the current event.
    if (!ReleaseEventManager::CheckEventByMachineName(machineName(), true)) return SetActive(false);
    const ReleaseEvent& event = *ReleaseEventManager::CurrentReleaseEvent();
    const GameEventPhase phase = event.GetBaseEvent()->getPhase();
    // Until overState is set, an event past its end still shows its time left, which stops at
    // 0:00:00:00. The closing text needs both overState and the Ended phase.
    if (phase == GameEventPhase::Advertised) {
      ShowBeginning(event.eventStartTime);
    } else if (!event.overState || phase == GameEventPhase::Running) {
      ShowLabels(true, true, false, false);
      titleLabel->SetText(Localization::Localize("limited_time_event_upper"));
      timerLabel->SetText(event.TimeLeftText());
    } else if (phase == GameEventPhase::Ended) {
      // Changes the text alone; which labels are visible stays as it was.
      timerLabel->SetText(Localization::Localize("event_ended_lower"));
    }
  }

  void ShowBeginning(DateTime start) {
    const TimeSpan ahead = start - GameClock::UtcNow();
    // The countdown has no field for days, so it gives way to the weekday beyond 24 hours: a start
    // 30 hours off shows the day, one 5 hours off shows 05:00:00.
    const bool isFar = ahead > TimeSpan::Hours(24);
    ShowLabels(false, !isFar, true, isFar);
    // The weekday's name serves as the localization key.
    upcomingDayForEvent->SetText(ToUpper(Localization::Localize(start.ToText("dddd"))));
    timerLabel->SetText(
        Format("{0:00}:{1:00}:{2:00}", {ahead.Hours(), ahead.Minutes(), ahead.Seconds()}));
  }

  void ShowLabels(bool title, bool timer, bool begins, bool day) {
    titleLabel->SetActive(title);
    timerLabel->SetActive(timer);
    beginsLabel->SetActive(begins);
    upcomingDayForEvent->SetActive(day);
  }
};
REGISTER_COMPONENT(MachineLimitedTimeEventDisplay, MachineDisplay)

}  // namespace
