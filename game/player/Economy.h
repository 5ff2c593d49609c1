#pragma once
// What things cost and pay: the ladder of bets, the experience that a level takes, and the base
// amounts that features read, as assets/economy/Skarnholt.json has them (its sister games' lie in a
// folder there). setLevel brings the record to the player's level, one level at a time.
#include <string>
#include <string_view>
#include <vector>

#include "core/Decimal.h"

class Economy {
 public:
  // --- the variant and the level
  static void setLevel(int level, bool forceSet);
  // Any economy by name, at level 1, also those that no variant has: Dunmarrow, which counts in
  // credit packs, and Generic4M99, the pattern for new ones.
  static void initEconFor(const std::string& name);
  static int GetNextXPNeeded(int level);  // of the shared level table, which goes on for ever
  static Decimal CalculateExtendedXPNeededAmbercoft(int level);  // one step of xpNeeded
  // The pace of levelling, 1 to 3; some variants rise more gently at 2 and 3.
  static int LevelCurveEcon();
  static void SetLevelCurveEcon(int curve);
  static bool ReadKnobs();  // the remote "economy" section; false when there is none

  static inline int currentLevel = 0;
  static inline Decimal xpNeeded;              // to complete currentLevel, counted from 0 within it
  static inline Decimal xpThrottle = 0.117_d;  // most of xpNeeded that one spin may earn
  static inline Decimal machineXPThrottle = 0.087_d;  // the same where machines have levels

  // --- bets
  static Decimal getBet(int index);  // on the current machine
  static int getBetCount();
  static Decimal getPercentageBet(int index);
  static int getPercentageBetCount() { return static_cast<int>(percentageBets.size()); }
  static void recalcPercentageBets();  // from the balance
  static void UpdateMaxBet();          // to the remote "maxbet"
  static bool setBetArrayFromMachineLevels();
  static void onMachineLeveling();
  static int currentBetTier() { return currentBetTier_; }  // set by staff
  static void SetCurrentBetTier(int tier);

  static inline std::vector<Decimal> bets;
  static inline std::vector<Decimal> percentageBets;
  static inline bool usingPercentageBets = false;

  static Decimal GetLifetimeAverageBet();  // the mean price of all paid spins
  static void AddSpinSpendToLifetimeAverageBet();

  // --- what players start with and earn
  static int getPeriodicIntervalSeconds();
  static Decimal levelCreditBonus();
  static Decimal secretCreditBonus();
  static int nextSecretCreditBonusLevel();
  // No economy has gifts of its own beside those of the levels.
  static constexpr bool HasSecretBonusAtLevel(int /*playerLevel*/) { return false; }
  static void SecretGiftCollected() {}

  static inline int initialCredits = 600;
  static inline int initialCoins = 0;
  static constexpr int currentEconVersion = 102;
  static inline int periodicCreditBonus = 0;
  static inline int periodicIntervalSeconds = 14400;
  static inline int keyDropRate = 2;
  static inline Decimal independentMinigameValue = 1;
  static inline int clubIncentiveMultiplier = 1;
  static inline int moreGamesAmountPerInstall = 20;
  static inline int pinterestAward = 100;
  static inline int moreGamesMaxReward = 2147483647;
  static inline Decimal gameOfTheWeekBonusMultiplier = 0.2_d;
  static inline Decimal levelupBonusInitial = 25000;
  static inline Decimal levelupBonusIncrement = 1000;
  static inline Decimal levelupBonusMax = 500000;

  // --- experience from symbols on the reels, in the variants that have it
  static Decimal rubyPerSymbol();
  static inline int rubySymbolsPerSpinPercent = 0;  // 0: experience comes from the price of a spin
  static inline int rubyPerSpin = 0;
  static inline std::vector<Decimal> rubyMults;  // by index of the bet
  static inline Decimal rubyCurveMult = 6.5_d;
  static inline Decimal rubyEarnMult = 1;
  static inline Decimal maxRubyPerSymbol;      // at the highest bet, after the latest level-up
  static inline Decimal lastMaxRubyPerSymbol;  // and before it
  static inline Decimal levelRubyBonus;

