#pragma once
// The house prize: what is won in a cycle of 50 spins fills a goal, each full goal is a level, and
// each level adds to a prize that is paid when the cycle ends. Completing level 100 earns a master
// crown, and ends it until the reset is bought. Stands in the machine screen.
#include "core/Decimal.h"
#include "game/app/singletons/SceneSingleton.h"

class HousePrizeBarUI;
struct Notification;

class HousePrizeManager : public SceneSingleton<HousePrizeManager> {
 public:
  static void Describe(ClassTable<HousePrizeManager>& t);

  static constexpr int LEFT_UI_RANK = 3, ECON_VERSION = 2, FEATURE_SPIN_COUNT = 50, MAX_LEVEL = 100;
  static constexpr const char* kRewardOverlay = "HousePrizeRewardWindowQueued";

  static bool CanBeShown();  // at any level: the server may have switched it off
  static bool IsFeatureAvailable();
  // Winnings wait for the next charged spin; a cheat counts them at once, and uses up no spin.
  static void AddWinnings(const Decimal& amount, bool chargeSpin, bool progressBarUpdate,
                          bool cheat);

  int PlayerLevel() const { return IsMaxLevel() ? MAX_LEVEL : playerLevel; }
  int StartingPlayerLevel() const { return startingPlayerLevel; }
  bool IsMaxLevel() const { return playerLevel > MAX_LEVEL; }
  int SpinsLeft() const { return spinsLeft; }
  float CurrentProgress() const;
  const Decimal& WinningsGoal() const { return winningsGoal; }
  Decimal WinningsRequired() const { return winningsGoal - currLevelWinnings; }
  Decimal CurrentLevelReward() const;  // twice as much during the sale
  const Decimal& RewardThisSesion() const { return rewardsThisSession; }
  const Decimal& PlayerMasters() const { return playerMasters; }
  void SetPlayerMasters(const Decimal& crowns);

  // --- the end of a cycle
  void ShowRewardWindow();  // as soon as nothing else is on
  void ShowMultiplierWheel();
  void CollectRewards();
  static void ResetTheHousePrize();  // also outside a machine; the crowns stay

  // --- for the staff
  void GainPercentProgress(const Decimal& percent);
  void IncreaseLevel(int levels);
  void SetToMaxLevel() { IncreaseLevel(MAX_LEVEL + 1 - playerLevel); }
  void SetToAlmostMaster();
  void ReduceSpinsPercent(float percent);
  void ResetMasterCrown() { SetPlayerMasters(0); }

  void InitSceneSingleton() override;
  void OnStart() override;
  void OnDisabled() override;

 private:
  static bool IsCounting();
  static bool ReadKnob();  // false without one
  void OnDataReady();
  void OnLeftUIUpdate(const Notification& notice);

  void InitializePlayerDataEcon();
  void CheckForUpdate();
  void SavePlayerData() const;
  void SetEconomyToPlayerLevel(bool reset);

  void CountSpin(bool progressBarUpdate);
  void CompleteLevel();
  void CheckEndOfCycle();
  void RestartSpinCycle();
  void ClearCycle();
  Routine OfferUnpaidMasterPrize();
  Routine ShowRewardWindowWhenReady();
  static void OnMultiplierWheelClosed(const Decimal& totalReward, const Decimal& totalMult);

  static inline bool isHousePrizeActive = true;  // no other feature has taken its seat

  Ref<HousePrizeBarUI> housePrizeBarUI;
  int playerLevel = 1, startingPlayerLevel = 1, spinsLeft = FEATURE_SPIN_COUNT;
  Decimal amountForSpin, currLevelWinnings, rewardsThisSession, playerMasters;
  int econLevel = 0;  // the steps that are summed in the next two
  Decimal winningsGoal, currLevelReward;
  RoutineHandle rewardWait_;
};
