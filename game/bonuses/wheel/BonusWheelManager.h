#pragma once
// The lobby's bonus wheel, apart from its looks: a free spin every few hours, extra spins that were
// bought or awarded, the twenty amounts, and the draw. It stands in the first scene and lasts.
//
//   if (auto* wheel = BonusWheelManager::Instance()) wheel->AddSpins(3);
//   BonusWheelManager::ShowWindow(128);
//
// A result is stored with the spin that it took, and is held until it has been collected.
#include <array>
#include <string>
#include <vector>

#include "core/DateTime.h"
#include "core/Decimal.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/ui/wheels/WheelWedgeData.h"

class BonusWheelManager : public SceneSingleton<BonusWheelManager> {
 public:
  static void Describe(ClassTable<BonusWheelManager>& t);

  static constexpr int kWedges = 20;
  static constexpr int POWER_UP_DURATION = 259200;  // seconds after a purchase
  static constexpr int POWER_UP_PERIODIC_INTERVAL = 10800, TWO_HOUR_PWR_UP_INTERVAL = 7200;
  static constexpr const char* BW_FIRST_TIME = "bw_ftux";
  static constexpr const char* ONE_FREE_SPIN_KEY = "wheel_free_spin";
  static constexpr const char* SAVED_BONUS_WHEEL_VERSION = "bw_saved_version";

  // --- spins; what is static needs no manager
  int NumberOfSpins() const { return numberOfSpins + oneFreeSpin; }
  static int NumberOfSpinsStatic();
  bool FreeSpinAvailable() const { return oneFreeSpin > 0; }
  void AddSpins(int v);
  static void AddSpinsToPlayerData(int number);  // when there is no manager
  void RemoveSpins(int v);                       // the free one instead, if it waits
  static void ShowWindow(int priority);
  void Greet(int priority) { Start(ShowAfterTheCurtain(priority)); }  // once the lobby is seen

  // --- the wait for the free spin, which a purchase or a perk shortens
  static TimeSpan GetTimeUntilNextBonusWheelSpin();  // 0 when it is due
  DateTime nextWheelBonus() const { return nextResetTime; }
  bool BonusAvailable() const;
  static int periodicIntervalSeconds();
  static bool IsPowerUpActivated() { return PowerTimeRemaining() > TimeSpan(); }
  static TimeSpan PowerTimeRemaining();
  static bool Is2HourPowerLTOActive();
  void ResetTimer();
  void ResetBonus();  // grants the free spin
  static void SchedulePushNotifications(int forwardedSeconds);

  // --- the wheel
  static bool GameHasBonusWheel();
  int WheelVersion() const;
  const std::vector<Decimal>& bonusWheelValues() const { return bonusWheel; }
  WedgeGrade* GetGradeIndexFromValue(const Decimal& value);
  void InitBonusWheelValues();
  int Roll() const;  // a wedge by the weights, without any consequence

  // --- a spin and its prize
  int spinBonusWheel();  // takes a spin and holds its result; -1 without one
  bool HoldsResult() const { return resultAmount_ > 0; }
  bool IsResultOfFreeSpin() const { return resultIsFree_; }
  bool HasSomethingToGive() const { return NumberOfSpins() > 0 || HoldsResult(); }
  int bonusWheelResultIndex() const;  // -1 also when the wheel has changed and lacks the amount
  const Decimal& bonusWheelResultAmount() const { return resultAmount_; }
  const Decimal& VipBonus() const { return vipBonus_; }  // as it stood when the wheel was spun
  void CollectLoginBonus();                              // with the VIP's share
  void CollectSpinBonus();

  // --- for the staff
  static void HardReset();
  void HackResetTimeToShortTimeRemaining();

  void LoadData();
  void SaveData();
  void UpdateKnobs();
  void InitSceneSingleton() override;
  void OnEnabled() override;
  void OnStart() override;

 private:
  void UpdateBonusWheel();
  void OnDataReady();
  void CutLongWait();
  void OnSceneLoaded(const std::string& scene);
  void AssignGrades();
  void HoldResult(int index, const Decimal& amount, bool isFree);
  Routine ShowAfterTheCurtain(int priority);

  std::vector<Decimal> bonusWheel;
  std::array<int, kWedges> weights_{};
  std::vector<WedgeGrade> grades_;  // from the highest value down
  Decimal builtForPack_;
  DateTime lastResetTime, nextResetTime;
  int numberOfSpins = 0, oneFreeSpin = 0, wheelVersion = 1;
  bool firstLogin = true;

  int resultIndex_ = -1;
  Decimal resultAmount_, vipBonus_;
  bool resultIsFree_ = false;
};

inline constexpr Notice<> kBonusWheelUpdate{"BonusWheelUpdate"};
