#include "game/tournaments/release/ReleaseEventManager.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SlotsGameSessionEventTracker.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/events/GameEventsManager.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/staff/StaffPage.h"
#include "game/tournaments/release/ReleaseEventEconomy.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

// The player's properties know an event only by its machine, which may get another.
static constexpr const char* kPaidEventKey = "ReleaseEventPaidId";
static constexpr const char* kPaidLevelKey = "ReleaseEventPaidLevel";

static void StoreReleaseEvent(const ReleaseEvent& event) {
  Preferences::Set(kPaidEventKey, event.eventID);
  Preferences::Set(kPaidLevelKey, event.highestLevelPaid);
  Player::Instance().properties.ReleaseEventUpdate();
  Player::Instance().SaveState(true);
}

// The next event begins as one ends, and the server tells of both. The player stays with the old
// one only to collect what a place in it has won.
static GameEventRef ChooseReleaseEvent(const GameEventsManager& events) {
  GameEventRef running;
  for (const GameEventRef& event : events.getActiveEvents()) {
    if (event->type != ReleaseEventManager::EVENT_NAME) continue;
    if (!event->masterEnable || !event->isDownloaded) continue;
    if (event->timeEnd >= events.ServerTime()) {
      if (!running) running = event;
    } else if (event->id == Preferences::GetInt(kPaidEventKey, -1) &&
               !Player::Instance().properties.releaseEventRewardCollected &&
               ReleaseEvent(event).myRank() > 0) {
      return event;
    }
  }
  return running ? running : events.getEvent(ReleaseEventManager::EVENT_NAME);
}

REGISTER_COMPONENT(ReleaseEventManager, Component)
void ReleaseEventManager::Describe(ClassTable<ReleaseEventManager>& t) {
  using Self = ReleaseEventManager;
  t.Field("testing", &Self::testing);
  t.Call(kGameEventDataReceived, &Self::OnGameEventDataReceived);
  t.Call(kGameEventDataPutResponse, &Self::OnGameEventDataPutResponse);
  t.Call(kMachinesCreated, &Self::GreetInLobby);
}

FILL_SLOTS {
  using Manager = ReleaseEventManager;
  LobbySlots::HasReleaseEvent = [](const std::string& machine) {
    return Manager::CheckEventByMachineName(machine, false);
  };
  SpinSlots::UpdateReleaseEvent = [](const Decimal& winnings, bool inFreeSpins) {
    Manager::UpdateWinnings(winnings, true, inFreeSpins);
  };
  SpinSlots::CommitFreeSpinsWinnings = Manager::CommitFreeSpinsWinnings;
  static int fortuneLevelStart = 0;
  VisitSlots::Started.Add([] {
    const ReleaseEvent* event = Manager::CurrentReleaseEvent();
    fortuneLevelStart = event ? event->myFortuneLevel : 0;
  });
  VisitSlots::AddToSummary.Add([](Json& summary) {
    using Visit = SlotsGameSessionEventTracker;
    if (!Manager::CheckEventByMachineName(LevelManager::currentLevelName(), true)) return;
    const ReleaseEvent& event = *Manager::CurrentReleaseEvent();
    summary.Set("Release Event machine", event.machineName);
    summary.Set("Release Event start fortune level", fortuneLevelStart);
    summary.Set("Release Event end fortune level", event.myFortuneLevel);
    summary.Set("Credits at Start", Visit::startingCredits);
    summary.Set("Credits at End", Player::Instance().credits());
    summary.Set("Release Event fortune rank credits earned", Visit::fortuneRankCreditsEarned);
  });
  ReleaseEventSlots::Current = []() -> std::optional<ReleaseEventState> {
    const ReleaseEvent* event = Manager::CurrentReleaseEvent();
    if (!event) return {};
    return ReleaseEventState{event->machineName, event->myTotalWinnings, event->isRewardCollected};
  };
  ReleaseEventSlots::Restore = [](const Decimal& winnings, bool rewardCollected) {
    ReleaseEvent& event = *Manager::CurrentReleaseEvent();
    event.UpdateWinnings(winnings - event.myTotalWinnings);
    event.isRewardCollected = rewardCollected;
  };
}

