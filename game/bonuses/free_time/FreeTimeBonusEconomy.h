#pragma once
// The numbers of FREE TIME, as the knobs "free_time" last told them.
#include "core/Decimal.h"

struct FreeTimeBonusEconomy {
  static void GetValueFromKnobs();
  static int RandomDaysToAdd();
  static Decimal RetriggerMinBet();

  static inline int minDaysInactive = 3, maxDaysInactive = 5;
  static inline float freeTimeSeconds = 60;  // 0 switches the feature off
  static inline int retriggerSpinsCount = 250, retriggerSpinsIncrement = 15;
  static inline float retriggerTimeSeconds = 2400;
  // Shares of the cheapest credit pack.
  static inline Decimal betMultiplier = 0.0015625_d, retriggerMinBetMultiplier = 0.003125_d;
};
