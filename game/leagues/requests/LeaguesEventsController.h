#pragma once
// The club's events, and the rewards of theirs that the player hasn't collected. The server lists a
// reward until it is taken, so it is kept on the device from then on. The rewards window shows
// PendingRewards, adds the credits and calls ConsumeAllPendingReward in the same frame: both are
// one write.
#include "game/leagues/model/LeagueEvent.h"
#include "game/leagues/requests/LeaguesServerController.h"

class LeaguesEventsController : public LeaguesServerController {
 public:
  void OnCreated() override;

  void GetEvents(Member me, Reply reply);
  void BuyEvent(Member me, const Json& receipt, Reply reply);
  void ContributeCoinsToEvent(Member me, const std::string& machine, const Decimal& multiplier,
                              Reply reply);  // nothing for a machine without an event
  void ProcessServerCall(const Json& answer);

  const LeagueEvent* FindEventByMachine(std::string_view machine) const;  // until the next answer
  bool IsEventMachine(std::string_view machine) const { return FindEventByMachine(machine); }
  bool IsEventCompleted(std::string_view machine) const;
  LeagueEvents GetCompletedEvents() const;
  LeagueEvents GetSortedIncompleteEvents() const;  // the richest first

  // Returns the coins of those that were still pending, which is what is to be paid.
  Decimal ConsumeAllPendingReward(LeagueEventRewards rewards);

  LeagueEventRewards PendingRewards;  // the newest first
  LeagueEvents CurrentEvents;
  int ActiveEventMachinesCount = 0;
  bool combineRewardTiers = false;  // one entry a machine, not one a stage

 private:
  void UpdateEvent(const Json& object);
  void ParseEventRewards(const Json& list);
  void StoreRewards() const;
};
