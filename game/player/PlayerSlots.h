#pragma once
// What the player and the economy ask of the floors above them, sorted by the feature that answers.
// Until a floor fills its slots the neutral answers hold, and the game runs without that feature.
#include <optional>
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "core/Json.h"
#include "core/Slot.h"

// The spin controller and the machine that is played.
struct EngineSlots {
  static inline constinit Slot<Decimal()> machinePrice{[] { return Decimal(1); }};
  // How many bets one spin costs on this machine.
  static inline constinit Slot<Decimal()> betBaseMult{[] { return Decimal(1); }};
  static inline constinit Slot<Decimal()> betLevelSelection{[] { return Decimal(1); }};
  static inline constinit Slot<int()> betLevelIndex;
  static inline constinit Slot<void()> WaitForLevelUp;  // before the next spin
  static inline constinit Slot<void(int count, const Decimal& betLevel)> ActivateBonusSpins;
  static inline constinit Slot<void(bool on)> PlayerToggleAutospinButton;
  static inline constinit Slot<void()> CancelAutoAndPending;
  static inline constinit Slot<Decimal()> RunOpponentTournamentSpin;

  static Decimal PlayPrice(const Decimal& bet) { return bet * betBaseMult(); }
};

// The control of outcomes, which follows the player's sessions.
struct OutcomeSlots {
  static inline constinit Slot<void(bool wasStored)> PlayerIsReady;  // once it is loaded or made
  static inline constinit Slot<void()> SkipFirstTimePhases;
};

// The catalogue of machines.
struct MachineSlots {
  static inline constinit Slot<std::vector<std::string>()> levelNames;
  static inline constinit Slot<std::string()> currentLevelName;
  static inline constinit Slot<bool()> isBorrowed;  // it closes when the VIP's boost ends
  static inline constinit Slot<std::string(int level)> unlockedAt;
  // Tells the player of the machine that the new level unlocked, if there is one.
  static inline constinit Slot<void(int level)> ShowNewlyUnlocked;
};

// Widgets of the machine screen.
struct ScreenSlots {
  static inline constinit Slot<void()> UpdateBetPopupChoices;
  static inline constinit Slot<void()> ShowSaveProgressAdvice;
};

// The rewards of levels and bonuses.
struct LevelUpReward {
  std::string type;  // "FREE_COINS", "SECRET_GIFT" ...
  Decimal amount;
};
struct BonusSlots {
  static inline constinit Slot<Decimal(int level)> GetFreeCoinAmountForLevel;
  static inline constinit Slot<Decimal(int level)> GetSecretGiftAmountForLevel;
  static inline constinit Slot<int(int level)> GetNextSecretGiftLevel;
  static inline constinit Slot<std::optional<LevelUpReward>(int level)> HandleLevelUpRewards;
  static inline constinit Slot<void()> RefreshBonusPerk;
};

struct SaleSlots {
  static inline constinit Slot<bool()> IsDoubleXPSaleActive;
};

struct GoalSlots {
  static inline constinit Slot<void(const Decimal& balance)> CreditBalance;
  static inline constinit Slot<void(int level)> LeveledUp;
  static inline constinit Slot<void(const std::string& machine)> PlayedNewMachine;
  static inline constinit Slot<void(const Decimal& stake)> WonTwinvale;
  // The master crowns of the house prize, while its manager exists.
  static inline constinit Slot<std::optional<Decimal>()> playerMasters;
  static inline constinit Slot<void(const Decimal& crowns)> SetPlayerMasters;
  static inline constinit Slot<void()> ResetTheHousePrize;
};

struct VipSlots {
  // Points of -1 are the player's own.
  static inline constinit Slot<int(int points, int econVersion, bool ignoreLTOs)> GetVIPLevel;
  static inline constinit Slot<bool(int econVersion, bool ignoreLTOs)> IsMaxLevel;
  static inline constinit Slot<float(int level, int points, int econVersion)>
      GetLevelProgressPercent;
  static inline constinit Slot<int(int level, int fromVersion, int toVersion)> GetConvertedVIPLevel;
  static inline constinit Slot<int(int index, int econVersion)> GetRequiredPointsByIndex;
  static inline constinit Slot<int(int level, int econVersion)> GetTotalPointsToEarnThisLevel;
};

// The event around a newly released machine.
struct ReleaseEventState {
  std::string machineName;
  Decimal totalWinnings;
  bool rewardCollected = false;
};
struct ReleaseEventSlots {
  static inline constinit Slot<std::optional<ReleaseEventState>()> Current;  // while available
  static inline constinit Slot<void(const Decimal& winnings, bool rewardCollected)> Restore;
};

struct ServerSlots {
  static inline constinit Slot<void()> RequestDataFlush;
};

struct SocialSlots {
  static inline constinit Slot<std::string()> getRandomName;
};
