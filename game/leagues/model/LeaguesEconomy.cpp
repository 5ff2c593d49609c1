/*
 * Keeps one shared set of tables and answers questions about prices, levels, event stages, season
 * rewards and pro passes from it. The tables start from built-in values, and Update overwrites the
 * parts that the server sends, so a later call may give another result than an earlier one.
 * Amounts in coins become credits by multiplying with the base pack, and go back by dividing.
 * Lookups by index or tier return copies, and a blank row where there is none, so callers needn't
 * check for missing data.
 */
#include "game/leagues/model/LeaguesEconomy.h"

#include <limits>

#include "core/Text.h"
#include "game/leagues/LeaguesManager.h"
#include "game/player/Game.h"
#include "runtime/Resources.h"

namespace {

constexpr Decimal kSupportOptions[] = {0.025_d, 0.05_d, 0.1_d, 0.2_d, 0.3_d, 0.4_d,
                                       0.5_d,   0.6_d,  0.8_d, 1_d,   1_d};  // by VIP tier
constexpr int kSupportFactors[] = {1, 2, 5, 10};                             // by choice

Decimal BasePack() { return Game::base199CreditPackSize(); }

// The table must have at least one row: with none, the upper bound would be -1, below the lower
// one, which std::clamp doesn't allow. GetNextLevel checks for that first.
template <class Table>
auto NearestRow(const Table& table, int index) {
  return table[std::clamp(index, 0, static_cast<int>(std::size(table)) - 1)];
}

// An index of -1, as for a member without a pro level, gives a blank row like one past the end
// does.
template <class Row>
Row RowOrEmpty(const std::vector<Row>& table, int index) {
  return index >= 0 && index < static_cast<int>(table.size()) ? table[index] : Row();
}

// A malformed one counts as empty, so that those after it keep their places.
template <class Model>
Model ModelOrEmpty(const Json& object) {
  auto model = Model::From(object);
  return model ? *model : Model();
}

std::vector<GuildLevel> ReadGuildLevels(const Json& list) {
  std::vector<GuildLevel> levels;
  for (const Json& row : list.Items()) {
    if (!row.Has("max_members")) continue;
    levels.push_back({row["max_members"].AsInt(), row["coin_support"].AsInt()});
  }
  // A level is found by its place, so the rows must run from the smallest club to the largest
  // whatever order they came in.
  std::ranges::stable_sort(levels, {}, &GuildLevel::MaximumMembers);
  return levels;
}

// Levels count from 1 and stages from 0: level 2, stage 0 is the first entry of the second row. An
// unknown stage comes back blank, which GetCoinReq reads as a requirement of 1 and not 0.
LeagueStage StageOfEvent(int stage, int level) {
  if (level < 1) return {};
  return RowOrEmpty(RowOrEmpty(LeaguesEconomy::Numbers().eventsDataList, level - 1), stage);
}

// While the subscription is in use its one pass applies, and the level isn't looked at.
ProMembershipPass PassOfLevel(int level) {
  const LeaguesEconomy::Tables& numbers = LeaguesEconomy::Numbers();
  return LeaguesManager::isUsingLeaguesproSubscription()
             ? numbers.subscriptionProMembershipPass
             : RowOrEmpty(numbers.proMemberships, level);
}

}  // namespace

const LeagueStage::Keys& LeagueStage::KeyedFields() {
  static const Keys keys{{&LeagueStage::coinsRequirement, "requirement"},
                         {&LeagueStage::coinsReward, "coins"},
                         {&LeagueStage::pointsReward, "points"}};
  return keys;
}

const SeasonReward::Keys& SeasonReward::KeyedFields() {
  static const Keys keys{{&SeasonReward::cat1, "1_2"},
                         {&SeasonReward::cat2, "3_5"},
                         {&SeasonReward::cat3, "6_11"},
                         {&SeasonReward::cat4, "12"}};
  return keys;
}

const ProMembershipPass::Keys& ProMembershipPass::KeyedFields() {
  static const Keys keys{{&ProMembershipPass::coinsReward, "coins"},
                         {&ProMembershipPass::pointsReward, "points"}};
  return keys;
}

