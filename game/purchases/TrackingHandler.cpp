/*
 * Builds a report of each granted purchase, keeps it in the preferences under the purchase's token
 * and posts it to the game server. ProcessPurchase stores a report before sending; SendReports
 * posts whatever is stored and not yet under way, and runs again on kServerResponded.
 * ServerCallback takes a report out of storage once the reply holds a verdict: a valid one leads
 * to the balance check and then the analytics, the other to ValidationFailed. A report may be sent
 * after a restart, so it carries all that those steps need.
 */
#include "game/purchases/TrackingHandler.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/CompanyDevices.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PurchaseAnalytics.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/purchases/bridge/PurchasesBridge.h"
#include "game/sync/ServerHandler.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

namespace {

// By token, the oldest first.
Json UnsentReports() { return Json::Parse(Preferences::GetText(TrackingHandler::kUnsentKey)); }
void StoreUnsentReports(const Json& reports) {
  Preferences::Set(TrackingHandler::kUnsentKey, reports.Write());
  Preferences::Save();
}

// Optional keys are left out rather than sent as zero or empty; only the entry point is there for
// every purchase.
Json ReportModifiers(const PurchaseModel& purchase) {
  auto grouped = [](const Decimal& amount) { return FormatNumber(amount, "##,##0"); };
  Json mods;
  if (purchase.Credits() > 0) mods.Set("coins", grouped(purchase.Credits()));
  if (!purchase.ltoModifier.empty()) mods.Set("lto", purchase.ltoModifier);
  if (purchase.scratchCardAmount > 0)
    mods.Set("scratchcard amount", grouped(purchase.scratchCardAmount));
  if (purchase.vipApplied && purchase.vipAddedCredits > 0) {
    mods.Set("vip contrib", grouped(purchase.vipAddedCredits));
    mods.Set("vip level", purchase.vipLevel);
  }
  mods.Set("entry point", EnumName(PurchaseProxy::CurrentPurchasePoint));
  return mods;
}

// The balance is read here, right after the grant, and ServerCallback later takes it back out of
// this body for the balance check. The modifiers go in as JSON text, not as a nested map.
Json ReportBody(const PurchaseModel& purchase, const NativePurchase& receipt) {
  const Player& player = Player::Instance();
  Json body = Json::MakeMap(
      {{"balance", player.credits()},
       {"level", player.level()},
       {"package", purchase.Sku},
       {"plays", player.lifetimePlays},
       {"price", purchase.Cents()},
       {"quantity", purchase.Credits()},
       {"user_public_id", player.id},
       {"vip_points", VipHandler::VipGiftingPointsFromPrice(purchase.sale_price)},
       {"200_pct_bonus", purchase.ContainsInstruction(PurchaseCommands::Track_200_Percent_Sale)},
       {"1st_purchase", purchase.PrePurchaseUserInfo.total_purchase == 0},
       {"mods", ReportModifiers(purchase).Write()}});
  // Adds the receipt's fields to the same map, from which FromValidationData rebuilds the receipt.
  receipt.AddStoreSpecificDataForValidation(body);
  return body;
}

// Makes up for a grant that didn't reach the balance. What was bet since then doesn't count.
void CheckPurchaseForAnomalies(const GrantedPurchase& granted) {
  const PurchaseModel& purchase = granted.record;
  const Decimal before = purchase.PrePurchaseUserInfo.total_credits;
  const Decimal total = PurchaseAnalytics::TotalWithRebuy(purchase);
  // Only a balance that didn't rise is corrected. With 1000 before, a total of 500 and 900 after
  // the grant, the player gets 1000 + 500 - 900 = 600 and ends as if the grant had arrived.
  if (granted.balance > before || total <= 0 ||
      purchase.trackerPurchasePoint == TrackerPurchasePoints::Leagues_Add_Event_Button) {
    return;
  }
  Player& player = Player::Instance();
  player.AddCredits(before + total - granted.balance, "Purchase Anomaly Correction",
                    Json::MakeMap({{"Current Credits", player.credits()},
                                   {"Credits Before Purchase", before},
                                   {"Current Purchase Total", total}}));
}

}  // namespace

