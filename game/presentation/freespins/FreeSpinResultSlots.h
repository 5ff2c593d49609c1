#pragma once
// What free spins tell, and ask of, features on higher floors. Each fills its own; without them
// free spins are played once and counted nowhere else.
#include "core/Decimal.h"
#include "core/Slot.h"

class Component;

struct FreeSpinResultSlots {
  // --- the total, when the player has taken it
  static inline constinit Slot<void(const Decimal& won)> FeedHousePrize;
  static inline constinit SlotList<void()> FreeSpinsCollected;  // timed free coins, donations

  // --- the same free spins once more, as a sale offers for a while
  static inline constinit Slot<bool()> IsRespinOffered;
  static inline constinit Slot<bool()> IsRespinSaleActive;  // bought, or a gift
  static inline constinit Slot<void()> ShowRespinSale;
  static inline constinit Slot<void()> RetryDonation;

  // --- the end screen of RizodizeVodu takes its count and its prize from the machine
  static inline constinit Slot<void(Component& results)> FillDudazazoResults;
};
