#include "game/purchases/PurchasesHandler.h"

#include <algorithm>
#include <span>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/logs/D.h"
#include "game/app/time/GameClock.h"
#include "game/player/NewBuyersExtra.h"
#include "game/player/Player.h"
#include "game/player/SettingsManager.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/purchases/ScratchCardHandler.h"
#include "game/purchases/SpecialPurchaseHandler.h"
#include "game/purchases/TrackingHandler.h"
#include "game/tracking/Events.h"
#include "runtime/scene/Describe.h"

namespace {

struct Deal {
  PurchaseRef record;
  const NativePurchase& receipt;
};

void PurchasedCredits(PurchaseModel& purchase) {
  Player& player = Player::Instance();
  const bool isWaterfall = purchase.ContainsInstruction(PurchaseCommands::Waterfall_Package);
  JsonDictionary package =
      PackagesManager::GetPackageById(isWaterfall ? purchase.extraInfo : purchase.id);
  const int multiplier = player.playerStats.erase("Purchase_Doubler") ? 2 : 1;
  if (purchase.Credits() <= 0) {
    purchase.AddReward(PackageKinds::CREDITS, package.getDecimal("credits") * multiplier);
  }
  player.AddCredits(purchase.Credits(), Events::PURCHASES_HANDLER);

  if (isWaterfall) package = PurchaseSlots::GetWaterfallPackage(purchase.id);
  if (package.IsNone()) return;
  purchase.sale_price = package.getFloat(PackagesManager::PRICE, 1);
  purchase.price = package.getString(PackagesManager::LOC_PRICE, Str(purchase.sale_price));
}

void PurchasedSpecial(PurchaseModel& purchase, const NativePurchase& receipt) {
  const JsonDictionary package = PackagesManager::FindSpecialPurchase(purchase.id);
  if (!package.IsNone()) purchase.sale_price = package.getFloat(PackagesManager::PRICE, 1);
  SpecialPurchaseManager::Instance()->HandlePurchased(purchase, receipt.ValidationData());
}

// The goods and the token's mark go together: whatever happens next, neither comes without the
// other.
void GrantTheGoods(const Deal& deal) {
  if (deal.record->purchaseType == Consumable::credits) PurchasedCredits(*deal.record);
  if (deal.record->purchaseType == Consumable::special)
    PurchasedSpecial(*deal.record, deal.receipt);
  InAppPurchasesManager::Instance()->AddCashedIn(deal.receipt.token);
  Player::Instance().SaveState(true);
}

void RegisterPurchase(const Deal& deal) {
  Player& player = Player::Instance();
  const float price = deal.record->sale_price;
  const std::string previousMax(Trim(player.max_item_purchased));
  if (player.lastPurchasePrice < price) player.max_item_purchased = deal.record->id;
  PurchasesHandler::CountInHistory(*deal.record, GameClock::UtcNow());
  player.AddToLastThreePurchases(price);
  player.lastPurchasePrice = std::max(player.lastPurchasePrice, price);
  if (previousMax.empty())
    player.samePurchases = true;
  else if (previousMax != player.max_item_purchased)
    player.samePurchases = false;
}

// A step that a feature above fills.
template <auto& slot>
void Ask(const Deal& deal) {
  if constexpr (requires { slot(); })
    slot();
  else if constexpr (requires { slot(deal.record); })
    slot(deal.record);
  else
    slot(*deal.record);
}

struct PurchaseStep {
  const char* name;
  void (*run)(const Deal&);
  bool isVital = false;  // if it fails the chain ends, and the store keeps the purchase for later
};

// Later steps read what earlier ones wrote into the record, so the order is fixed.
constexpr PurchaseStep kGrantSteps[] = {
    {"waterfall mark", Ask<PurchaseSlots::RestoreWaterfallPackage>, true},
    {"receipt", Ask<PurchaseSlots::UpdateUIPrePurchase>},  // while the old balance stands
    {"coin bank", Ask<PurchaseSlots::ShowCoinEffectsBank>},
    {"goods", GrantTheGoods, true},
    {"goods of a feature", Ask<PurchaseSlots::GrantWhatWasNoted>},
    {"timed perk", Ask<PurchaseSlots::GrantTimedSale>},
    {"seasonal sale", Ask<PurchaseSlots::ProcessSale>},
    {"VIP", Ask<PurchaseSlots::GrantVip>},
    {"rebuy bonus", Ask<PurchaseSlots::GrantRebuyBonus>},  // counts the VIP's credits
    {"history", RegisterPurchase},                         // after all who read the old one
    {"sale renewal", Ask<PurchaseSlots::PostProcessSale>},
    {"scratch card", [](const Deal& d) { ScratchCardHandler::ProcessPurchase(*d.record); }},
    {"club points", Ask<PurchaseSlots::GrantClubsBonus>},
    {"report",
     [](const Deal& d) { TrackingHandler::Instance()->ProcessPurchase(*d.record, d.receipt); }},
    {"settings", [](const Deal&) { SettingsManager::Instance()->MadePurchase(); }},
    {"outcome boost", Ask<PurchaseSlots::BoostOutcomes>},
    {"chosen sale", Ask<PurchaseSlots::ForgetPurchaseIntentSale>},
    {"stored record",
     [](const Deal& d) { InAppPurchasesManager::Instance()->ReleaseRecord(d.receipt.token); }},
    {"store", Ask<PurchaseSlots::HandlePurchased>},  // bonus, the vault's share, receipts
    {"insurance", Ask<PurchaseSlots::InsurancePurchaseResponse>},  // counts all that came
    {"save", [](const Deal&) { Player::Instance().SaveState(true); }},
};

constexpr PurchaseStep kFailureSteps[] = {
    {"special package",
     [](const Deal& d) { SpecialPurchaseManager::Instance()->ErrorInPurchase(*d.record); }},
    {"store",
     [](const Deal& d) {
       // The store's own sheet has explained a pending payment.
       d.receipt.isPending ? PurchaseSlots::Refused()
                           : PurchaseSlots::StorePurchaseFailed(d.record, d.receipt);
     }},
    {"sale", Ask<PurchaseSlots::SalePurchaseFailed>},
    {"timed perk", Ask<PurchaseSlots::TimedSalePurchaseFailed>},
    {"chosen sale", Ask<PurchaseSlots::ForgetPurchaseIntentSale>},
};

void RunPurchaseSteps(std::span<const PurchaseStep> steps, const Deal& deal) {
  for (const PurchaseStep& step : steps) {
    try {
      step.run(deal);
    } catch (...) {
      LogHandlerError(Str("the purchase's step \"", step.name, "\"").c_str());
      if (step.isVital) return;
    }
  }
}

}  // namespace