void ReleaseEventManager::InitSceneSingleton() {
  FD::RegisterManager(this);
  NotificationCenter::AddObserver(
      this, {kGameEventDataReceived, kGameEventDataPutResponse, kMachinesCreated});
  Scenes::OnLoaded().Add(this, [this](const std::string&) { updatedThisSession = false; });
}

void ReleaseEventManager::OnStart() {
  if (testing) NotificationCenter::PostNotification(this, kGameEventDataReceived);
}

bool ReleaseEventManager::IsAvailable() const {
  return FeatureLocker::IsFeatureUnlocked(FeatureNames::RELEASE_EVENTS);
}

ReleaseEvent* ReleaseEventManager::CurrentReleaseEvent() {
  ReleaseEventManager* self = Instance();
  return self && self->currReleaseEvent && self->IsAvailable() ? &*self->currReleaseEvent : nullptr;
}

bool ReleaseEventManager::CheckEventByMachineName(const std::string& name, bool returnTrueIfOver) {
  const ReleaseEvent* event = CurrentReleaseEvent();
  return event && event->machineName == name && (returnTrueIfOver || !event->overState);
}

// --- finding the event

void ReleaseEventManager::OnGameEventDataPutResponse(const Notification& notice) {
  if (notice.data.Get<std::string>("type") != EVENT_NAME) return;
  if (const auto member = notice.data.Get<std::string>("m_id"); !member.empty())
    Preferences::Set(ReleaseEventRankedPlayer::kMyMemberKey, member);
  OnGameEventDataReceived();
}

void ReleaseEventManager::OnGameEventDataReceived() {
  const GameEventsManager* events = GameEventsManager::Instance();
  if (!events || !IsAvailable()) return;
  if (GameEventRef event = ChooseReleaseEvent(*events)) {
    if (currReleaseEvent && currReleaseEvent->eventID == event->id)
      currReleaseEvent->UpdateData(event);
    else
      Begin(event);
  }
  if (currReleaseEvent) {
    currReleaseEvent->overState = currReleaseEvent->eventEndTime < events->ServerTime();
    GreetInLobby();
  }
  // Also while an event runs, as one always does: the new machine gets the next.
  if (!std::exchange(updatedThisSession, true)) CheckForNewReleases(events->ServerTime());
  if (auto* lobby = MachineStateManager_03::Instance()) lobby->OnCheckMachineButtonStates();
}

void ReleaseEventManager::Begin(GameEventRef base) {
  ReleaseEvent& event = currReleaseEvent.emplace(std::move(base));
  CommitFreeSpinsWinnings();
  if (Preferences::GetInt(kPaidEventKey, event.eventID) == event.eventID) {
    Player::Instance().properties.ReleaseEventLoad();
    event.highestLevelPaid = std::max(event.myFortuneLevel, Preferences::GetInt(kPaidLevelKey, 0));
  }
  StoreReleaseEvent(event);
  SendUpdatedStats(false);
}

// The server may answer before the lobby has its machines, so that asks again.
void ReleaseEventManager::GreetInLobby() {
  const ReleaseEvent* event = CurrentReleaseEvent();
  const auto* lobby = MachineStateManager_03::Instance();
  if (!event || !lobby || !GameLevelLoadLogic::InLobby()) return;
  const bool isPromoted = Preferences::GetInt(kPromotedKey, -1) == event->eventID;
  if (!event->overState && !isPromoted && lobby->MachineExists(event->machineName))
    ConnectionlessPopupManager::EnableWindow("ReleaseEventPromoPopup", 128, true);
  else if (event->overState && !event->isRewardCollected && event->myRank() > 0)
    ConnectionlessPopupManager::EnableWindow("ReleaseEventStandingsRewardPopup", 128, true);
}

void ReleaseEventManager::CheckForNewReleases(DateTime serverTime) {
  for (const LevelDefinition* level : LevelManager::Instance()->VisibleLevels()) {
    const TimeSpan age = serverTime - level->releaseDateTime;
    if (age <= TimeSpan() || age >= TimeSpan::Days(7)) continue;
    if (CheckEventByMachineName(level->levelName, true)) continue;
    return GameEventsManager::Instance()->PostUpdate(
        EVENT_NAME, Json::MakeMap({{"user_id", Player::Instance().id},
                                   {"machineName", level->levelName},
                                   {"startTime", level->releaseDateTime.ToUnix()}}));
  }
}

