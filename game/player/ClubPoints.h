#pragma once
#include "core/Slot.h"

// What a player's deeds earn their club of the day (game/social/clubs).
struct ClubPoints {
  static constexpr int ClubPointsEarned_CollectBonus = 10;
  static constexpr int ClubPointsEarned_LevelUp = 50;
  static constexpr int ClubPointsEarned_BigWin = 100;
  static constexpr int ClubPointsEarned_PurchaseMultiplier = 50;  // for each dollar
};

struct ClubPointsSlots {
  static inline constinit Slot<void(int points)> AddForPurchase;
};
