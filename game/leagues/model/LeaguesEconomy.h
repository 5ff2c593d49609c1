#pragma once
// The numbers of the leagues, and what turns them into credits and points. "Coins" are counted in
// the cheapest credit pack. Events, season rewards and passes are empty until the server's first
// answer; what is asked before then is nothing, never an error.
#include <map>

#include "core/DateTime.h"
#include "game/leagues/model/Guild.h"

struct GuildLevel {
  int MaximumMembers = 0;
  int RequiredCoinSupport = 0;          // coins, from the level below
  Decimal CoinSupportRequired() const;  // the same in credits
};

struct LeagueStage : EncodableModel<LeagueStage> {
  static const Keys& KeyedFields();
  Decimal GetCoinReq() const { return Decimal::ParseOr(coinsRequirement, 1); }
  Decimal GetCoinReward() const { return Decimal::ParseOr(coinsReward, 0); }

  std::string coinsRequirement, coinsReward;
  int pointsReward = 0;
};

struct SeasonReward : EncodableModel<SeasonReward> {
  static const Keys& KeyedFields();
  Decimal GetCategory1Reward() const { return Decimal::ParseOr(cat1, 0); }  // places 1 and 2
  Decimal GetCategory2Reward() const { return Decimal::ParseOr(cat2, 0); }  // 3 to 5
  Decimal GetCategory3Reward() const { return Decimal::ParseOr(cat3, 0); }  // 6 to 11
  Decimal GetCategory4Reward() const { return Decimal::ParseOr(cat4, 0); }  // 12 and below
  Decimal GetRewardFromRank(int rank) const;  // counted from 0, unlike every other rank

  std::string cat1, cat2, cat3, cat4;
};

struct ProMembershipPass : EncodableModel<ProMembershipPass> {
  static const Keys& KeyedFields();
  Decimal DailyCoinsBase() const { return Decimal::ParseOr(coinsReward, 0); }
  Decimal PointsBonusPercent() const { return Decimal::ParseOr(pointsReward, 0); }  // 0.15 is 15 %

  std::string coinsReward, pointsReward;
};

class LeaguesEconomy {
 public:
  static constexpr TimeSpan AllowedDonationInterval = TimeSpan::Days(1);  // between contributions

  struct Tables {
    Tables();                               // the built-in ones
    Decimal CostToCreate, FirstGuildBonus;  // credits
    Decimal LeaguePointsPerWinningsBase = 0.05_d;
    std::vector<GuildLevel> GuildLevels;
    std::vector<std::vector<LeagueStage>> eventsDataList;  // by club level, from 1
    std::map<std::string, SeasonReward> seasonRewards;     // by "Gold II"
    std::vector<ProMembershipPass> proMemberships;         // by pro level
    ProMembershipPass subscriptionProMembershipPass;
    int proMembershipDaysLength = 7;
  };
  static Tables& Numbers();

  // --- coins, credits and points
  static Decimal GetCreditsForCoinsMultiplier(const Decimal& multiplier);
  static int GetLeaguePointsFromWinnings(const Decimal& winnings);
  static Decimal GetWinningsFromLeaguePoints(int points);
  static Decimal GetMultiplierFromWinningsForEventContributions(const Decimal& winnings);
  static Decimal GetReqWinningsFromEventMult(const Decimal& multiplier);
  static Decimal GetRewardedCoinsPerDay(const Decimal& totalRewardedCoins, int seasons);  // credits

  // --- a club's level, from 1; the nearest row for one that isn't there
  static GuildLevel GetCurrentLevel(int level);
  static GuildLevel GetNextLevel(int level);
  static Decimal GetSupportOption(int vipTier, int choice);  // coins; choices 0 to 3

  // --- an event's stage, from 0
  static Decimal GetReqForEvent(int stage, int level);         // coins; 1 when unknown
  static Decimal GetCoinRewardForEvent(int stage, int level);  // credits
  static int GetPointRewardForEvent(int stage, int level);

  static SeasonReward GetSeasonRewardForTier(GuildTier tier);

  // --- pro membership
  static ProMembershipPass currentProMembershipPass();             // the player's
  static Decimal GetDailyCoinRewardForMembershipLevel(int level);  // credits
  static Decimal GetCurrentDailyCoinRewardForMembership();
  static Decimal GetPointsMultiplierForMember(const GuildMember& member);
  static Decimal GetLeaguePointsForMember(const GuildMember& member, bool unboosted);

  // --- from the server; each replaces its table
  static void Update(const Json& economy);  // whichever parts it has
  static void UpdateGuildRanksEconomy(const Json& list);
  static void UpdateEventsEconomy(const Json& list);
  static void UpdateSeasonRewardsEconomy(const Json& byTier);
  static void UpdateProMembershipsEconomy(const Json& list);
};