void AnnouncePurchase(const PurchaseRef& purchase) {
  NotificationCenter::PostNotification(nullptr, kPurchaseCompleted, purchase);
}

REGISTER_COMPONENT(PurchasesHandler, Component)

void PurchasesHandler::AwakeLogic() {
  Owner()->KeepAcrossLoads();
  InAppPurchasesManager::Instance()->addPurchaseListener(
      this, [this](const NativePurchase& purchase) { OnPurchaseComplete(purchase); },
      [this](const NativePurchase& failure) { OnPurchaseFailed(failure); });
}

Consumable PurchasesHandler::DeterminePackageType(std::string_view packageId) {
  auto holds = [&](const char* word) {
    std::size_t at = packageId.rfind(word);
    return at != packageId.npos && at > 0;
  };
  if (holds(PackageKinds::CREDITS)) return Consumable::credits;
  if (holds(PackageKinds::SALE)) return Consumable::sale;
  return holds(PackageKinds::SUBSCRIPTION) ? Consumable::subscription : Consumable::special;
}

void PurchasesHandler::CountInHistory(const PurchaseModel& purchase, DateTime when) {
  Player& player = Player::Instance();
  const float price = purchase.sale_price, count = static_cast<float>(player.num_purchase);
  float& average = player.transactionsAverageAmount;
  player.last_item_purchased = purchase.id;
  player.lastItemPrice = price;
  player.last_purchase = when;
  NewBuyersExtra::Settle(purchase.vipAddedCredits > 0);
  player.total_purchased += price;
  player.totalRevenue += purchase.Cents();
  average = average == 0 ? price : (average * count + price) / (count + 1);
  ++player.num_purchase;
}

void PurchasesHandler::OnPurchaseComplete(const NativePurchase& purchaseInfo) {
  InAppPurchasesManager& manager = *InAppPurchasesManager::Instance();
  const std::string id = purchaseInfo.InternalId();
  const Consumable kind = DeterminePackageType(id);
  if (kind == Consumable::subscription) return;  // SubscriptionHandler's
  if (id.empty()) return Log::Warning("The store reports an unknown product: " + purchaseInfo.sku);
  const bool isGranted = manager.IsCashedIn(purchaseInfo.token);
  if (isGranted && manager.IsTracked(purchaseInfo.token)) return;

  PurchaseRef record = isGranted ? nullptr : manager.ClaimRecord(purchaseInfo);
  if (!record) {
    Log::Warning(Str("PurchasesHandler: attempt to recover unresolved purchase ", id,
                     " failed - couldn't deserialize the last saved purchase."));
    record = PurchaseModel::WithId(id);
    record->Sku = purchaseInfo.sku;
    PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Resumed;
  }
  if (isGranted) return TrackingHandler::Instance()->ProcessPurchase(*record, purchaseInfo);

  record->purchaseType = kind;
  record->PrePurchaseUserInfo = {Player::Instance().total_purchased, Player::Instance().credits()};
  RunPurchaseSteps(kGrantSteps, {record, purchaseInfo});
}

void PurchasesHandler::OnPurchaseFailed(const NativePurchase& failure) {
  const PurchaseRef record = InAppPurchasesManager::Instance()->CurrentPurchase();
  if (!record) return;
  if (!failure.isPending) {
    D::LogClientError(Format("Failed purchase: {0} Original Error Message: {1}",
                             {EnumName(failure.errorCode), failure.errorString}));
  }
  RunPurchaseSteps(kFailureSteps, {record, failure});
  NotificationCenter::PostNotification(this, kPurchaseFailed, record);
}
