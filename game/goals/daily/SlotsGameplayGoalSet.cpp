/*
 * Builds the list of daily goals from the JSON catalogue. Rewards and many targets are worked out
 * during loading from the store's packs and the player's VIP points, so a list holds the figures
 * of the moment it was loaded. Each way of stating a target ends as text in the goal's range, with
 * commas between several values.
 */
#include "game/goals/daily/SlotsGameplayGoalSet.h"

#include <algorithm>

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/GameNames.h"
#include "game/perks/SaleType.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PackagesManager.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/Resources.h"

namespace {

const Json& GoalCatalogue() { return Resources::ReadJson("goals/daily_goals.json"); }

Decimal CreditsOfPack(int index) {
  return PackagesManager::GetCreditsAmountByIndex(PackagesManager::CREDITS, index);
}
Decimal base199CreditPackSize() { return CreditsOfPack(0); }
Decimal maxCreditPackSize() {
  return CreditsOfPack(static_cast<int>(PackagesManager::GetCreditsForGame().size()) - 1);
}

// With a pack of 10000 credits, a share of 0.25 gives 2500, or 1250 in the two halved games.
// Without shares it logs a warning and returns an empty list.
std::vector<Decimal> CreateRewardArray(const Json& multipliers) {
  using namespace CanopexGames;
  const bool isHalved = IsPlaying(GameNames::Auremont) || IsPlaying(GameNames::Kellamount);
  const Decimal pack = base199CreditPackSize() * (isHalved ? 0.5_d : 1_d);
  std::vector<Decimal> rewards;
  for (const Json& share : multipliers.Items())
    rewards.push_back((share.AsDecimal() * pack).Round());
  if (rewards.empty()) {
    Log::Warning(
        "SlotsGameplayGoalSet :: CreateRewardArray : Trying to create an empty reward array!");
  }
  return rewards;
}

// Shares of 0.5 and 2 with a pack of 1000 give "500,2000".
std::string PackRange(const Json& multipliers, const Decimal& pack) {
  std::vector<std::string> targets;
  for (const Json& share : multipliers.Items())
    targets.push_back((share.AsDecimal() * pack).Round().ToText());
  return Join(targets, ",");
}

// The purchase's projected total minus the present total leaves just the points it would add.
std::string VipPointsOfPrice(float price) {
  return Str(VipHandler::HypothesizeTotalVIPPointsFromPurchase(price, SaleType::normal_sale) -
             VipHandler::TotalPlayerPoints());
}

// The dearest package up to 49.99, and the one after it.
std::string VIPBigPurchaseRange() {
  auto price = [](int i) { return PackagesManager::GetPriceByIndex(PackagesManager::CREDITS, i); };
  // Starting at the last pack but one guarantees that index + 1 exists. The search walks down and
  // relies on prices that rise with the index: for 4.99, 9.99, 49.99 and 99.99 it stays at 49.99
  // and pairs it with 99.99. It stops at index 1 even if that price is above the limit.
  int index = static_cast<int>(PackagesManager::GetCreditsForGame().size()) - 2;
  // Fewer than two packs can't form a pair, so a fixed target is used.
  if (index < 0) return "4610";
  while (index > 1 && price(index) > 49.99f) --index;
  return VipPointsOfPrice(price(index)) + "," + VipPointsOfPrice(price(index + 1));
}

// The first source that applies wins: VIP points, then shares of the smallest pack, then of the
// largest, then the plain range. A line should therefore carry only one of them.
std::string RangeOfGoal(const Json& line) {
  const std::string vipPoints = line["vipPointsOf"].AsText();
  if (vipPoints == "BigPurchase") return VIPBigPurchaseRange();
  // A last price below 1.99, including zero, is raised to 1.99.
  if (vipPoints == "HighestPurchase")
    return VipPointsOfPrice(std::max(Player::Instance().lastPurchasePrice, 1.99f));
  if (line.Has("smallPacks")) return PackRange(line["smallPacks"], base199CreditPackSize());
  if (line.Has("maxPacks")) return PackRange(line["maxPacks"], maxCreditPackSize());
  return line["range"].AsText();
}

}  // namespace

std::vector<GoalInfo> SlotsGameplayGoalSet::LoadDefinition() {
  std::vector<GoalInfo> goals;
  for (const Json& line : GoalCatalogue()["goals"].Items()) {
    const auto feature = ParseEnum<FeatureNames>(line["feature"].AsText());
    // Only a recognised feature can hide a goal; a line whose feature is missing or unknown is
    // kept.
    if (feature && !FeatureLocker::FeatureCanBeShown(*feature)) continue;
    // The reference is good only until the next emplace_back, which may move the goals, so it must
    // not outlive this pass.
    GoalInfo& goal = goals.emplace_back();
    goal.identifier = line["id"].AsText();
    goal.tier = line["slot"].AsInt();
    goal.weight = line["weight"].AsInt();
    goal.firstGoal = line["first"].AsBool();
    goal.forceTest = line["forceTest"].AsBool();
    goal.defaultDescription = line["text"].AsText();
    goal.uiType = ParseEnum<GoalUIType>(line["ui"].AsText()).value_or(GoalUIType::Text);
    goal.range = RangeOfGoal(line);
    goal.rewards = CreateRewardArray(line["rewards"]);
    // Indexing alone adds the name with a blank value.
    for (const Json& name : line["parameters"].Items()) goal.parameters[name.AsText()];
    for (const Json& word : line["conditions"].Items()) goal.conditions.push_back(word.AsText());
  }
  return goals;
}

std::string SlotsGameplayGoalSet::ChannelLink() { return GoalCatalogue()["channel"].AsText(); }
