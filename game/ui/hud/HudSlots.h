#pragma once
// What the bars of a screen ask of the store, the spin controller and the machine screen.
#include <vector>

#include "core/Decimal.h"
#include "core/Enum.h"
#include "core/Slot.h"

class Object;

// What a balance view can show. The last two are icons only.
NAMED_ENUM(VariableSpriteType, credits = 0, keys = 1, eggs = 2, powerups = 3, flat = 4, face = 5)

struct HudSlots {
  // Balances that no package of the store fills are not shown.
  static inline constinit Slot<bool(VariableSpriteType currency)> IsSold{
      [](VariableSpriteType currency) { return currency == VariableSpriteType::credits; }};
  static inline constinit Slot<void(VariableSpriteType currency)> ShowBuyWindow;
  // Places that screens have given a name, such as "BetButtonPos".
  static inline constinit Slot<Object*(const char* name)> GetPosition;
};

// The ladder of bets, as the spin controller climbs it. `force` also while it is busy.
struct BetSlots {
  static inline constinit Slot<void(bool force)> IncrementBet;
  static inline constinit Slot<void(bool force)> DecrementBet;
  // Four prices that lead to the jackpot; the third is the first that qualifies.
  static inline constinit Slot<std::vector<Decimal>()> GetPromptedBets;
  static inline constinit Slot<void(int index)> SetPromptedBet;
  static inline constinit Slot<bool()> supportsJackpot;
  static inline constinit Slot<bool()> IsJackpotOpenToAllBets;  // a weekend's gift
  static inline constinit Slot<void()> RefreshBetTip;
};