  // --- what the latest level brought, for the level-up screens
  static inline bool incMaxBet = false;
  static inline bool mustDisplayMaxBetIncrease = true;
  static inline bool incRubyPerSpin = false;
  static inline bool incRubyPerSymbol = false;
  static inline bool incLevelCreditBonus = false;
  static inline bool incLevelCreditAvalanche = false;
  static inline bool incPeriodicBonus = false;
  static inline bool doubleXP20Spins = false;
  static inline bool doubleCredits = false;
  static inline bool bonusGame = false;
  static inline bool nextPurchase2X = false;
  static inline bool giveSuperSpin = false;
  static inline int superSpinMult = 1;
  static inline int baseLevelCredits = 0;
  static inline int levelCreditAvalanche = 0;
  static inline std::vector<int> thornquayReelsModel = std::vector<int>(8, 1);
  static inline bool thornquayUnlockMachine = false;
  static inline bool idolIncRubyMult = false;
  static inline bool idolDecBonusTimer = false;
  static inline bool idolIncBonusMult = false;
  static inline bool idolIncPurchaseBonus = false;
  static inline Decimal idolBonusMult = 1;  // of the progressive jackpots
  static inline Decimal idolPurchaseBonus;

  // --- wheels; the lobby's values are shares of the cheapest credit pack
  static std::vector<Decimal> GetBonusWheelDefaultValues(int version = 1);  // 1, 2, 3 or 5
  static std::vector<int> GetBonusWheelDefaultWeightsV2();
  static std::vector<int> GetBonusWheelDefaultArrangementV2();  // which value, from 1, stands where
  static void initBonusWheelValues(std::vector<Decimal> values, std::vector<int> weights);
  static void initBonusWheelValuesDefault();
  static void initMultiplierWheelValues(std::vector<Decimal> values, std::vector<int> weights);
  static void constructMultiplierWheel();  // shuffled; the default values unless others are set
  static void spinMultiplierWheel();
  static inline std::vector<Decimal> bonusWheelValues;
  static inline std::vector<int> bonusWheelWeights;
  static inline std::vector<Decimal> multiplierWheel;
  static inline int multiplierWheelResultIndex = 0;

  // --- a pot that grows by a little of every bet
  static Decimal getSecretBonusContrib();
  static void addBetToSecretBonus(const Decimal& bet);
  static void resetSecretBonusContrib();

  // --- the latest 50 lines on how bets were chosen, kept on staff devices
  static void AddDebugLogicLog(std::string line);
  static std::string BetPlacedDebugLog();

 private:
  static void gainLevel();
  static void AddBet(const Decimal& bet);
  static void ReadAmounts(const class Json& amounts);

  // Variants whose levels bring more than experience (EconomyLevelRewards.cpp).
  static void GainLevelQuillfen();
  static void GainLevelThornquay();
  static void GainLevelBrisvane();
  static void GainLevelSandmire();

  static inline bool initialized_ = false;
  static inline int levelCurveEcon_ = -1;  // not read yet
  static inline int currentBetTier_ = 0;
  static inline int lastMachineLevelValue_ = -1;  // 0 when its ladder is built
  static inline bool waitingOnMachineLeveling_ = false;
  static inline Decimal lifetimeAverageBet_ = -1;  // not read yet
  static inline int spinCount_ = -1;
  static inline std::vector<int> multiplierWeights_;  // of the values of multiplierWheel
  static inline bool multiplierWheelConstructed_ = false;
  static inline Decimal baseXpNeeded_;
  static inline int idolRubyMult_ = 1;
  static inline int idolRubyMult5LevsAgo_ = 1;
  static inline int idolLevsToIncOldRubyMult_ = 0;
};
