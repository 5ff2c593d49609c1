#pragma once
// The settings and counters that steer outcomes: help for new players, early in a session, after an
// update, on a lucky day and in a long session; a stricter hand with very high balances and with
// players who haven't bought for a while. The machine's outcome control turns them into draws.
#include <string>

#include "core/DateTime.h"
#include "core/Decimal.h"

enum class SpinType;
struct OutcomeBias;

class SlotsRNGGod {
 public:
  // --- what a machine takes before it settles a spin, and gives back
  static OutcomeBias TakeBias();
  static void ReturnBias(const OutcomeBias& bias);

  // --- hooks of the spin controller
  static void longSessionSpinStart();
  static void SpinStart(SpinType type);
  static void SpinEnd(const Decimal& payout);
  static void incrementEngagement(int count);  // 1 a session, 2 a paid spin, 120 a purchase
  static void advancePrecog();
  static void resetPrecog();
  static void luckyDayPurchaseMade();

  // --- when the player's data are ready, and after a purchase
  static void loadKnobs(bool reload);
  static void setPlayerSession();
  static void loadPlayerEngagement();
  static void checkNewAppVersion();
  static void loadLuckyDay();
  static void loadNPNRNG();
  static void npnrngPurchaseMade();
  static void initLongSession();  // the server may switch its boost on

  // --- questions
  static bool isActive();
  // The server's master switch. Outcome control doesn't ask it.
  static bool isMasterEnabled();
  static bool isEnabled() { return enabled_; }
  static void enableRNG(bool state) { enabled_ = state; }
  static bool isInFTUX();
  static bool isInFTUXDropoff();
  static int getFTUXHitrateBoost();
  static int earlySessionDesireChance();
  static int negativeRNGThreshold();
  static bool nrngActive();
  static double npnrngDaysSincePay();
  static bool npnrngIsNonPayer() { return npnrngDaysSincePay() >= npnrngDaysToNRNG_; }
  static bool npnrngIsHighBalance();
  static bool npnrngInEffect();
  static bool hasLuckySpins() { return isLuckyDay && luckySpins > 0; }

  static inline int earlySessionSpins = 0;
  static inline int earlySessionDesireSpins = 0;
  static inline int sorrelwickFTUX = 0;
  static inline int maxFTUXLevel = 6;
  static inline int maxFTUXDropoffLevel = 12;
  static inline int boostedSpins = 0;
  static inline int extraFTUXSpins = 0;
  static inline int fifthBoostedSpins = 0;
  static inline int postUpdateSpins = 30;
  static inline std::string lastAppVersion;  // at the start before this one
  static inline int negativeRNGPercent = 0;  // of the spins of a very high balance
  static inline int npnrngNRNGMax = 50;      // the same for those who haven't bought for a while,
  static inline Decimal npnrngLowBalance = 200000000;    // from this balance on
  static inline Decimal npnrngVeryLowBalance = 1250000;  // below it they are helped
  static inline int spinsToPrecog = 25;
  static inline bool precogActive = false;
  static inline int engagementRating = 0;
  static inline int incentiveDay = 0;
  static inline bool engagementBigWin = false;
  static inline int engagementBigWinSpins = 0;
  static inline bool engagement10XFreespin = false;
  static inline bool isLuckyDay = false;
  static inline int luckySpins = 0;
  static inline Decimal luckySpent, luckyWon;
  static inline bool longSessionEnable = false;
  static inline bool longSessionGained = false;                               // in this run
  static inline bool npnrngRecentInEffect = false, nrngRecentActive = false;  // for analytics

  // --- for the staff
  static inline bool engagementWheelJackpot = false, returningUserBonusWheelBoost = false;
  static std::string longSessionTimerStr();
  static std::string Debug_GetNPNRNGStatus();
  static void debugSetNewAppVersion();
  static void debugAddDayForEngagement();
  static void debugTryNextLuckyDay();
  static void debugMakeLuckyDay();
  static void debugLongSessShortTimer();
  static void debugLongSessEnable();

 private:
  static void loadNPNRNGKnobs();
  static void npnrngCheckForProgress();
  static void deductLuckySpin();

  static inline bool knobsLoaded_ = false;
  static inline bool enabled_ = true;
  static inline bool hackerNoPayHighBalance_ = false;
  static inline int negativeRNGThreshold_ = 140;
  static inline bool isLuckySpin_ = false;

  // Players who haven't bought for a while.
  static inline bool npnrngEnabled_ = false;
  static inline int npnrngDaysToNRNG_ = 7;
  static inline int npnrngBoostedSpins_ = 30;
  static inline int npnrngCycle_ = 1;  // days
  static inline bool npnrngStarted_ = false, npnrngCycling_ = false, npnrngInCycle_ = false;
  static inline DateTime npnrngLastPay_, npnrngBoostAvailAt_, npnrngCycleStart_;

  enum class LongSession { Idle, Counting, Cooldown };
  static inline LongSession longSessionState_ = LongSession::Idle;
  static inline DateTime longSessionTarget_;
};