Decimal GuildLevel::CoinSupportRequired() const { return BasePack() * RequiredCoinSupport; }

// As rank counts from 0, the limits are one lower than in the JSON names: fifth place is rank 4
// and gets cat2, sixth is rank 5 and gets cat3.
Decimal SeasonReward::GetRewardFromRank(int rank) const {
  return Decimal::ParseOr(rank < 2 ? cat1 : rank < 5 ? cat2 : rank < 11 ? cat3 : cat4, 0);
}

// With a base pack of 1000 credits a club costs 1000 and the first bonus is 250. The built-in
// levels pass through the same reader as the server's, so both are sorted alike.
LeaguesEconomy::Tables::Tables()
    : CostToCreate(BasePack()),
      FirstGuildBonus((BasePack() / 4).Round()),
      GuildLevels(ReadGuildLevels(Resources::ReadJson("leagues/club_levels.json")["definition"])) {
  subscriptionProMembershipPass.coinsReward = "1.5";
  subscriptionProMembershipPass.pointsReward = "0.15";
}

// Built at the first call and then kept. The reference is to the live tables, so what is written
// through it holds for everyone.
LeaguesEconomy::Tables& LeaguesEconomy::Numbers() {
  static Tables tables;
  return tables;
}

// --- coins, credits and points

Decimal LeaguesEconomy::GetCreditsForCoinsMultiplier(const Decimal& multiplier) {
  return BasePack() * multiplier;
}

// With a base pack of 1000 and 0.05 per point, a point is worth 50 credits, so winnings of 1000
// give 20 points. A worth of zero would mean a division by zero, and the clamp keeps huge winnings
// within an int.
int LeaguesEconomy::GetLeaguePointsFromWinnings(const Decimal& winnings) {
  const Decimal worth = GetWinningsFromLeaguePoints(1);
  if (worth.Sign() <= 0) return 0;
  return std::clamp<Decimal>(winnings / worth, 0, std::numeric_limits<int>::max()).ToInt();
}

Decimal LeaguesEconomy::GetWinningsFromLeaguePoints(int points) {
  return BasePack() * Numbers().LeaguePointsPerWinningsBase * points;
}

Decimal LeaguesEconomy::GetMultiplierFromWinningsForEventContributions(const Decimal& winnings) {
  return winnings / BasePack();
}

Decimal LeaguesEconomy::GetReqWinningsFromEventMult(const Decimal& multiplier) {
  return GetCreditsForCoinsMultiplier(multiplier);
}

// A season counts as seven days, and fewer than one season as one, which also keeps the divisor
// above zero. 14 coins over 2 seasons make one base pack a day.
Decimal LeaguesEconomy::GetRewardedCoinsPerDay(const Decimal& totalRewardedCoins, int seasons) {
  return BasePack() * totalRewardedCoins / (Decimal(7) * std::max(seasons, 1));
}

// --- levels, events and seasons

GuildLevel LeaguesEconomy::GetCurrentLevel(int level) {
  return GetNextLevel(std::max(level, 1) - 1);
}

GuildLevel LeaguesEconomy::GetNextLevel(int level) {
  return Numbers().GuildLevels.empty() ? GuildLevel() : NearestRow(Numbers().GuildLevels, level);
}

// VIP tier 3 with choice 2 gives 0.2 times 5, which is 1 coin. Tiers above 10 use the last option.
Decimal LeaguesEconomy::GetSupportOption(int vipTier, int choice) {
  return NearestRow(kSupportOptions, vipTier) * NearestRow(kSupportFactors, choice);
}

Decimal LeaguesEconomy::GetReqForEvent(int stage, int level) {
  return StageOfEvent(stage, level).GetCoinReq();
}

Decimal LeaguesEconomy::GetCoinRewardForEvent(int stage, int level) {
  return StageOfEvent(stage, level).GetCoinReward() * BasePack();
}

int LeaguesEconomy::GetPointRewardForEvent(int stage, int level) {
  return StageOfEvent(stage, level).pointsReward;
}

