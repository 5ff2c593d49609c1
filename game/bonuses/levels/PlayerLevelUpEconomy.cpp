#include "game/bonuses/levels/PlayerLevelUpEconomy.h"

#include <algorithm>
#include <array>
#include <vector>

#include "game/app/config/GameNames.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/storage/KnobsModel.h"
#include "runtime/Resources.h"

namespace {

using RewardPattern = std::vector<LevelUpRewardType>;

RewardPattern ReadPattern(const char* name) {
  const Json& data = Resources::ReadJson("bonuses/level_rewards.json")[name];
  RewardPattern pattern(data["period"].AsInt(1), LevelUpRewardType::FREE_COINS);
  for (const auto& [kind, levels] : data["levels"].Entries()) {
    for (const Json& level : levels.Items()) {
      pattern.at(level.AsInt() - 1) = ParseEnum<LevelUpRewardType>(kind).value();
    }
  }
  return pattern;
}

// The pattern in use, with coins in place of what this game doesn't give.
RewardPattern LevelRewards() {
  using Edition = CanopexGames::GameNames;
  using enum LevelUpRewardType;
  static const RewardPattern v1 = ReadPattern("V1"), v2 = ReadPattern("V2"),
                             auremont = ReadPattern("Auremont");
  RewardPattern pattern = CanopexGames::IsPlaying(Edition::Auremont)  ? auremont
                          : PlayerLevelUpController::UseStarJackpot() ? v2
                                                                      : v1;
  if (!KnobsModel::SecretGiftEnabled() || Economy::LevelCurveEcon() == 2) {
    std::ranges::replace(pattern, SECRET_GIFT, FREE_COINS);
  }
  if (CanopexGames::IsPlaying(Edition::Kellamount)) {
    std::ranges::replace(pattern, STATUS_BOOST, FREE_COINS);
  }
  return pattern;
}

// How many of the levels from 2 to the one before are of that kind.
int GetNumberOfTimesIncrement(int playerLevel, LevelUpRewardType kind) {
  if (playerLevel < 2) return 0;
  const RewardPattern pattern = LevelRewards();
  const int period = static_cast<int>(pattern.size()), before = playerLevel - 1;
  auto inFirst = [&](int levels) {
    return static_cast<int>(std::count(pattern.begin(), pattern.begin() + levels, kind));
  };
  return before / period * inFirst(period) + inFirst(before % period) - inFirst(1);
}

struct RewardGrowth {
  Decimal initial, increment, maximum;

  Decimal At(int playerLevel, LevelUpRewardType kind) const {
    return std::min(initial + increment * GetNumberOfTimesIncrement(playerLevel, kind), maximum);
  }
};

bool IsFirstCurve() { return Economy::LevelCurveEcon() == 1; }

RewardGrowth CoinGrowth() {
  if (IsFirstCurve()) return {0.0025_d, 0.000125_d, 0.025_d};
  auto knobOr = [](Decimal knob, Decimal builtIn) { return knob != 0 ? knob : builtIn; };
  return {knobOr(KnobsModel::LevelUpBonusInitial(), 0.00025_d),
          knobOr(KnobsModel::LevelUpBonusIncrement(), 0.0000125_d),
          knobOr(KnobsModel::LevelUpBonusMax(), 0.0025_d)};
}

bool IsLevelBoostActive() {
  return TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale18_2xLevelBoost);
}

}  // namespace

// --- kinds

PlayerLevelUpEconomy::LevelUpReward PlayerLevelUpEconomy::GetRewardForLevel(int playerLevel) {
  using enum LevelUpRewardType;
  const LevelUpRewardType kind = GetRewardTypeForLevel(playerLevel);
  const Decimal amount = kind == FREE_COINS        ? GetFreeCoinAmountForLevel(playerLevel)
                         : kind == SECRET_GIFT     ? GetSecretGiftAmountForLevel(playerLevel)
                         : kind == FREE_VIP_POINTS ? GetVipPointsAmountForLevel(playerLevel)
                                                   : Decimal();
  return {playerLevel, kind, amount, GetStarRewardTypeForLevel(playerLevel)};
}

LevelUpRewardType PlayerLevelUpEconomy::GetRewardTypeForLevel(int playerLevel) {
  return GetRewardTypeByIndex(std::max(playerLevel - 1, 0));
}

LevelUpRewardType PlayerLevelUpEconomy::GetRewardTypeByIndex(int index) {
  const RewardPattern pattern = LevelRewards();
  return pattern[index % pattern.size()];
}

StarRewardType PlayerLevelUpEconomy::GetStarRewardTypeForLevel(int playerLevel) {
  using enum StarRewardType;
  constexpr std::array StarRewards = {MEGA_STAR,  MAJOR_STAR, MAJOR_STAR, MINOR_STAR, MINOR_STAR,
                                      MINOR_STAR, MINI_STAR,  MINI_STAR,  MINI_STAR,  MINI_STAR};
  return StarRewards[std::max(playerLevel - 1, 0) % StarRewards.size()];
}

int PlayerLevelUpEconomy::GetNextLevelOccurrence(int playerLevel, LevelUpRewardType rewardType) {
  const RewardPattern pattern = LevelRewards();
  for (int level = playerLevel + 1; level <= playerLevel + std::ssize(pattern); ++level) {
    if (pattern[(level - 1) % pattern.size()] == rewardType) return level;
  }
  return 0;
}

// --- amounts

bool PlayerLevelUpEconomy::AreFreeCoinsDoubled() {
  return IsLevelBoostActive() || PerkSlots::IsLevelRewardWeekend();
}

Decimal PlayerLevelUpEconomy::GetFreeCoinAmountForLevel(int playerLevel) {
  const Decimal share = CoinGrowth().At(playerLevel, LevelUpRewardType::FREE_COINS);
  return Game::base199CreditPackSize() * share * (AreFreeCoinsDoubled() ? 2 : 1);
}

Decimal PlayerLevelUpEconomy::GetVipPointsAmountForLevel(int playerLevel) {
  return RewardGrowth{10, 1, 30}.At(playerLevel, LevelUpRewardType::FREE_VIP_POINTS);
}

Decimal PlayerLevelUpEconomy::GetSecretGiftAmountForLevel(int playerLevel) {
  return Game::base199CreditPackSize() *
         RewardGrowth{0.25_d, 0.05_d, 2.5_d}.At(playerLevel, LevelUpRewardType::SECRET_GIFT);
}

// --- the star jackpot

Decimal PlayerLevelUpEconomy::GetJackpotCoinByOrdinal(int i) {
  const int steps = std::clamp(i, 0, WHEEL_WEDGE_NUM - 1);
  const Decimal share =
      IsFirstCurve() ? 0.0025_d + 0.000125_d * steps : 0.00025_d + 0.000025_d * steps;
  return WithLevelBoost(Game::base199CreditPackSize() * share);
}

Decimal PlayerLevelUpEconomy::GetStarJackpotReward(StarRewardType star) {
  const Decimal first[] = {2, 0.1_d, 0.05_d, 0.025_d};
  const Decimal others[] = {0.02_d, 0.001_d, 0.005_d, 0.00025_d};
  const auto index = static_cast<std::size_t>(star);
  if (index >= std::size(first)) return 0;
  return WithLevelBoost(Game::base199CreditPackSize() * (IsFirstCurve() ? first : others)[index]);
}

Decimal PlayerLevelUpEconomy::WithLevelBoost(const Decimal& wedgeAmount) {
  return wedgeAmount * (IsLevelBoostActive() ? 2 : 1);
}
