#pragma once
// Analytics of play: one event for each settled spin, one summary for each visit to a machine.
#include <string>

#include "core/Decimal.h"
#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineTypeFwd.h"
#include "game/tracking/Events.h"

struct SettledSpin;

class SlotsGameSessionEventTracker {
 public:
  static void SessionStarted();
  static void SessionComplete();  // once a visit, and not of one without spins

  static void OnSpin(bool paidSpin);
  static void CreditsSpentOnSpin(const Decimal& cost, const Decimal& balanceBefore);
  static void CreditsGainedFromSpin(const Decimal& gain) { creditsEarned += gain; }
  static void CreditsEarnedDeduct(const Decimal& deduct) { creditsEarned -= deduct; }
  static void CreditsGainedFromFromFortuneRank(const Decimal& gain) {
    fortuneRankCreditsEarned += gain;
  }
  static void AccumulateEventContribution(const Decimal& contribution, int eventStage);
  static void NearMissFreeSpinTriggered() { nearMissTriggered = true; }

  // A machine's name in analytics.
  static std::string GetNiceTypeDescription(MachineType type, FactoryMode mode);

  static void TrackSpinComplete(const SettledSpin& spin);
  static void TrackJackpotWin(const SettledSpin& spin);

  static constexpr const char* kBigWins[] = {Events::BIG_WIN_ANIM_1, Events::BIG_WIN_ANIM_2,
                                             Events::BIG_WIN_ANIM_3};
  static inline Decimal creditsSpent, creditsEarned, betOnFirstSpin, betOnLastSpin, betRiskAccum,
      startingCredits, fortuneRankCreditsEarned, creditsDonated, EventContribution;
  static inline int numberOfSpins = 0, paidSpins = 0, compsWheelSessions = 0, CurrentStage = 0;
  static inline bool nearMissTriggered = false;

 private:
  static inline bool isVisiting_ = false;
};
