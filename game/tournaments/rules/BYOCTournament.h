#pragma once
// One running tournament, simulated on the device a second at a time: opponents arrive, play and
// give up, every bet feeds the prize pool, and the player's wins are the player's score.
#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/DateTime.h"
#include "core/Json.h"
#include "game/app/time/GameClock.h"
#include "game/engine/machine/RandomSet.h"
#include "game/tournaments/rules/BYOCBot.h"

class BYOCTournament {
 public:
  using Difficulty = std::map<int, int>;  // a profile's share of the field, in percent

  BYOCTournament() = default;
  // A record that can't be read gives a tournament that is over and pays nothing.
  explicit BYOCTournament(const Json& record);
  Json serialize() const;

  // --- the field
  void assignBotProfileWeights(const Difficulty& difficulty);
  void addBot();
  void performTime(int maxCatchUpSeconds);
  int SecondsBehind() const;  // that are still to be simulated
  void runBots();
  void CatchUp();                // all at once, for a screen that shows it
  bool detectTimeCheat() const;  // it is of a time to come
  void Move(TimeSpan span);      // in time, with a clock that was set
  double getSecondsLeft() const { return (timeEnd - GameClock::UtcNow()).TotalSeconds(); }

  // --- money
  void incPrize(const Decimal& spend);
  void playerPaidSpin(const Decimal& amount);

  // --- places; 1 is the first
  int getPlayerPlace() const;
  const BYOCBot* getBotAtPlace(int place) const;  // none in an empty field
  Decimal getPlayerPayout() const;
  Decimal getPayoutAtPlace(int place) const { return getTop50Payout(place); }
  Decimal getTop50Payout(int place) const { return Payout(place, 0); }
  Decimal getTop25Payout(int place) const { return Payout(place, 1); }
  Decimal getTop10Payout(int place) const { return Payout(place, 2); }
  static constexpr int getMinimumPlaceToGetPayout() { return 50; }
  static std::string BracketOf(int place);  // the places that pay the same: "2", "11 - 25"

  std::string name = "TournamentName";
  std::vector<std::string> machineList;
  DateTime lastTimestamp, timeEnd;  // simulated up to the first
  Decimal prize;
  bool prizeDoubledFromPerk = false;
  Decimal betContribution = 0.001_d;
  Decimal maxContribFactor = 0.1_d;  // of one contribution, in the cheapest credit packs

  std::vector<BYOCBot> botList;  // the best first
  int totalPlayers = 1;          // all that ever took part
  Decimal secondsTilNewBots, secondsTilBotsPlay;
  Decimal botPlayRate = 8, botDropOutChance = 0.1_d, newBotInterval = 100;
  int newBotCountBase = 5, newBotCountRange = 5;

  Decimal playerScore, highestPlayerBet, totalPlayerSpent;
  int totalPlayerPaidSpins = 0;
  DateTime firstPlayed;
  std::string lastMachinePlayed;
  bool abandoned = false, resumed = false;

 private:
  bool deserialize(const Json& data);
  void setupBotProfileWeights(std::vector<int> bpw);
  int rollProfileEnforcingDistribution();
  void RankAndCountBots();
  Decimal Payout(int place, int table) const;

  bool botsNeedToPlay = false;
  std::vector<int> botProfileWeights;  // from profile 1 on
  RandomSet botProfileRoller{true};
  std::array<int, BYOCBot::kProfiles + 1> botProfileCounts{};
};

using TournamentRef = std::shared_ptr<BYOCTournament>;
