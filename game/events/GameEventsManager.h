#pragma once
// Fetches the server's events, keeps them over a restart and follows their phases. A feature
// observes kGameEventDataReceived and looks for its own:
//
//   if (GameEventRef event = GameEventsManager::Instance()->getEvent("WeekendBenefit")) ...
//
// It also posts kGameEventDataPutResponse with the entries of the answer to a report, each a
// Json, kGameEventDataDownloaded when an event's bundle has come, and kAddEventCurrency. A
// clock that was set back since the last run switches all of it off for this one.
#include <string>
#include <string_view>
#include <vector>

#include "core/Slot.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/app/time/GameClock.h"
#include "game/events/GameEventV2.h"

class GameEventsManager : public SceneSingleton<GameEventsManager> {
 public:
  static void Describe(ClassTable<GameEventsManager>& t);

  // The first of its type that is enabled and downloaded, in any phase unless one is asked for.
  GameEventRef getEvent(std::string_view eventType,
                        std::optional<GameEventV2::Phase> eventPhase = {}) const;
  const std::vector<GameEventRef>& getActiveEvents() const { return eventList_; }
  DateTime ServerTime() const { return GameClock::ServerNow(); }
  bool isAvailable() const { return initialized_ && !cheating_; }

  void RequestServerEvents();
  void PostUpdate(std::string_view eventName, Json data);  // reports a new event
  void PutUpdate(int eventID, Json data);                  // reports progress in one
  void allEventsPlusTickets(int diff);                     // kept until it is available

  // --- for the staff
  void restartAllEvents();
  void almostCompleteAllEvents();

  static inline constinit Slot<int()> DLC_Version;  // of the catalogue's content

  void InitSceneSingleton() override;
  void OnFrame() override;
  void OnAppPause(bool) override { storeData(); }
  void OnAppQuit() override { storeData(); }

 private:
  void init();
  void LoadStoredEvents();
  void storeData() const;
  void Append(GameEventRef event);
  void checkDownloadDLC(const GameEventRef& event);
  void PurgeExpiredList();
  bool CheckForEndedEventsAndUpdatePhases();

  void syncEvent(const char* method, const std::string& path, Json data);
  void Send(const char* method, const std::string& path, const Json& body);
  void requestResponse(const Json& answer);
  void putResponse(const Json& answer);
  void updateDesc(const Json& desc);

  std::vector<GameEventRef> eventList_;  // in the order of their first arrival
  float timeToUpdate_ = 1;
  int uninitializedTickets_ = 0;
  bool initialized_ = false, cheating_ = false;
  bool synching_ = false;  // the first fetch is on its way
};

inline constexpr Notice<> kGameEventDataReceived{"OnGameEventDataReceived"};
// The entries of the answer, each a Json.
inline constexpr Notice<NotificationData> kGameEventDataPutResponse{"OnGameEventDataPutResponse"};
inline constexpr Notice<> kGameEventDataDownloaded{"OnGameEventDataDownloaded"};
inline constexpr Notice<int> kAddEventCurrency{"OnAddEventCurrency", "extraCurrency"};
