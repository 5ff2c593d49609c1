#pragma once
// While the server runs a weekend, everybody has one of four benefits. The status boost is granted
// here; the features of the other three ask, and apply theirs:
//
//   if (WeekendBenefitController::IsWeekendBenefitActive(BenefitType::LevelReward)) coins *= 2;
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/bus/FD.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/events/GameEventV2.h"

NAMED_ENUM(BenefitType, VaultPurchases = 1, StatusBoost = 2, LevelReward = 3, OpenJackpot = 4)

class WeekendBenefitController : public SceneSingleton<WeekendBenefitController>, public IFeature {
 public:
  static void Describe(ClassTable<WeekendBenefitController>& t);
  static constexpr const char* WEEKEND_BENEFIT_TYPE_ID = "WeekendBenefit";
  static constexpr Notice<> Notification_OnWeekendBenefitDataReceived{
      "OnWeekendBenefitDataReceived"};

  // Without a controller there is no weekend.
  static bool IsThisActive() { return GetTimeLeft() > TimeSpan(); }
  static bool IsWeekendBenefitActive(BenefitType benefitType);
  static TimeSpan GetTimeLeft();
  static BenefitType WkendBenefitType();
  bool IsAvailable() const override { return weekendBenefitEvent != nullptr; }

  void Initialize();               // looks for the event in the server's list
  void Run(GameEventRef event);    // none ends the weekend
  void ShowWeekendBenefitPopup();  // once after each start of the game, and only in the lobby
  static GameEventRef GetTestData();

  void InitSceneSingleton() override;

 private:
  void InitWeekendBenefit(const std::string& json);
  void CheckWeekendBenefit();

  GameEventRef weekendBenefitEvent;
  BenefitType wkendBenefitType = BenefitType::VaultPurchases;
  bool shownThisSession = false;
};