// --- playing it

void ReleaseEventManager::UpdateWinnings(const Decimal& additionalWinnings, bool capWinnings,
                                         bool fromFreespins) {
  ReleaseEvent* event = CurrentReleaseEvent();
  if (!event || additionalWinnings.IsZero() || !GameLevelLoadLogic::InGame()) return;
  if (!CheckEventByMachineName(LevelManager::currentLevelName(), false)) return;

  const int levelBefore = event->myFortuneLevel;
  if (additionalWinnings > 0) {
    const Decimal amount = capWinnings ? std::min(additionalWinnings, event->MissingToNextLevel())
                                       : additionalWinnings;
    if (fromFreespins) cachedBeforeWinnings += amount;
    event->UpdateWinnings(amount);
  } else {
    event->UpdateWinnings(-std::exchange(cachedBeforeWinnings, 0));
  }
  while (event->highestLevelPaid < event->myFortuneLevel) {
    const Decimal prize = ReleaseEventEconomy::GetPrizeAmountForLevel(++event->highestLevelPaid);
    PlayerScore::AddCredits(prize);
    SlotsGameSessionEventTracker::CreditsGainedFromFromFortuneRank(prize);
  }
  StoreReleaseEvent(*event);
  NotificationCenter::PostNotification(Instance(), WINNINGS_UPDATED);
  if (event->myFortuneLevel > levelBefore) SendUpdatedStats(true);
}

void ReleaseEventManager::SendUpdatedStats(bool levelup) {
  const ReleaseEvent* event = CurrentReleaseEvent();
  GameEventsManager* events = GameEventsManager::Instance();
  if (!event || !events) return;
  events->PutUpdate(event->eventID, Json::MakeMap({{"user_id", Player::Instance().id},
                                                   {"id", event->eventID},
                                                   {"myFortuneLevel", event->myFortuneLevel},
                                                   {"myTotalWinnings", event->myTotalWinnings},
                                                   {"level_up", levelup}}));
}

Decimal ReleaseEventManager::TakeFinalReward() {
  ReleaseEvent* event = CurrentReleaseEvent();
  if (!event || !event->overState || event->isRewardCollected || event->myRank() <= 0) return 0;
  event->isRewardCollected = true;
  StoreReleaseEvent(*event);
  return ReleaseEventEconomy::GetPrizeByRanking(event->myRank());
}

void ReleaseEventManager::LeaveCollectedEvent() {
  if (Instance()) Instance()->OnGameEventDataReceived();
}

// --- for the staff

static const StaffOptions gameEventsOptions("DebugOptions_GameEvents", [](StaffPage& page) {
  page.Title("Game Events").ListedUnder("QA Hacks", 7);
  page.Category("Event Hacks");
  auto hack = [&page](const char* label, void (*work)(GameEventsManager&)) {
    page.Button(label, [work] {
      if (GameEventsManager* events = GameEventsManager::Instance()) work(*events);
    });
  };
  hack("Restart Events", [](GameEventsManager& events) { events.restartAllEvents(); });
  hack("+10 Tickets", [](GameEventsManager& events) { events.allEventsPlusTickets(10); });
  hack("-9 Tickets", [](GameEventsManager& events) { events.allEventsPlusTickets(-9); });
  hack("Set Almost Complete", [](GameEventsManager& events) { events.almostCompleteAllEvents(); });

  page.Category("Release Event");
  page.Value("Release Event Info", []() -> std::string {
    const ReleaseEvent* event = ReleaseEventManager::CurrentReleaseEvent();
    if (!event) return "No Current\nRelease Event";
    return Str("Current:\nid: ", event->eventID, " (", event->machineName,
               ")\nFortune Level: ", event->myFortuneLevel);
  });
  auto nextLevel = [] {
    if (!ReleaseEventManager::Instance())
      StaffSlots::DisplayMessage("Release Event Manager not available, try changing scenes.", 3);
    else if (const ReleaseEvent* event = ReleaseEventManager::CurrentReleaseEvent())
      ReleaseEventManager::UpdateWinnings(event->MissingToNextLevel(), false, false);
  };
  page.Button("Next Level", nextLevel).Sort(1);
});
