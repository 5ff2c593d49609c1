#pragma once
// FREE TIME: a player who returns after some days away spins for a minute at no cost, at a fixed
// bet, on any machine. Enough paid spins soon afterwards earn it again.
//
//   UNAVAILABLE > READY > READY_RUNNING > COLLECT > READY_LOCKED > READY or UNAVAILABLE
//                         (PAUSED during the machine's own free spins)
//
// A second counts only while a spin could start. All that its spins bring is in the summary.
//
// Machines of the adventure have a track of their own. Lives on the persistent root.
#include <array>
#include <optional>
#include <string>

#include "core/DateTime.h"
#include "core/Decimal.h"
#include "core/Enum.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"

class Timer;

NAMED_ENUM(FreeTimeState, UNAVAILABLE = 0, READY = 1, READY_RUNNING = 2, READY_LOCKED = 3,
           COLLECT = 4, PAUSED = 5)

class FreeTimeBonusManager : public SceneSingleton<FreeTimeBonusManager> {
 public:
  static void Describe(ClassTable<FreeTimeBonusManager>& t);

  static bool FeatureCanBeShown();  // in the lobby it goes by the machine played last
  static bool IsAvailable();
  static bool IsAdventureMode();
  static bool IsFreeTimeValid();  // as a daily goal on this machine
  FreeTimeState GetCurrentState();
  bool IsReady() { return GetCurrentState() != FreeTimeState::UNAVAILABLE; }
  bool IsAvailableCanBeShownAndReady() { return IsAvailable() && IsReady() && FeatureCanBeShown(); }
  bool CheckFreeSpin();  // the next spin is free
  bool IsOn();           // from its being ready until it is collected

  // --- a spin
  // Leaves one token, free or paid; none when the player can't pay, or has yet to see his winnings.
  void PreSpinStart();
  void AddCurrentFreeWin(const Decimal& amount);  // of any spin, for the summary; it is paid
  void FreeSpinsCollected();

  // --- grants and the end
  void SetFreeTimeReady(int time, const Decimal& betMultiplier);  // then back to what was before
  void ShowSummary();                                             // once the machine is at rest
  void SetRetriggerExpireTime();                                  // the summary is collected
  void ShowFreeTimePopup() { track().showPopup = true; }          // when the lobby has next loaded

  // --- for the screens
  Decimal SpinPrice() const;  // that of its spins on this machine, whatever the player bets
  int GetFreeTimeLeft() const { return track().timeLeft; }
  const Decimal& FreeWinnings() const { return track().freeWinnings; }
  DateTime NextAvailable() const { return track().nextAvailable; }
  int currentRetriggerSpinsCount() const { return track().retriggerSpinsCount; }
  int currentRetriggerSpinsReq() const;
  TimeSpan currentRetriggerTimeRemaining() const;

  // --- for the staff
  void SetFreeTimeReady();
  void SetFreeTimeReadyLocked();
  void SetRetriggerAlmostFinish();
  void SetFreeTimeNotification();

  void InitSceneSingleton() override;
  void OnAppFocus(bool focused) override;
  void OnAppQuit() override { SaveLocal(); }

 private:
  struct Grant {
    int seconds;
    Decimal betMultiplier;
    FreeTimeState prevState;
  };
  struct Track {
    void Load();
    void Store() const;
    std::string Key(const char* what) const;
    std::string SecondsKey() const;

    const char* keyPrefix;
    FreeTimeState currentState = FreeTimeState::UNAVAILABLE;
    DateTime nextAvailable, retriggerExpireTime;  // UTC
    int retriggerSpinsCount = 0, retriggeredCount = 0, freeTimeSpinsCount = 0, timeLeft = 0;
    Decimal freeWinnings;
    bool showPopup = false;
    std::optional<Grant> grant;
  };
  Track& track() { return tracks_[IsAdventureMode()]; }
  const Track& track() const { return tracks_[IsAdventureMode()]; }

  void OnDataReady();
  void OnLobbyLoadingComplete();
  void OnSpinStarted();
  void OnSpinEnded();
  void OnFreeSpinsStart();
  void OnFocus();
  void OnTimerUpdate();

  void UpdateState();
  Decimal BetLevel() const;
  void Begin();
  void RunCountdown();
  void OpenRetriggerWindow();
  bool GrantIfDue();
  void ResetNextFreeTime();
  void ScheduleReminder();
  void SaveLocal();
  void AnnounceReset();
  Routine ShowSummaryAtRest();

  std::array<Track, 2> tracks_{Track{"pref_"}, Track{"pref_adventure_"}};
  Ref<Timer> spinsTimer;
  const Track* timed_ = nullptr;  // whose seconds the timer counts
  bool syncedKnobs = false;
  bool hasGivenSpin_ = false;  // the next to start
  bool countsWins_ = false;    // the last spin with a price was one of free time
  RoutineHandle summary_;
};

inline constexpr Notice<> kFreeTimeReady{"OnFreeTimeReady"};
inline constexpr Notice<> kFreeTimeReset{"OnFreeTimeReset"};
