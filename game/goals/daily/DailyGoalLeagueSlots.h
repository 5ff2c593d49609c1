#pragma once
// What the goal of joining a club asks of the leagues. Without them it is never drawn.
#include "core/Slot.h"

struct DailyGoalLeagueSlots {
  // The leagues are available, and neither the player nor their data know of a club of his.
  static inline constinit Slot<bool()> CanJoinAClub;  // no before the server has told
  static inline constinit Slot<void()> OpenClubScreenOrPromotion;
};
