#include "game/events/GameEventsManager.h"

#include <algorithm>
#include <climits>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/logs/D.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/app/time/GameClock.h"
#include "game/app/time/TMRDateTime.h"
#include "game/net/JsonApiRequester.h"
#include "game/net/LoadRemoteAsset.h"
#include "game/player/Player.h"
#include "game/storage/DaysAndMoments.h"
#include "game/sync/ServerAwards.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"

static constexpr Notice<> kAlmostCompleteHack{"OnAlmostCompleteHack"};
static constexpr Notice<> kResetHack{"OnResetHack"};

REGISTER_COMPONENT(GameEventsManager, Component)
void GameEventsManager::Describe(ClassTable<GameEventsManager>& t) {
  t.Call("init", &GameEventsManager::init);
}

FILL_SLOTS {
  AwardSlots::AddTicketsToAllEvents =
      GameEventsManager::IfThere<&GameEventsManager::allEventsPlusTickets>();
}

namespace {

constexpr const char* kEventsKey = "GameEventsDataV2";
constexpr const char* kStampKey = "GameEventsTimeCheat";
constexpr const char* kEventsPath = "/api/game_events";
constexpr const char* kPlatformCode = "a";
constexpr const char* kProtocol = "5";
constexpr float kSecondsToInit = 2.4f;
constexpr TimeSpan kClockSlack = TimeSpan::Seconds(10);  // a clock that corrects itself is no cheat
constexpr std::size_t kMostEvents = 200;

void Trace(const auto&... pieces) {
  if (Logger::GameEvents) Log::Info(Str(pieces...));
}

void WriteStamp() { Preferences::Set(kStampKey, TMRDateTime::Serialize(GameClock::UtcNow())); }

}  // namespace

// --- life

void GameEventsManager::InitSceneSingleton() {
  Owner()->KeepAcrossLoads();
  Scenes::OnLoaded().Add(this, [this](const std::string&) {
    if (isAvailable() && !synching_) RequestServerEvents();
  });
  CallLater("init", kSecondsToInit);
}

void GameEventsManager::init() {
  if (std::exchange(initialized_, true)) return;
  DateTime stamp = DateTime::Parse(Preferences::GetText(kStampKey)).value_or(DateTime());
  cheating_ = stamp - GameClock::UtcNow() > kClockSlack;
  WriteStamp();  // a clock that was once a year ahead costs this run, not the year
  if (cheating_) {
    Trace(
        "Detected system clock change (setting it to earlier in time), possibly for cheating in "
        "events. Not loading events system.");
    return;
  }
  LoadStoredEvents();
  synching_ = true;
  if (uninitializedTickets_ > 0) allEventsPlusTickets(std::exchange(uninitializedTickets_, 0));
  RequestServerEvents();
}

void GameEventsManager::LoadStoredEvents() {
  if (!Preferences::Has(kEventsKey)) return;
  Json stored = Json::Parse(Preferences::GetText(kEventsKey));
  bool isWhole = stored.IsList();
  for (const Json& entry : stored.Items()) {
    auto event = std::make_shared<GameEventV2>();
    isWhole = event->deserialize(entry);
    if (!isWhole) break;
    // One that was announced while the clock was ahead would hide those of today.
    if (Moment::IsCredible(event->lastTimestamp)) Append(event);
  }
  PurgeExpiredList();
  if (isWhole) return;
  Preferences::Remove(kEventsKey);
  Preferences::Remove(kStampKey);
  Log::Warning("GameEventsManager. Sanitizing Game Events, just in case.");
}

void GameEventsManager::storeData() const {
  if (!isAvailable()) return;
  Json stored = Json::MakeList();
  for (const GameEventRef& event : eventList_) stored.Add(event->serialize());
  Preferences::Set(kEventsKey, stored.Write());
  WriteStamp();
  Preferences::Save();
}

void GameEventsManager::OnFrame() {
  timeToUpdate_ -= Time::Delta();
  if (timeToUpdate_ > 0) return;
  timeToUpdate_ = 1;
  PurgeExpiredList();
  if (CheckForEndedEventsAndUpdatePhases()) RequestServerEvents();
}

// --- the list

GameEventRef GameEventsManager::getEvent(std::string_view eventType,
                                         std::optional<GameEventV2::Phase> eventPhase) const {
  for (const GameEventRef& event : eventList_) {
    if (event->type != eventType || (eventPhase && event->getPhase() != eventPhase)) continue;
    if (event->masterEnable && event->isDownloaded) return event;
    Trace("Didn't return ", event->ToString(), " because... ge.masterEnable=", event->masterEnable,
          " or ge.isDownloaded=", event->isDownloaded);
  }
  return nullptr;
}

void GameEventsManager::Append(GameEventRef event) {
  eventList_.push_back(event);
  checkDownloadDLC(event);
}

