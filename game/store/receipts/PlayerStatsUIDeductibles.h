#pragma once
// Amounts for a screen to take off the balances that it shows, while they are still seen on their
// way. They never exceed what the player has.
#include "core/Decimal.h"

class PlayerStatsUIDeductibles {
 public:
  static Decimal credits();
  static int keys();
  static void AddCreditsDeduction(const Decimal& amount);
  static void RemoveCreditsDeduction(const Decimal& amount);
  static void AddKeysDeduction(int amount);
  static void RemoveKeysDeduction(int amount);
  static void ClearAll();

 private:
  static inline Decimal _credits;
  static inline int _keys = 0;
};
