#pragma once
// Runs the tournaments for the whole game: one for each of the server's templates, and when it ends
// the next. Only that of the machine being played is simulated; the others catch up when the player
// comes, or looks at their list. It pays nothing: a prize waits here, across restarts too, until a
// screen has paid it and calls clearFinishedTourney.
#include <map>
#include <string>
#include <vector>

#include "game/app/singletons/SceneSingleton.h"
#include "game/tournaments/rules/BYOCTournamentDef.h"
#include "runtime/scene/Signal.h"

class JsonDictionary;
struct Notification;

class BYOCTournamentManager : public SceneSingleton<BYOCTournamentManager> {
 public:
  static void Describe(ClassTable<BYOCTournamentManager>& t);
  using Tournaments = std::vector<TournamentRef>;

  static inline int tourneyBoost = 0;              // tournaments in a row without a prize
  static inline int currentTourneyDifficulty = 4;  // 1 to 10
  static void setCurrentTourneyDifficulty(int newDiff);
  static bool IsSwitchedOn();                      // by the server's knob
  static bool IsDoubled(const BYOCTournament& t);  // the perk ran at its end, or runs now
  void KeepDoubled(BYOCTournament& t);             // though the perk may end before it is paid

  bool TryForceIntialization();
  void playRound(const Decimal& spent, const Decimal& won);

  TournamentRef getTournamentForMachine(const std::string& machineName) const;
  const Tournaments& getTournamentList() const { return activeTourneysList; }
  int GetDurationByName(const std::string& name) const;  // seconds; 0 without such a template

  TournamentRef NextUnpaid() const;
  Tournaments getFinishedTourneys() const { return {}; }  // for the lobby: machines pay them all
  void clearFinishedTourney(const TournamentRef& t);

  Signal<TournamentRef> onEnded;
  Signal<> onMachinesChanged;  // which machine belongs to which tournament

  void resetData();
  void debugSpeedUpTourneys();
  void debugSpeedUpTourneysMore();

  void InitSceneSingleton() override;
  void OnFrame() override;
  void OnAppPause(bool paused) override;
  void OnAppQuit() override { OnAppPause(true); }

 private:
  void init();
  void requestResponse(const JsonDictionary& data);
  void OnPurchaseCompleted(const Notification& notice);

  void FollowTheClock();
  bool Simulate();  // false while it is catching up
  void End(TournamentRef t);
  void FeedStreak(const BYOCTournament& t, bool isPresent) const;
  void StartNext();
  void ClaimMachines(const TournamentRef& t);

  void storeData();  // at most every few seconds
  void StoreNow();
  void ScheduleReminderNotification() const;

  bool initialized = false;
  float timeToUpdate = 1;
  DateTime lastSaved, lastTick;
  int defsToCheck = 0;  // ticks that may still start a tournament
  std::vector<BYOCTournamentDef> tourneyDefs;
  std::map<std::string, TournamentRef> activeTourneys;  // by machine
  Tournaments activeTourneysList, finishedTourneys;
};