void GameEventsManager::checkDownloadDLC(const GameEventRef& event) {
  event->isDownloaded = event->dlcJson.empty();
  if (event->isDownloaded) return;
  Json dlc = Json::Parse(event->dlcJson);
  std::string path = dlc["path"].AsText(), name = dlc["name"].AsText();
  Trace(path, " ~~ ", name);
  LoadRemoteAsset::DownloadResource(
      path, name, DLC_Version(), this, [event](const ContentBundle* bundle) {
        if (!bundle) return;
        event->downloadedBundle = *bundle;
        event->isDownloaded = true;
        NotificationCenter::PostNotification(nullptr, kGameEventDataDownloaded);
      });
}

void GameEventsManager::PurgeExpiredList() {
  DateTime now = GameClock::UtcNow();
  std::erase_if(eventList_, [now](const GameEventRef& event) { return event->timeExpire < now; });
}

bool GameEventsManager::CheckForEndedEventsAndUpdatePhases() {
  bool anyEnded = false;
  for (const GameEventRef& event : eventList_) {
    GameEventV2::Phase before = std::exchange(event->currentPhase, event->getPhase());
    anyEnded |=
        before == GameEventV2::Phase::Running && event->currentPhase == GameEventV2::Phase::Ended;
  }
  return anyEnded;
}

void GameEventsManager::updateDesc(const Json& desc) {
  auto event = std::make_shared<GameEventV2>();
  // It dates them "in an hour", by a clock that no shift of the staff's moves.
  const DateTime told = ServerTime() - TimeSpan::Seconds(DateTimeCheat::Seconds());
  if (!event->init(desc, told)) {
    Log::Warning("Unable to parse Game Event " + desc.Write().substr(0, 500));
    return;
  }
  auto known = std::ranges::find(eventList_, event->id, &GameEventV2::id);
  if (known != eventList_.end())
    (*known)->update(desc, told);
  else if (eventList_.size() < kMostEvents)
    Append(event);
  else
    Log::WarnOnce("The server sends more game events than can be meant");
}

void GameEventsManager::allEventsPlusTickets(int diff) {
  if (isAvailable()) {
    NotificationCenter::PostNotification(this, kAddEventCurrency, diff);
  } else {
    long long sum = static_cast<long long>(uninitializedTickets_) + diff;
    uninitializedTickets_ = static_cast<int>(std::clamp<long long>(sum, INT_MIN, INT_MAX));
  }
}

// --- the server

void GameEventsManager::RequestServerEvents() {
  JsonApiRequester::Instance().DoGet(
      kEventsPath,
      [this](const std::string&, const JsonDictionary& answer) {
        requestResponse(answer.getData());
      },
      {.owner = this, .parameters = {{"p", kPlatformCode}, {"v", kProtocol}}});
}

void GameEventsManager::requestResponse(const Json& answer) {
  synching_ = false;
  if (Logger::GameEvents) Log::Info(answer.Write());
  if (!answer["success"].AsBool()) return;
  if (!answer["game_events"].IsList()) return Log::Warning("The game events came as no list");
  if (answer.Has("srv_time")) {
    std::optional<Decimal> seconds = Decimal::Parse(answer["srv_time"].AsText());
    if (!seconds || *seconds < 0 || seconds->ToDouble() > DateTime::Max().ToUnix()) {
      Log::Warning("The game events came with a time that is none");
      return;
    }
    GameClock::HearServer(DateTime::FromUnix(seconds->ToDouble()));
  }
  for (const Json& desc : answer["game_events"].Items()) updateDesc(desc);
  NotificationCenter::PostNotification(this, kGameEventDataReceived);
}

void GameEventsManager::PostUpdate(std::string_view eventName, Json data) {
  data.Set("event_name", eventName);
  syncEvent("POST", kEventsPath, std::move(data));
}

void GameEventsManager::PutUpdate(int eventID, Json data) {
  syncEvent("PUT", Str(kEventsPath, "/", eventID), std::move(data));
}

void GameEventsManager::syncEvent(const char* method, const std::string& path, Json data) {
  data.Set("p", kPlatformCode);
  data.Set("v", kProtocol);
  Send(method, path, data);
}

void GameEventsManager::Send(const char* method, const std::string& path, const Json& body) {
  JsonApiRequester::Instance().DoRequest(
      method, path, body,
      [this](const std::string&, const JsonDictionary& answer) { putResponse(answer.getData()); },
      {.owner = this});
}

void GameEventsManager::putResponse(const Json& answer) {
  synching_ = false;
  if (!answer["success"].AsBool()) return;
  if (answer.Has("id")) updateDesc(answer);
  NotificationData data;
  for (const auto& [key, value] : answer.Entries()) data.Set(key, value);
  NotificationCenter::PostNotification(this, kGameEventDataPutResponse, std::move(data));
}

// --- for the staff

void GameEventsManager::restartAllEvents() {
  for (const GameEventRef& event : eventList_) {
    Send("PUT", Str(kEventsPath, "/", event->id),
         Json::MakeMap({{"v", kProtocol}, {"user_id", Player::Instance().id}, {"reset", true}}));
  }
  NotificationCenter::PostNotification(this, kResetHack);
}

void GameEventsManager::almostCompleteAllEvents() {
  NotificationCenter::PostNotification(this, kAlmostCompleteHack);
}
