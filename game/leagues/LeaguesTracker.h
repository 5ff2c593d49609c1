#pragma once
// What analytics learn of the leagues, and the totals of a day that they are told.
#include <deque>
#include <string>

#include "core/Json.h"

class LeaguesTracker {
 public:
  static void AddLeaguePointsContributionFromSlots(int points);
  static void AddDirectCreditContribution(const Decimal& credits);
  static void AddToChatMessageCount();
  static int NumCompletedEvents();  // the most that were seen today
  static void SetNumCompletedEvents(int count);

  static void CheckDailyRollover();
  static void TrackGuildJoined(bool created, bool invited);
  static void TrackGuildKicked(int clubId);  // the main screen notices that
  static void TrackSeasonRollover();
  static void InjectLeaguesPlayerGlobals(Json& properties);

  static inline std::deque<std::string> DebugLogicLogs;  // on the staff's devices; with markup

 private:
  static void FlushDailyData();
};
