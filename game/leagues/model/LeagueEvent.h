#pragma once
// A club event binds a machine to a club for a while: what the members win there counts toward
// three stages. Their targets (LeaguesEconomy::GetReqForEvent) are cumulative.
#include "game/leagues/model/EncodableModel.h"

struct LeagueEvent : EncodableModel<LeagueEvent> {
  static constexpr int kStages = 3;
  static const Keys& KeyedFields();
  Decimal GetCoins() const { return Decimal::ParseOr(CoinsMultiplier, 0); }
  bool IsComplete() const { return Stage >= kStages; }

  int Id = 0;
  bool Current = false;
  std::string CoinsMultiplier;  // the club's so far, in the cheapest packs of credits
  std::string Machine;
  bool Paid = false;
  int Stage = 0;  // how many are done
  int Level = 0;  // of the club, when it began
  Json Mvps;      // from the local server: coins by member id
};
using LeagueEvents = std::vector<LeagueEvent>;

struct LeagueEventReward : EncodableModel<LeagueEventReward> {
  static const Keys& KeyedFields();
  Decimal GetAmount() const { return Decimal::ParseOr(amount, 0); }
  void Combine(const LeagueEventReward& other);  // a stage that is covered adds nothing

  std::string machine;
  std::string amount;   // in the cheapest packs of credits
  int stage = 0;        // 1 to 3; of a combined one, the highest
  Decimal date;         // Unix seconds; 0: not told
  std::string player;   // by his id on the server that gave it
  int startStage = -1;  // the lowest of a combined one; not keyed
};
using LeagueEventRewards = std::vector<LeagueEventReward>;
