#pragma once
// The remote settings ("knobs"), read in three layers: the section that the server sent last, as a
// whole, then assets/config/knobs.json with each feature's file in assets/config/knobs, then the
// default of each reader. A new feature reads its own from Section, and adds nothing here.
#include <string>
#include <string_view>
#include <vector>

#include "game/app/data/JsonDictionary.h"

class KnobsModel {
 public:
  // --- sections; never none, an empty one reads as all defaults
  static JsonDictionary Section(std::string_view name);  // the server's, else the built-in
  static JsonDictionary BuiltInSection(std::string_view name);
  static JsonDictionary SentSection(std::string_view name);  // the server's alone
  static Json getKnobsData();  // all that the server sent, or without any all that is built in
  static JsonDictionary getInitialPlayerConfig() { return Section("initial"); }
  static JsonDictionary getLeaderboardConfiguration() { return Section("leaderboard"); }
  static JsonDictionary getUpdatePromptConfiguration() { return Section("update_prompt"); }
  static JsonDictionary getFeatureConfiguration() { return Section("features"); }
  static JsonDictionary getSeasonalSales() { return Section("seasonal"); }
  static JsonDictionary getPerks() { return Section("perks"); }
  static JsonDictionary getInstallRecapture() { return Section("installrecapture"); }
  static JsonDictionary getGameplayKnobs() { return Section("gameplay"); }
  static JsonDictionary getPurchaseKnobs() { return Section("purchase"); }
  static JsonDictionary getAmplitudeKnobs() { return Section("amplitude"); }
  static JsonDictionary getEconomyKnobs() { return Section("economy"); }
  static JsonDictionary GetGDPRKnobs() { return Section("gdpr"); }
  static JsonDictionary GetFreeTimeKnobs();
  static JsonDictionary getDailyConfiguration() { return BuiltInSection("daily"); }
  static JsonDictionary getLevelUpRewards() { return BuiltInSection("level"); }
  static JsonDictionary getLevelUpGiftConfiguration() { return BuiltInSection("level_up_gift"); }
  static JsonDictionary getProgressiveJackpotConfiguration() {
    return BuiltInSection("progressive_jackpot");
  }
  static JsonDictionary getNewsFlashConfiguration() { return BuiltInSection("news_flash"); }
  static JsonDictionary getCreditsConfiguration() { return BuiltInSection("credits"); }
  static JsonDictionary getBonusCreditsConfiguration() { return getCreditsConfiguration(); }
  static JsonDictionary getCouponsDefinition() { return BuiltInSection("coupon"); }
  static JsonDictionary getBribeCycleConfiguration() { return BuiltInSection("bribe_cycle"); }
  static bool isFeatureEnabled(std::string_view featureKey);

  // --- outcome control
  static bool IsRNGGodEnabled();
  static int highBalanceThreshold();
  static float highBalanceDrain();
  static int negativeRNGThreshold();
  static int negativeRNGPercent();
  static int rngPostUpdateSpins();
  static JsonDictionary npnrngKnobs();
  static JsonDictionary nearMissKnobs();

  // --- bets, levels and bonuses
  static Decimal maxBet();         // 0 is no cap
  static int getLevelCurveEcon();  // 1 or 2
  static int getLevelUpCreditsReward(int level);
  static Decimal LevelUpBonusInitial();
  static Decimal LevelUpBonusIncrement();
  static Decimal LevelUpBonusMax();
  static JsonDictionary GetDoubleLevelUpCoinsKnobs();
  static bool SecretGiftEnabled();
  static int BonusCollectWheelVersion();
  static Decimal mysteryBoxBaseValue();
  static bool mysteryBoxEnabled();
  static JsonDictionary GetCardCollectiponsKnobs();

  // --- timed free coins
  static int GetFreeTimeInactiveDaysMin();
  static int GetFreeTimeInactiveDaysMax();
  static Decimal GetFreeTimeBetValue();
  static float GetFreeTimeDuration();
  static int GetFreeTimeRetriggerSpinsInitial();
  static int GetFreeTimeRetriggerSpinsInc();
  static Decimal GetFreeTimeRetriggerMinBet();
  static float GetFreeTimeReTriggerWindow();

  // --- goals, social, store
  static bool DailyGoalForceCollection();
  static bool DailyGoalsEnabled();
  static JsonDictionary GetDailyGoalsKnobs();
  static bool enableDonation();
  static bool enableTrackDonationsComplete();
  static int GetFriendshipPrizeDenominator();
  static int GetFriendshipPrizeRefreshRate();
  static bool useNewStore();
  static int GetStoreGiftResetSeconds();
  static Decimal GetStoreGiftDenominator();
  static JsonDictionary getPowerPlayData();
  static JsonDictionary GetGildmoorJackpotData();
  static bool showJackpotLobby();
  static int LapsedPurchaserDaysHideCSBtn();
  static std::string GetPrivacyPolicyURL();
  static std::string getVipEmailAddress();

  // --- coupons and the player's card
  static bool getCouponsEnabled() { return isFeatureEnabled("coupon"); }
  static int getCouponsRefreshTime();
  static int getPurchaseCouponRefreshTime();
  static int getMaximumCoupons();
  static int getFirstTimeBuyerCouponRefresh();
  static bool isPlayerCardEnabled() { return isFeatureEnabled("playercard"); }
  static Json getPlayerCardConfiguration();
  static int getPlayerCardBonusByIndex(int index);
  static int getPlayerCardAmountByIndex(int index);
  static int getScrapbookCompletionValue();

  // --- tables by level, which go on for ever; empty, or 0, where none is built in
  static std::vector<int> getExperienceTable();
  static int getLevelUpExperienceNeeded(int currentLevel);
  static int getLevelUpReward(std::string_view tipo, int level);
  static std::vector<int> getBetTable();
  static std::vector<int> getBetUnlockTable();
  static bool isBetUnlocked(int index, int playerLevel);
  static std::vector<std::vector<int>> getStairwayValues();
  static int ftuxBetChangeCount();
  static int ftuxBetChangeDayTolerance();
};
