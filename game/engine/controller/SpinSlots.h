#pragma once
// What the spin controller asks of features on higher floors, and what it tells them of a spin.
// Each feature fills its own slots; until then the neutral answers hold.
#include <optional>
#include <string>

#include "core/Decimal.h"
#include "core/Slot.h"
#include "game/engine/machine/JackpotPool.h"

class Json;
class MachineFront;
struct SettledSpin;

// The shared progressive jackpots and their window.
struct ProgressiveJackpotSlots {
  static inline constinit Slot<bool()> IsInitialized;
  static inline constinit Slot<bool(const Decimal& totalBet)> IsAvailableForTotalBet;
  static inline constinit Slot<bool()> IsChanceDoubled;
  static inline constinit Slot<Decimal(JackpotTier tier)> Claim;  // empties the pool
  static inline constinit Slot<void(JackpotTier tier)> ShowWin;
  static inline constinit Slot<bool()> IsWinShown;
  static inline constinit Slot<std::optional<Decimal>(JackpotPool pool)> PoolValue, ClaimPool;
};

// Spins for a while at no cost.
struct FreeTimeBonusSlots {
  static inline constinit Slot<bool()> IsReadyToSpin;
  static inline constinit Slot<void()> PreSpinStart;  // gives the spin, or pays for it
  static inline constinit Slot<bool()> IsRunning, IsPaused;
  static inline constinit Slot<void(const Decimal& payout)> AddCurrentFreeWin;
};

struct FeatureLockSlots {
  static inline constinit Slot<bool(const char* feature)> IsGameFeatureUnlocked{
      [](const char*) { return true; }};
};

struct ReelsViewSlots {
  static inline constinit Slot<MachineFront*()> ShownMachine;  // that the reels were built for
  static inline constinit Slot<bool()> IsInFreeSpins;
  // Coins fly first; the balance display moves when they arrive.
  static inline constinit Slot<bool()> WaitForCoinsToUpdateStats;
  static inline constinit Slot<int()> LuckTaps;  // on the reels in this visit
};

// Steps of a spin that belong to other features, in the order in which they come.
struct SpinSlots {
  static inline constinit Slot<void(const Decimal& price)> AddAdventureSpend;

  static inline constinit Slot<void(const Decimal& winningsAfterBet, const std::string& level)>
      ContributeLeaguePoints;
  static inline constinit Slot<void(const Decimal& spent, const Decimal& won)> PlayTournamentRound;
  static inline constinit Slot<void(const SettledSpin& spin)> FeedHousePrize;
  static inline constinit Slot<void(const Decimal& won, bool inFreeSpins)> ContributeDonation;
  static inline constinit Slot<Decimal()> LastSpinDonation;
  // Below 0 where free spins are taken back to be played again.
  static inline constinit Slot<void(const Decimal& winnings, bool inFreeSpins)> UpdateReleaseEvent;
  static inline constinit Slot<void()> CommitFreeSpinsWinnings;  // their results were closed
  static inline constinit Slot<void(const Decimal& payout)> AddAdventureGains;
};

struct ChallengeSlots {
  static inline constinit Slot<bool()> IsWinTargetRunning;  // the timed challenge of the lobby
  static inline constinit Slot<bool()> IsBetLocked;         // by that
};

// The summary of a visit to a machine. Features remember where they stand when it begins, and add
// their own values at its end.
struct VisitSlots {
  static inline constinit SlotList<void()> Started;
  static inline constinit SlotList<void(Json& summary)> AddToSummary;
  static inline constinit Slot<void(Json& summary)> AddLeagueEvent;  // if the visit fed one
  static inline constinit Slot<int(const std::string& level)> MachinePlacement;  // in the lobby
  static inline constinit Slot<bool()> IsMachineNew;
};
