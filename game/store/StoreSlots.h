#pragma once
// What the store asks of the features above it. One that only wants to be seen in the store needs
// no slot: a file in assets/templates/places/store attaches it to a seat of the dock below the
// packages (230 by 92): "StoreDock/Gift", "/Cards", "/Perks" or "/Rebuy".
//
// A window of its own goes through the store's queue:
//
//   StoreSlots::ShowScratchCard = [](const PurchaseRef& purchase) {
//     StoreViewUI::GetInstance()->Show<SimpleScratchCard>()->SetUpScratcher(purchase);
//   };
#include "core/DateTime.h"
#include "core/Slot.h"
#include "game/purchases/PurchaseModel.h"

class Object;

struct StoreSlots {
  // --- after a purchase
  static inline constinit Slot<void(const Decimal& credits)> AddCashBackCredits;
  static inline constinit Slot<void(const PurchaseRef&)> ShowScratchCard;  // unfilled: no tags
  static inline constinit Slot<Decimal()> OwnClubContribution;             // today's

  // --- card collections
  static inline constinit Slot<bool()> AreCardCollectionsAvailable;
  // The banner of a package's cards goes below `seat` (80 by 80), which is used again and again.
  static inline constinit Slot<void(Object* seat, const PurchaseModel&)> SetUpCardBanner;
  static inline constinit Slot<void(const PurchaseRef&)> ShowEarnedCards;

  // --- for a player who is out of credits: true when its window comes
  static inline constinit Slot<bool()> ShowMoreGames;

  // --- the bonus wheel, which a purchase speeds up. Unfilled, the store doesn't speak of it.
  static inline constinit Slot<TimeSpan()> PowerTimeRemaining;  // none left: 0 or less
};
