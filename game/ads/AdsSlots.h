#pragma once
// What the adverts ask of the floors above them.
#include <optional>
#include <string>

#include "core/Decimal.h"
#include "core/Slot.h"

struct AdsSlots {
  // --- the machine
  static inline constinit Slot<bool()> IsSpecialSpin;  // a free spin, bonus spin or respin
  static inline constinit Slot<bool()> IsSpecialSpinNext;
  static inline constinit Slot<bool()> IsSpinReallyOver;  // and nothing follows from it
  static inline constinit Slot<void()> CancelAutoSpin;
  // Once the win has been counted; not when the player leaves meanwhile.
  static inline constinit Slot<void(void (*show)())> ShowBetweenSpins;
  static inline constinit Slot<void(bool hold)> HoldSpins;
  static inline constinit Slot<bool()> IsAdventureMachineRunning;

  // --- windows
  // Those that no interstitial may cover: the store, the bonus wheel, the rating prompt.
  static inline constinit SlotList<bool()> IsBlockingWindowOpen;
  static inline constinit Slot<void()> ShowNoAdsPopupFromMachine;
};

// The store's side of the offer to buy the adverts off.
struct RemoveAdsSlots {
  struct Package {
    std::string id, localPrice;
    Decimal credits;  // with the VIP extra
  };
  enum class PurchasePoint { Remove_Ads = 12, Remove_ads_game_scene = 80 };

  static inline constinit Slot<std::optional<Package>()> GetDefaultPackage;  // none: no offer
  // Answered by kPurchaseCompleted or kPurchaseFailed.
  static inline constinit Slot<void(const std::string& id, PurchasePoint point)> PurchaseRemoveAds;
};
