#pragma once
// What buying asks of the features above it. Their order in the chain is PurchasesHandler.cpp's.
//
// A step grants at once, from the record alone, and only sets preferences: the chain writes them
// to disk in one piece, so that a purchase is either granted whole or granted at the next start.
#include <string>

#include "core/Slot.h"
#include "game/purchases/PurchaseModel.h"

void AnnouncePurchase(const PurchaseRef& purchase);  // posts kPurchaseCompleted

struct NativePurchase;

struct PurchaseSlots {
  using Step = Slot<void(PurchaseModel&)>;

  // --- at the door
  // The store can't be reached, or the payment is pending. Nobody waits any longer; the store
  // closes.
  static inline constinit SlotList<void()> Refused;
  static inline constinit Slot<void(const std::string& message)> ShowNoConnection;
  static inline constinit Slot<bool()> MakeStore{[] { return true; }};  // false: it failed
  // An offer that adds to purchases for a time notes here that it runs, as it may end before the
  // grant.
  static inline constinit SlotList<void(PurchaseModel&)> NoteWhatRuns;

  // --- the chain
  // What the store reports unasked waits for this: a receipt is to be seen, and to interrupt
  // nothing.
  static inline constinit Slot<bool()> IsQuietMoment{[] { return true; }};
  static inline constinit Step RestoreWaterfallPackage;
  // What a feature has sold beside the package, and noted in the record.
  static inline constinit SlotList<void(PurchaseModel&)> GrantWhatWasNoted;
  static inline constinit Slot<void()> UpdateUIPrePurchase;
  static inline constinit Slot<void()> ShowCoinEffectsBank;
  static inline constinit Slot<JsonDictionary(const std::string& id)> GetWaterfallPackage;
  static inline constinit Slot<void(PurchaseModel&)> GrantTimedSale;
  static inline constinit Step ProcessSale;
  static inline constinit Step GrantVip;
  static inline constinit Step GrantRebuyBonus;
  static inline constinit Step PostProcessSale;
  static inline constinit Step GrantClubsBonus;
  static inline constinit Step InsurancePurchaseResponse;
  static inline constinit Slot<void()> BoostOutcomes;
  static inline constinit Slot<void()> ForgetPurchaseIntentSale;  // after a failure too
  // The store's controller, which posts kPurchaseCompleted.
  static inline constinit Slot<void(const PurchaseRef&)> HandlePurchased{AnnouncePurchase};

  // --- a failure
  static inline constinit Slot<void(const PurchaseRef&, const NativePurchase&)> StorePurchaseFailed;
  static inline constinit Step SalePurchaseFailed;
  static inline constinit Step TimedSalePurchaseFailed;

  // --- goods
  static inline constinit Slot<void(int spins)> AddBonusWheelSpins;
  static inline constinit Slot<void(int days)> SetLeaguesProTrialDays;

  // --- analytics: each feature adds its own to the properties of "Transaction"
  static inline constinit SlotList<void(Json& properties, const PurchaseModel&)>
      DescribeTransaction;
  // For a purchase from a sale: a map from each perk's name to whether it is active.
  static inline constinit Slot<Json()> GetAllPerkActiveStates;
  static inline constinit Slot<bool()> IsOutcomeBoosted;
  static inline constinit Slot<bool()> IsLongSession;
  static inline constinit Slot<std::string()> LastMachineName;  // empty: none was played
};
