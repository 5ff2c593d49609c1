#pragma once
// One of the maker's other games, chosen by the server, is offered to a player who doesn't have it.
// Installing it after that pays, once for each game; one that was there before pays nothing.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "core/Json.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class GameOfTheWeek : public SelfGeneratingSingleton<GameOfTheWeek> {
 public:
  static void Describe(ClassTable<GameOfTheWeek>& t);
  static constexpr const char* current_promo_key = "current_game_of_the_week";
  static constexpr const char* INSTALLED = "INSTALLED";          // settled for good
  static constexpr const char* NON_INSTALLED = "NON_INSTALLED";  // offered

  bool isAvailable();
  bool isAvailableAndMustShow() { return isAvailable() && !shown; }
  void Refresh(const Json& promos);  // none: the one of the last time
  Decimal TakeDueReward();           // 0 the second time

  bool shown = false;  // in this run
  std::string promoPackageName, promoName, promoIconImageUrl;
  Decimal installedReward;

  void OnCreated() override { Owner()->KeepAcrossLoads(); }
  void OnStart() override;
  void OnAppPause(bool paused) override;

 private:
  void OnInstalledAppsResponded();
  bool Read(const Json& promos);  // false: there is none for this player
  void Settle();
  void PayForInstalled();
  static std::vector<std::string*> DueStates();
  Routine ShowReceipt();

  RoutineHandle reward_;
  bool _isAvailable = false, isInitilized = false;
};
