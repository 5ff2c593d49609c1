#pragma once
// The store, the sales, and what is bought there.
#include <memory>

#include "game/app/bus/Notice.h"

class PurchaseModel;
using PurchaseNotice = Notice<std::shared_ptr<PurchaseModel>>;

inline constexpr PurchaseNotice kPurchaseCompleted{"OnPurchaseCompleted", "purchase"};
inline constexpr PurchaseNotice kPurchaseFailed{"OnPurchaseFailed", "purchase"};

inline constexpr Notice<> kStoreOpened{"OnStoreOpened"};
inline constexpr PurchaseNotice kStoreClose{"OnStoreClose", "lastPurchase"};  // or none
inline constexpr Notice<> kSalesClosed{"OnSalesClosed"};
