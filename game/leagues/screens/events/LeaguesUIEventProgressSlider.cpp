/*
 * Shows, beside the reels, how far the event of the machine being played has come, together with
 * the power play's remaining time. Notices about the leagues or the event lead to a fresh lookup
 * by machine name, then to the bar and the stage marks. The panel shares its place with others on
 * the left and gives way for one of a lower rank number. A click opens the clubs at this event.
 */
#include "game/leagues/screens/events/LeaguesUIEventProgressSlider.h"

#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/FrameSkipper.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/screens/door/LeaguesUILobbyButton.h"
#include "game/leagues/screens/events/LeagueEventTrack.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/ui/text/TimeTool.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

REGISTER_COMPONENT(LeaguesUIEventProgressSlider, Component)

void LeaguesUIEventProgressSlider::Describe(ClassTable<LeaguesUIEventProgressSlider>& t) {
  using S = LeaguesUIEventProgressSlider;
  t.Field("panel", &S::panel).Field("track", &S::track);
  t.Field("powerPlayLabel", &S::powerPlayLabel).Field("powerPlayUI", &S::powerPlayUI);
  t.Call(kLeaguesDataUpdate, &S::OnDataUpdate).Call(kLeagueEventUpdate, &S::OnDataUpdate);
  t.Call(kLeagueEventRewardsUpdate, &S::OnLeagueEventRewardsUpdate);
  t.Call(kLeftUIUpdate, &S::OnLeftUIUpdate).Call("OnClick", &S::OnClick);
}

void LeaguesUIEventProgressSlider::OnCreated() {
  // Without the leagues the whole object goes before it observes anything; the methods below use
  // the manager without checking it.
  if (!LeaguesManager::FeatureCanBeShown() || !LeaguesManager::Instance()) {
    return Owner()->Destroy();
  }
  NotificationCenter::AddObserver(this, kLeftUIUpdate);
  Owner()->GetOrAdd<FrameSkipper>()->updateLogic.Add(this, [this] { UpdatePowerPlay(); });
}

void LeaguesUIEventProgressSlider::OnStart() {
  NotificationCenter::AddObserver(
      this, {kLeaguesDataUpdate, kLeagueEventUpdate, kLeagueEventRewardsUpdate});
  // True keeps an event that was already finished on arrival from being shown.
  DoOnDataUpdate(true);
  OnLeagueEventRewardsUpdate();
}

static const LeagueEvent* EventBeingPlayed() {
  return LeaguesManager::EVENTS_API()->FindEventByMachine(LevelManager::currentLevelName());
}

void LeaguesUIEventProgressSlider::DoOnDataUpdate(bool fromStart) {
  const LeagueEvent* event = EventBeingPlayed();
  // One that comes to its end while it is played stays, to be seen full.
  if (!event || (event->IsComplete() && (fromStart || !panel->IsOn()))) {
    return panel->SetActive(false);
  }
  // Once the panel has given way, later updates don't bring it back.
  if (hasGivenWay) return;
  panel->SetActive(true);
  // Tells the other panels on the left that this one is now shown. This panel observes the same
  // notice, and OnLeftUIUpdate passes over its own rank.
  NotificationCenter::PostNotification(this, kLeftUIUpdate, LEFT_UI_RANK);
  track->PlaceGoals(*event);
  TweenSliderValue(LeagueEventTrack::ProgressOf(*event));
  SyncEventStats(*event);
}

void LeaguesUIEventProgressSlider::OnLeagueEventRewardsUpdate() {
  const LeagueEvent* event = EventBeingPlayed();
  if (!event) return;
  track->ShowStages(*event);
  SyncEventStats(*event);
}

// A stage that is done has paid all members: the next answer will tell of it.
void LeaguesUIEventProgressSlider::SyncEventStats(const LeagueEvent& event) {
  // Stored at once, so when both kinds of notice report the same stage, the second does nothing.
  const int before = std::exchange(currentEventStage, event.Stage);
  if (before == event.Stage) return;
  // -1 means that no stage has been seen yet. Going from 0 to 1 plays the sound; from -1 to 1, or
  // back from 2 to 0, is silent but still redraws the marks.
  if (before != -1 && event.Stage > before) Sound::Play("missions/done", {.group = "UI"});
  track->ShowStages(event);
  LeaguesManager::Instance()->ResetTimeToNextRefreshCycle(1);
}

void LeaguesUIEventProgressSlider::TweenSliderValue(float value) {
  ProgressBar* bar = track->bar;
  // An earlier tween must stop first, or two would move the bar at once.
  Tween::Kill(this);
  // Only growth is animated: 0.2 to 0.6 glides, while 0.6 to 0.2 jumps.
  if (value <= bar->Value()) return bar->Jump(value);
  Tween::Value(this, bar->Value(), value, 0.3f, [bar](float v) {
    bar->Jump(v);
  }).Ease(Ease::Linear);
}

void LeaguesUIEventProgressSlider::OnLeftUIUpdate(const Notification& notice) {
  // A lower number wins. If this rank were 2, a notice with 1 would hide the panel, while 2 or 3
  // would not. A notice without a rank counts as equal and is ignored.
  if (!panel->IsOn() || notice.Get(kLeftUIUpdate, LEFT_UI_RANK) >= LEFT_UI_RANK) return;
  hasGivenWay = true;
  panel->SetActive(false);
}

void LeaguesUIEventProgressSlider::UpdatePowerPlay() {
  const LeaguesPowerPlay& play = LeaguesManager::Instance()->PowerPlay;
  // A power play that isn't enabled counts as 0 seconds, which hides its sign.
  const int left = play.enabled ? play.SecondsLeft() : 0;
  powerPlayUI->SetActive(left > 0);
  powerPlayLabel->SetText(TimeTool::FormatTimeRemainingFlexible(TimeSpan::Seconds(left)));
}

// --- to the clubs

void LeaguesUIEventProgressSlider::OnClick() {
  if (GameLevelLoadLogic::GetCurrentLoadedScene() == GameScenes::clubs) return;
  const LeaguesButtonState state = LeaguesUILobbyButton::DetermineState();
  if (state == LeaguesButtonState::no_internet) {
    // OnClick is handed over as the callback, so the state is determined anew when it is called.
    LeaguesManager::Instance()->TellOffline(this, [this] { OnClick(); });
    panel->SetActive(false);
  } else if (state != LeaguesButtonState::never_in_club &&
             state != LeaguesButtonState::no_initial_response) {
    GoToClubs();
  }
}

void LeaguesUIEventProgressSlider::GoToClubs() {
  constexpr int kEventsTab = 1;
  LeaguesUIMainManager::tabIndexFromOtherScene = kEventsTab;
  // The name is captured now, while this machine is still the current one. The event is looked up
  // once the clubs have started; if it is gone by then, just the events tab is shown.
  LeaguesUIMainManager::DoOnStart = [machine = LevelManager::currentLevelName()] {
    const LeagueEvent* event = LeaguesManager::EVENTS_API()->FindEventByMachine(machine);
    if (event) LeaguesUIMainManager::Instance()->ShowLeagueEventDetails(event);
  };
  // Comes last, so that the tab and the start action are set before the scene opens.
  LeaguesManager::Instance()->OpenClubScene();
}
