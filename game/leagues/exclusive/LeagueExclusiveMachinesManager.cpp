/*
 * Tells the lobby which machines are for club members and which one is highlighted, and explains a
 * closed machine to players without a club. The manager observes the news of game events; when its
 * own event is there, it creates or updates the one copy it holds and then refreshes the machine
 * buttons. The lobby asks through slots filled here, and its questions about a machine or the icon
 * depend on that copy. The popup leads on to the clubs.
 */
#include "game/leagues/exclusive/LeagueExclusiveMachinesManager.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/DataUtilities.h"
#include "game/app/logs/TMRLogger.h"
#include "game/events/GameEventsManager.h"
#include "game/leagues/LeaguesManager.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineButton.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/net/JsonApiRequester.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LeagueExclusiveMachinesManager, Component)
REGISTER_COMPONENT(LeagueExclusiveBannerButton, Component)
REGISTER_COMPONENT(LeagueExclusiveInfoPopup, Component)

// Before the server has answered it goes by what was known last.
static bool IsInClub() {
  // The controller's club counts only after the first answer has succeeded; before that, a missing
  // club could just mean that nothing has been loaded.
  const LeaguesManager* leagues = LeaguesManager::Instance();
  return leagues && leagues->InitialResponseSuccess ? LeaguesManager::DAO()->MyGuild() != nullptr
                                                    : LeaguesDataController::PrefSaysIsInGuild();
}

// A player who can't join a club plays it like any other.
static bool ExplainMachine(const std::string& machine) {
  // Joining needs both the leagues and a reachable server, so without either one the popup would
  // lead nowhere.
  const bool canJoin = LeaguesManager::IsAvailable() && JsonApiRequester::Instance().Reachable();
  if (!canJoin || IsInClub()) return false;
  auto* popup = CanvasWindowManager::Instance()->ShowCanvasMonolith<LeagueExclusiveInfoPopup>(128);
  if (popup) popup->SetMachine(machine);
  // True only if the popup could be shown.
  return popup;
}

FILL_SLOTS {
  using M = LeagueExclusiveMachinesManager;
  LobbySlots::IsLeagueExclusive = M::IsMachineLeagueExclusive;
  LobbySlots::IsLeagueHighlighted = M::IsMachineHighlighted;
  LobbySlots::ShowLeagueIcon = M::IfThere<&M::ShowIcon>();
  LobbySlots::ExplainLeagueMachine = ExplainMachine;
}

void LeagueExclusiveMachinesManager::Describe(ClassTable<LeagueExclusiveMachinesManager>& t) {
  t.Call(kGameEventDataReceived, &LeagueExclusiveMachinesManager::OnGameEventDataReceived);
}

bool LeagueExclusiveMachinesManager::IsAvailable() {
  return FeatureLocker::IsFeatureUnlocked(FeatureNames::LEAGUE_EXCLUSIVE);
}

void LeagueExclusiveMachinesManager::InitSceneSingleton() {
  // While the feature is locked nothing is observed and no event is kept, so the questions about
  // machines are answered with no.
  if (!IsAvailable()) return;
  NotificationCenter::AddObserver(this, kGameEventDataReceived);
  OnGameEventDataReceived();  // the last scene's: no machine is open until the next answer
}

void LeagueExclusiveMachinesManager::OnGameEventDataReceived() {
  const GameEventsManager* events = GameEventsManager::Instance();
  // The feature is checked again at each notice. When no event is found, the copy from earlier
  // stays in use.
  const GameEventRef event = events && IsAvailable() ? events->getEvent(EVENT_NAME) : nullptr;
  if (!event) return;
  // Updating in place keeps what the new data leaves out, such as the days of a highlight; a new
  // object would fall back to the defaults.
  if (ourEvent) {
    ourEvent->UpdateData(*event);
  } else {
    ourEvent = std::make_unique<LeagueExclusiveEvent>(*event);
  }
  TMRLogger::Log(Format("League Exclusive Event updated: \n{0}",
                        {PrettyPrint::printJSON(Json::Parse(event->eventDataJson))}));
  // Comes after the update, so that the buttons are drawn by the new lists.
  RefreshMachineButtons();
}

void LeagueExclusiveMachinesManager::RefreshMachineButtons() {
  // The two may be missing independently of each other, so each is checked by itself.
  if (auto* machines = MachineStateManager_03::Instance()) machines->OnCheckMachineButtonStates();
  if (auto* row = MachineButtonSliderController::Instance()) row->RefreshSlider();
}

bool LeagueExclusiveMachinesManager::IsMachineLeagueExclusive(const std::string& machine) {
  const auto* manager = Instance();
  // Without a manager or an event a machine counts as open to all.
  return manager && manager->ourEvent &&
         std::ranges::count(manager->ourEvent->LeagueExclusiveMachines, machine) > 0;
}

bool LeagueExclusiveMachinesManager::IsMachineHighlighted(const std::string& machine) {
  const auto* manager = Instance();
  return manager && manager->ourEvent && manager->ourEvent->HighlightedMachine == machine;
}

bool LeagueExclusiveMachinesManager::EventFinished() const {
  // An event that hasn't arrived counts as finished.
  return !ourEvent || ourEvent->getPhase() == GameEventPhase::Ended;
}

bool LeagueExclusiveMachinesManager::EventRunningOrNotConcluded() const {
  // Asks for the running phase itself instead of negating EventFinished, so any phase besides
  // these two would make both false.
  return ourEvent && ourEvent->getPhase() == GameEventPhase::Running;
}

// --- the banner

void LeagueExclusiveBannerButton::Describe(ClassTable<LeagueExclusiveBannerButton>& t) {
  t.Field("targetMachineButton", &LeagueExclusiveBannerButton::targetMachineButton);
  t.Call("OnClick", &LeagueExclusiveBannerButton::OnClick);
}

void LeagueExclusiveBannerButton::OnClick() {
  // Searched for at the first tap and then kept; a button set in the layout takes precedence.
  if (!targetMachineButton) targetMachineButton = Owner()->GetAbove<MachineButton>();
  if (targetMachineButton) targetMachineButton->FireAction();
}

// --- the popup

void LeagueExclusiveInfoPopup::Describe(ClassTable<LeagueExclusiveInfoPopup>& t) {
  using P = LeagueExclusiveInfoPopup;
  t.Field("scenery", &P::scenery).Field("hero", &P::hero).Field("logo", &P::logo);
  t.Call("GoToClubs", &P::GoToClubs);
}

void LeagueExclusiveInfoPopup::SetMachine(const std::string& machine) {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine);
  // For an unknown machine the pictures stay as they are.
  if (!level) return;
  scenery->SetPicture(level->Picture("background-poster"));
  hero->SetPicture(level->Picture("hero"));
  logo->SetPicture(level->gameLogo);
}

void LeagueExclusiveInfoPopup::GoToClubs() {
  SetActive(false);
  // Set before the scene opens, because TrackGuildJoined reports the entry point with a join that
  // follows.
  LeaguesManager::EntryPoint = LeaguesEntryPoint::League_Exclusive_Machine;
  if (auto* leagues = LeaguesManager::Instance()) leagues->OpenClubScene();
}
