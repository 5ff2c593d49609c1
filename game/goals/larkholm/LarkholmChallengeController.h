#pragma once
// The Larkholm challenge: a minute at a locked bet to reach five goals of winnings, each with a
// chest. Stands in the machine screen, and begins afresh with it. (Game::Larkholm is another.)
//
//   waiting   IncrementCredits meets the trigger: kStartLarkholmChallenge brings the prompt
//   accepted  Initialize
//   armed     StartingChallenge locks the bet; the next spin starts the clock
//   running   the clock stands during overlays, free spins and respins
//   over      AddBoughtTime arms it again, Collect ends it
#include <deque>
#include <string>

#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/goals/larkholm/LarkholmChallengeEconomy.h"
#include "game/storage/DaysAndMoments.h"

class FrameSkipper;

class LarkholmChallengeController : public SceneSingleton<LarkholmChallengeController> {
 public:
  static void Describe(ClassTable<LarkholmChallengeController>& t);

  static constexpr int DurationInSeconds = 60;
  static constexpr int TotalChallengeTiers = LarkholmChallengeEconomy::kTierCount;

  static inline bool offersUnasked = true;  // else only the staff bring the prompt

  // --- the offer. V23 makes it when enough was won; V28 when the balance has fallen far enough.
  bool IsAvailable() const;
  bool FeatureEnabled() const;
  static bool FeatureUnlocked();
  bool HasLapsedEnoughDays() const;
  static Day LastTriggered();
  std::string CurrentVersion() const;
  std::string TriggerAmount() const;
  void IncrementCredits(const Decimal& amount);
  void Initialize();
  void DisableLarkholmChallenge();  // no more offers in this visit

  // --- the run
  void StartingChallenge();
  void Play();                          // a spin starts
  void EndSpin(const Decimal& payout);  // while it runs
  void Pause();
  void Resume();
  void AddBoughtTime();
  void Collect();

  bool IsStarting() const { return toStart; }
  bool IsRunning() const { return isRunning; }
  bool IsGameOver() const { return gameOver; }
  bool IsComplete() const { return currTier >= TotalChallengeTiers; }
  bool IsBetLocked() const { return betLocked; }
  TimeSpan TimeLeft() const { return timeLeft; }

  // --- the tiers
  int CurrentTier() const { return currTier; }                     // so many are reached
  const LarkholmChallengeTier& GetChallengeTier(int index) const;  // the last beyond the end
  const LarkholmChallengeTier& CurrentChallengeTier() const { return GetChallengeTier(currTier); }
  float ProgressPercent() const;             // from nothing to the next goal
  float GetCurrTierProgressPercent() const;  // from the last goal to the next
  Decimal GetTotalRewards() const;
  static Decimal CurrentBet();

  // --- for the staff
  void DebugLarkholmChallenge();
  void DebugCompleteCurrentTier();
  std::string DebugTraceLarkholm() const;

  void InitSceneSingleton() override;

 private:
  enum class ContributionType { ToStartLarkholm, LarkholmWinnings };

  void ReadFromKnobs();
  Decimal CalculateTriggerAmount() const;
  void CheckShowLarkholm(bool forced);
  void SetTimer(int seconds);
  void FeatureUpdate();
  void CountTime();
  void OnTimerEnded();
  void UpdateCurrentTier();
  void SetBetLocked(bool locked);
  void RestoreLockedBet();
  void TrackOpportunity(bool optIn) const;
  void TrackStart();
  void TrackEnd();
  void TraceLKC(const Decimal& contribution, ContributionType kind);

  static inline Decimal prevWinnings;  // of the last challenge: the next one's head start

  Ref<FrameSkipper> frameSkipper;
  bool featureEnabled = false, useV28 = false;
  float min_bl = 0, max_bl = 0;  // percent of the balance
  int int_days = 0;

  Decimal accumulatedTrigger, triggerAmount;
  bool ranOnce = false;

  LarkholmChallengeEconomy::Tiers challengeTiers;
  Decimal lockedBetLevel;
  Decimal currentTotalWins;
  int currTier = 0, startingTier = 0;
  bool toStart = false, isRunning = false, isPaused = false, gameOver = false, betLocked = false;
  double countedUntil = 0;  // game seconds
  TimeSpan timeLeft;
  bool extraTimePurchased = false, trackingStarts = false;
  std::deque<std::string> traceLarkholm;
};

inline constexpr Notice<> kStartLarkholmChallenge{"StartLarkholmChallenge"};
inline constexpr Notice<> kLarkholmChallengeUpdate{"OnLarkholmChallengeUpdate"};
