#pragma once
// What a machine asks of the rest of the game: bets, the player, jackpots, stored values, and the
// settings that steer outcomes. Every answer has a neutral default, so a machine runs alone. The
// spin controller fills it. A machine that is being sampled sees only the defaults.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/DateTime.h"
#include "core/Decimal.h"
#include "game/engine/machine/DebugSwitches.h"
#include "game/engine/machine/JackpotPool.h"

// The settings and counters that steer outcomes. The machine takes them before it chooses the
// control of a spin, counts them down, and gives them back.
struct OutcomeBias {
  bool isActive = false;  // off: all spins are natural, the counters run down all the same
  bool isInFTUX = false;
  bool isInFTUXDropoff = false;
  bool desiresFTUXHits = true;  // one of the game's variants only rescues new players
  int getFTUXHitrateBoost = 0;  // percent
  int extraFTUXSpins = 0;
  int earlySessionSpins = 0;
  int boostedSpins = 0;
  int fifthBoostedSpins = 0;
  int luckySpins = 0;  // of a running lucky day
  bool engagementBigWin = false;
  int engagementBigWinSpins = 0;
  bool engagement10XFreespin = false;
  int negativeRNGThreshold = 140;  // multiples of the cheapest credit pack
  int negativeRNGPercent = 0;
  bool npnrngInEffect = false;
  int npnrngNRNGMax = 0;
  bool winTargetRunning = false;  // the timed win-target challenge
  int sorrelwickFTUX = 0;         // spins since the last hit that a classic machine gave a beginner
};

class MachineHost {
 public:
  virtual ~MachineHost() = default;
  static MachineHost& None();  // only defaults
  static const DebugSwitches& NoSwitches();

  virtual const DebugSwitches& Debug() const { return NoSwitches(); }
  virtual OutcomeBias TakeBias() { return {}; }
  virtual void ReturnBias(const OutcomeBias&) {}

  // Bets and prices.
  virtual Decimal betLevelSelection() const { return 1; }
  virtual bool betSelectionLocked() const { return false; }
  virtual void OnLineLevelChanged() {}
  virtual Decimal getBet(int /*index*/) const { return 1; }  // of the bet ladder, 0 the lowest
  virtual bool IsSpinningOrRedeeming() const { return true; }
  virtual Decimal independentMinigameValue() const { return 0; }

  // The player.
  virtual Decimal credits() const { return 1000000000; }
  virtual int level() const { return 100; }
  virtual Decimal initialCredits() const { return 0; }
  virtual Decimal base199CreditPackSize() const { return 1000000000000; }
  virtual int DaysSinceLastPurchase() const { return 0; }
  // A finished set of free spins is taken back to be played again, or given back after all.
  virtual void DeductWinnings(const Decimal&) {}
  virtual void RestoreWinnings(const Decimal&) {}
  virtual void OnFreespinsRetried() {}

  // The shared progressive jackpots.
  virtual bool IsJackpotAvailable(const Decimal& /*totalBet*/) const { return false; }
  virtual bool IsJackpotChanceDoubled() const { return false; }
  virtual Decimal ClaimJackpot(JackpotTier) { return 0; }
  // A machine's own; none where there are no pools. The machine pays a claim with this spin, or
  // with the last of the respins that follow; should the game end before, the host does.
  virtual std::optional<Decimal> PoolValue(JackpotPool) const { return {}; }
  virtual std::optional<Decimal> ClaimPool(JackpotPool) { return {}; }

  // The gate of free-spin near misses.
  struct NearMissKnob {
    bool enabled = true;
    int daysSincePurchase = 7;
  };
  virtual NearMissKnob GetNearMissKnob() const { return {}; }
  virtual void OnNearMissFreeSpin() {}
  virtual DateTime UtcNow() const { return SystemClock::UtcNow(); }  // the game clock

  // Values that outlive the machine.
  virtual std::string GetText(std::string_view /*key*/, std::string_view fallback) const {
    return std::string(fallback);
  }
  virtual void SetText(std::string_view /*key*/, std::string_view /*value*/) {}
  virtual int GetInt(std::string_view /*key*/, int fallback) const { return fallback; }
  virtual void SetInt(std::string_view /*key*/, int /*value*/) {}

  // The player's language.
  virtual std::string Localize(std::string_view /*key*/, std::string_view fallback) const {
    return std::string(fallback);
  }
};
