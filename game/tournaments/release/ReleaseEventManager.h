#pragma once
// The event around a newly released machine. While it runs, wins there raise the player's fortune
// rank, and each rank pays at once; when it is over, a place on the leaderboard pays too. The
// server opens it, and hears of new machines and of the player's rank from here.
#include <optional>
#include <string>
#include <vector>

#include "game/app/bus/FD.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/tournaments/release/ReleaseEvent.h"

struct Notification;

class ReleaseEventManager : public SceneSingleton<ReleaseEventManager>, public IFeature {
 public:
  static void Describe(ClassTable<ReleaseEventManager>& t);
  static constexpr const char* EVENT_NAME = "ReleaseEvent";
  static constexpr Notice<> WINNINGS_UPDATED{"OnReleaseEvent_WinningsUpdated"};
  static constexpr const char* kPromotedKey = "ReleaseEventPromotedId";  // once is enough

  bool testing = false;  // looks for an event as it starts

  bool IsAvailable() const override;
  static ReleaseEvent* CurrentReleaseEvent();  // running or over; none while the feature is locked
  static bool CheckAvailability() { return CurrentReleaseEvent(); }
  static bool CheckEventByMachineName(const std::string& name, bool returnTrueIfOver);

  // Capped, a win reaches the next rank at most. A negative amount takes back what free spins have
  // won since the last commit.
  static void UpdateWinnings(const Decimal& additionalWinnings, bool capWinnings,
                             bool fromFreespins);
  static void CommitFreeSpinsWinnings() { cachedBeforeWinnings = 0; }
  static void SendUpdatedStats(bool levelup);
  static Decimal TakeFinalReward();  // for its popup, which owes it from then on; 0 the second time
  static void LeaveCollectedEvent();  // on to the one that runs now

  void InitSceneSingleton() override;
  void OnStart() override;

 private:
  void OnGameEventDataReceived();
  void OnGameEventDataPutResponse(const Notification& notice);
  void Begin(GameEventRef event);
  void GreetInLobby();
  static void CheckForNewReleases(DateTime serverTime);

  std::optional<ReleaseEvent> currReleaseEvent;
  bool updatedThisSession = false;  // since the last change of the scene
  static inline Decimal cachedBeforeWinnings;
};
