#pragma once
// The one door to buying. The answer comes later, as kPurchaseCompleted or kPurchaseFailed.
// While the store can't be reached the player is told so, and no answer comes.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "game/purchases/PurchaseModel.h"
#include "runtime/scene/Component.h"

class PurchaseProxy {
 public:
  // Each is true when the store was asked, so that an answer is to be waited for.
  static bool Purchase(const PurchaseRef& purchase);
  static bool Purchase(const std::string& internalId);
  static bool PurchaseSale(const std::string& internalId, SaleType saleType, float originalPrice,
                           const std::string& purchaseIntentId, const std::string& extraInfo = {});
  static bool PurchaseRemoveAds(const std::string& internalId);

  // For a record that names none.
  static inline TrackerPurchasePoints CurrentPurchasePoint = TrackerPurchasePoints::Resumed;
};

// On a button that leads to a purchase: <PurchasePointTracker currentPoint="Sale_Lobby"/>.
class PurchasePointTracker : public Component {
 public:
  static void Describe(ClassTable<PurchasePointTracker>& t);
  void OnClick();

  TrackerPurchasePoints currentPoint = TrackerPurchasePoints::Resumed;
};

inline constexpr Notice<> kPurchaseIntent{"OnPurchaseIntent"};
