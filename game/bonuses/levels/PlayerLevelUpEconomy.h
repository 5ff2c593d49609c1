#pragma once
// What each level brings, which star it carries, and what the star jackpot's wedges are worth.
// The kinds repeat in the patterns of assets/bonuses/level_rewards.json; an amount grows with
// every earlier level of its kind, and coins are shares of the cheapest pack.
#include "core/Decimal.h"
#include "core/Enum.h"

NAMED_ENUM(LevelUpRewardType, FREE_COINS, SECRET_GIFT, STATUS_BOOST, FREE_VIP_POINTS, FREE_PERK,
           STAR_JACKPOT_SPIN)
NAMED_ENUM(StarRewardType, MEGA_STAR, MAJOR_STAR, MINOR_STAR, MINI_STAR)

class PlayerLevelUpEconomy {
 public:
  static constexpr int WHEEL_WEDGE_NUM = 12;

  struct LevelUpReward {
    int level = 0;
    LevelUpRewardType levelUpRewardType{};
    Decimal amount;  // of coins or VIP points
    StarRewardType starRewardType{};
    bool isDoubleCoinsEligible = false;  // the amount is the half, and a video restores the whole

    bool Is(LevelUpRewardType kind) const { return levelUpRewardType == kind; }
    bool IsCoinsOrPoints() const {
      return Is(LevelUpRewardType::FREE_COINS) || Is(LevelUpRewardType::FREE_VIP_POINTS);
    }
  };

  struct WheelWedgeReward {
    bool isStarReward = false;
    Decimal amount;
    StarRewardType starType = StarRewardType::MINI_STAR;

    void SetCoinWedge(const Decimal& coins) { *this = {false, coins, starType}; }
    void SetStarWedge(StarRewardType star) { *this = {true, GetStarJackpotReward(star), star}; }
  };

  struct DoubleLevelUpCoinsReward {
    bool enabled = false;
    int dailyLimit = 10;  // for the life of the install
  };

  static LevelUpReward GetRewardForLevel(int playerLevel);
  static LevelUpRewardType GetRewardTypeForLevel(int playerLevel);
  static LevelUpRewardType GetRewardTypeByIndex(int index);
  static StarRewardType GetStarRewardTypeForLevel(int playerLevel);
  static int GetNextLevelOccurrence(int playerLevel, LevelUpRewardType rewardType);  // 0: never

  static Decimal GetFreeCoinAmountForLevel(int playerLevel);
  static Decimal GetVipPointsAmountForLevel(int playerLevel);
  static Decimal GetSecretGiftAmountForLevel(int playerLevel);
  static bool AreFreeCoinsDoubled();

  static Decimal GetJackpotCoinByOrdinal(int i);  // these two with the boost
  static Decimal GetStarJackpotReward(StarRewardType star);
  static Decimal WithLevelBoost(const Decimal& wedgeAmount);
};