SeasonReward LeaguesEconomy::GetSeasonRewardForTier(GuildTier tier) {
  auto found = Numbers().seasonRewards.find(Replace(EnumName(tier), "_", " "));
  return found == Numbers().seasonRewards.end() ? SeasonReward() : found->second;
}

// --- pro membership

ProMembershipPass LeaguesEconomy::currentProMembershipPass() {
  const LeaguesDataController* data = LeaguesManager::DAO();
  return PassOfLevel(data ? data->MyProfile()->proMembershipLevel : -1);
}

Decimal LeaguesEconomy::GetDailyCoinRewardForMembershipLevel(int level) {
  return RowOrEmpty(Numbers().proMemberships, level).DailyCoinsBase() * BasePack();
}

Decimal LeaguesEconomy::GetCurrentDailyCoinRewardForMembership() {
  return currentProMembershipPass().DailyCoinsBase() * BasePack();
}

Decimal LeaguesEconomy::GetPointsMultiplierForMember(const GuildMember& member) {
  if (member.proMembershipLevel == -1 || !member.isProMembershipActive) return 1;
  // The bonus is a fraction, so 0.15 gives 1.15. A negative one counts as none, which keeps the
  // result at 1 or more and fit to divide by.
  return 1 + std::max<Decimal>(PassOfLevel(member.proMembershipLevel).PointsBonusPercent(), 0);
}

Decimal LeaguesEconomy::GetLeaguePointsForMember(const GuildMember& member, bool unboosted) {
  if (!unboosted) return member.leaguePoints;
  // The points held already include the bonus, so it is divided out: 115 points at 1.15 were 100.
  // Fractions go up, so 116 gives 101.
  return (member.leaguePoints / GetPointsMultiplierForMember(member)).Ceiling();
}

// --- from the server

void LeaguesEconomy::Update(const Json& economy) {
  Tables& numbers = Numbers();
  numbers.LeaguePointsPerWinningsBase =
      economy["win_per_point"].AsDecimal(numbers.LeaguePointsPerWinningsBase);
  numbers.CostToCreate =
      std::max<Decimal>(economy["cost_of_club"].AsDecimal(numbers.CostToCreate), 0);
  numbers.proMembershipDaysLength =
      economy["pro"]["league_pass_duration"].AsInt(numbers.proMembershipDaysLength);
  UpdateEventsEconomy(economy["events"]["definition"]);
  UpdateSeasonRewardsEconomy(economy["season_rewards"]);
  UpdateGuildRanksEconomy(economy["club_members_coins"]["definition"]);
  UpdateProMembershipsEconomy(economy["pro"]["passes"]);
}

// A list without a usable row leaves the levels as they are, whereas an empty list does clear the
// events and passes below.
void LeaguesEconomy::UpdateGuildRanksEconomy(const Json& list) {
  if (auto levels = ReadGuildLevels(list); !levels.empty()) Numbers().GuildLevels = levels;
}

void LeaguesEconomy::UpdateEventsEconomy(const Json& list) {
  if (!list.IsList()) return;
  Numbers().eventsDataList.clear();
  for (const Json& event : list.Items()) {
    if (!event.Has("stages")) continue;
    auto& stages = Numbers().eventsDataList.emplace_back();
    for (const Json& stage : event["stages"].Items()) {
      stages.push_back(ModelOrEmpty<LeagueStage>(stage));
    }
  }
}

// The keys are stored as sent and must match what GetSeasonRewardForTier builds from the enum:
// Gold_II is looked up as "Gold II".
void LeaguesEconomy::UpdateSeasonRewardsEconomy(const Json& byTier) {
  if (!byTier.IsMap()) return;
  Numbers().seasonRewards.clear();
  for (const auto& [tier, reward] : byTier.Entries()) {
    Numbers().seasonRewards[tier] = ModelOrEmpty<SeasonReward>(reward);
  }
}

void LeaguesEconomy::UpdateProMembershipsEconomy(const Json& list) {
  if (!list.IsList()) return;
  Numbers().proMemberships.clear();
  for (const Json& pass : list.Items()) {
    Numbers().proMemberships.push_back(ModelOrEmpty<ProMembershipPass>(pass));
  }
}