REGISTER_COMPONENT(TrackingHandler, Component)
void TrackingHandler::Describe(ClassTable<TrackingHandler>& t) {
  t.Call(kServerResponded, &TrackingHandler::SendReports);
}

void TrackingHandler::AwakeLogic() {
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(this, kServerResponded);
}

void TrackingHandler::ProcessPurchase(const PurchaseModel& purchase,
                                      const NativePurchase& purchaseInfo) {
  if (purchaseInfo.isPending) return;
  // Comes before the check for company devices, so their tokens are noted too, though they send no
  // report.
  InAppPurchasesManager::Instance()->AddTracked(purchaseInfo.token);
  if (CompanyDevices::CompanyDevice()) return;
  Json reports = UnsentReports();
  reports.Set(purchaseInfo.token, Json::MakeMap({{"body", ReportBody(purchase, purchaseInfo)},
                                                 {"record", purchase.ToJson()},
                                                 {"boosted", PurchaseSlots::IsOutcomeBoosted()}}));
  // With 20 waiting, a new token makes 21 and the first entry is given up unsent.
  if (reports.Size() > kMostUnsent) reports.EditEntries().erase(reports.EditEntries().begin());
  StoreUnsentReports(reports);
  SendReports();
}

void TrackingHandler::SendReports() {
  const Json reports = UnsentReports();
  if (reports.Entries().empty() || !JsonApiRequester::Instance().Reachable()) return;
  for (const auto& [token, report] : reports.Entries()) {
    // A token already in the set has a post without an answer yet, so a repeated notification
    // doesn't send it twice.
    if (!underWay_.insert(token).second) continue;
    // The callback keeps its own copy of the token, as the local reports are gone by the time the
    // server answers.
    JsonApiRequester::Instance().DoPost(
        "/api/purchases", report["body"],
        [this, token = token](const std::string&, const JsonDictionary& response) {
          ServerCallback(token, response);
        },
        {.owner = this});
  }
}

void TrackingHandler::ServerCallback(const std::string& token, const JsonDictionary& response) {
  // Released even without a verdict: the report is still stored, and the next SendReports can post
  // it again.
  underWay_.erase(token);
  if (!response.Contains("validated")) return;
  Json reports = UnsentReports();
  // Copied out before Remove takes the entry away, since the steps below still read it.
  const Json report = reports[token];
  // Only the reply that finds the report still stored goes on, so a purchase isn't corrected or
  // tracked twice.
  if (!reports.Remove(token)) return;
  StoreUnsentReports(reports);
  if (!response.getBool("validated")) return ValidationFailed();

  PluginObserverManager::isPurchaseValidationWorking = true;
  const PurchaseRef record = PurchaseModel::FromJson(report["record"]);
  if (!record) return;
  const GrantedPurchase granted{*record, NativePurchase::FromValidationData(report["body"]),
                                report["body"]["balance"].AsDecimal(), report["boosted"].AsBool()};
  CheckPurchaseForAnomalies(granted);
  PurchaseAnalytics::DoTrackPurchase(granted);
}

// Goes straight to the analytics with the present balance: nothing is stored or posted, and the
// balance check is skipped.
void TrackingHandler::TrackSubscriptionPurchase(const PurchaseModel& model,
                                                const NativePurchase& native) {
  PurchaseAnalytics::DoTrackPurchase(
      {model, native, Player::Instance().credits(), PurchaseSlots::IsOutcomeBoosted()});
}

void TrackingHandler::ValidationFailed() {
  // From now on the bridge notes a newly bought consumable and grants it only after the store has
  // settled it.
  GooglePurchasesBridge::TrustUser = false;
  PluginObserverManager::isPurchaseValidationWorking = false;
  Player& player = Player::Instance();
  player.isHacker = player.properties.PurchaseHackUser = true;
  player.hackerType = Player::hacker_purchase;
  player.SaveState(true);
}
