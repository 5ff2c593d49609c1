/*
 * Carries a purchase from its request to the store's answer, and keeps its record on disk
 * meanwhile. Purchase saves the record, starts a timed wait and asks the store; the answer comes
 * back through the notify methods, which end the wait and then call the listeners. Whoever grants
 * the purchase claims its record by token and later releases it. The newest unclaimed record is
 * unresolved_, the rest are in held_, and StoreRecords writes both, so it has to follow each
 * change to either.
 */
#include "game/purchases/InAppPurchasesManager.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/ServiceSlots.h"
#include "game/app/config/AppConfigs.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/bridge/PurchasesBridge.h"
#include "game/tracking/TrackingComponent.h"
#include "runtime/Preferences.h"
#include "runtime/app/AppLife.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

static constexpr const char* kHeldRecordsKey = "iap_held";

FILL_SLOTS { ServiceSlots::InPurchaseIntent = InAppPurchasesManager::inPurchaseIntent; }

REGISTER_COMPONENT(InAppPurchasesManager, Component)

void InAppPurchasesManager::OnCreated() {
  Owner()->KeepAcrossLoads();
  purchasesBridge = Owner()->Add<GooglePurchasesBridge>();
  GoogleIAPManager::queryInventorySucceededEvent.Add(this,
                                                     HandleGooglequeryInventorySucceededEvent);

  const Json tokens = Json::Parse(Preferences::GetText(ANDROID_PROCESSED_TOKENS));
  for (const Json& token : tokens["cashedIn"].Items()) cashedIn.push_back(token.AsText());
  for (const Json& token : tokens["tracked"].Items()) tracked.push_back(token.AsText());
  unresolved_ = DeserializeCurrentPurchaseFromPrefs();
  const Json held = Json::Parse(Preferences::GetText(kHeldRecordsKey));
  for (const auto& [key, stored] : held.Entries()) {
    // Entries that can't be read are dropped, so held_ holds no null; StoreRecords dereferences
    // each record without a test.
    if (PurchaseRef record = PurchaseModel::FromJson(stored)) held_[key] = record;
  }
}

// --- the store

void InAppPurchasesManager::Init(const std::string& key) {
  if (!initialized) purchasesBridge->init(key);
}

void InAppPurchasesManager::SetInitialized() { initialized = true; }
void InAppPurchasesManager::SetLogging(bool on) { purchasesBridge->isLogging = on; }
void InAppPurchasesManager::QueryHistory() { purchasesBridge->queryHistory(); }

void InAppPurchasesManager::RestorePreviousPurchases() {
  purchasesBridge->RestorePreviousTransactions();
}

void InAppPurchasesManager::QueryInventory(std::vector<std::string> skus,
                                           std::vector<std::string> subscriptionsSkus) {
  Start(AskForInventory(std::move(skus), std::move(subscriptionsSkus)));
}

Routine InAppPurchasesManager::AskForInventory(std::vector<std::string> skus,
                                               std::vector<std::string> subscriptionsSkus) {
  // The lists are taken by value because this routine may wait long after its caller has returned.
  co_await Until([this] { return initialized; });
  purchasesBridge->queryInventory(skus, subscriptionsSkus);
}

void InAppPurchasesManager::HandleGooglequeryInventorySucceededEvent(
    const std::vector<GoogleSkuInfo>& skus) {
  std::map<std::string, std::string> priceById;
  for (const GoogleSkuInfo& product : skus) {
    auto id = AppConfigs::Get().storeConfig.GetId(product.sku.value_or(""));
    // The store speaks of SKUs and the catalogue of ids. A product without a known id or without a
    // price is passed over.
    if (id && product.price) priceById[*id] = *product.price;
  }
  PackagesManager::UpdateCreditsFromStore(priceById);
}

// --- a purchase and its answer

void InAppPurchasesManager::Purchase(const PurchaseRef& purchase) {
  // The one before may have been paid for, and its answer lost.
  if (unresolved_) held_[unresolved_->id] = unresolved_;
  // The two part ways later: a claim clears unresolved_, while currentPurchase stays until the
  // record is released, the purchase is pending or another one starts.
  currentPurchase = unresolved_ = purchase;
  StoreRecords();
  Preferences::Flush();  // what the store will report says nothing of what was promised with it
  // The wait starts before the store is asked, so that an answer given within that very call finds
  // an intent to end.
  awaiting_ = Start(AwaitAnswer());
  if (purchase->isSubscription)
    purchasesBridge->Subscribe(purchase->Sku);
  else
    purchasesBridge->Purchase(purchase->Sku);
}

Routine InAppPurchasesManager::AwaitAnswer() {
  for (float waited = 0; waited < kSecondsForAnAnswer;) {
    co_await NextFrame();
    // Time in which the app is paused doesn't count, so a store screen that pauses the game can
    // stay open for minutes without using up the limit.
    if (!AppLife::IsPaused()) waited += Time::Delta();
  }
  // Cleared before the failure is sent: EndIntent stops whatever awaiting_ holds, and that would
  // be this routine, still running.
  awaiting_ = {};
  NotifyFailure({NativePurchaseErrorCode::Service_timeout, "The store did not answer"});
}

// The SKU alone isn't enough: an earlier purchase of the same product may be reported again, and
// its token, already cashed in, tells it apart.
bool InAppPurchasesManager::IsAwaited(const NativePurchase& purchase) const {
  return inPurchaseIntent() && currentPurchase && currentPurchase->Sku == purchase.sku &&
         !IsCashedIn(purchase.token);
}

void InAppPurchasesManager::EndIntent() {
  Stop(std::exchange(awaiting_, {}));
  if (TrackingComponent::CurrentIntent == AppPauseIntent::Transaction) {
    TrackingComponent::CurrentIntent = AppPauseIntent::None;
  }
}

// The intent ends first, as a listener may start the next purchase.
void InAppPurchasesManager::notify(bool success, const NativePurchase& purchaseInfo) {
  // Any failure ends the wait, but a success only if it is the awaited one. An older purchase that
  // is reported now reaches the listeners while the newer one goes on waiting.
  if (!success || IsAwaited(purchaseInfo)) EndIntent();
  (success ? successCallbacks : errorCallbacks).Emit(purchaseInfo);
}

void InAppPurchasesManager::notifySubscription(bool success, const NativePurchase& purchaseInfo) {
  // A failure doesn't end the intent here. NotifyFailure has already done so through notify, and a
  // listener called there may have started another purchase, whose wait must go on.
  if (success && IsAwaited(purchaseInfo)) EndIntent();
  (success ? subscriptionsSuccessCallbacks : subscriptionsErrorCallbacks).Emit(purchaseInfo);
}

void InAppPurchasesManager::NotifyFailure(const NativePurchase& failure) {
  // One that the store has turned down gives way to an earlier one for the same package.
  const bool isFinal =
      !failure.isPending && failure.errorCode != NativePurchaseErrorCode::Service_timeout;
  // After a timeout or a pending answer the money may still come, so the record stays. Example:
  // package A is started twice, so the first record lies in held_ under A and the second in
  // unresolved_; when the second is turned down, the first becomes unresolved_ again.
  if (isFinal && unresolved_ && held_.contains(unresolved_->id)) {
    unresolved_ = held_.extract(unresolved_->id).mapped();
    StoreRecords();
  }
  notify(false, failure);
  notifySubscription(false, failure);
}

void InAppPurchasesManager::NotifyPending(const NativePurchase& purchase) {
  // Judged before the claim, which files the record under the token and would make this false. A
  // pending purchase that is reported again is therefore silent.
  const bool isNews = !held_.contains(purchase.token) && IsAwaited(purchase);
  const PurchaseRef record = ClaimRecord(purchase);
  if (!isNews) return;
  NotifyFailure(purchase);
  // A listener may have started another purchase during the call above; that one must stay
  // current.
  if (currentPurchase == record) currentPurchase = nullptr;
}

void InAppPurchasesManager::addPurchaseListener(const Living* owner, Listener success,
                                                Listener error) {
  // Removing first keeps one pair for each owner, so adding again replaces the listeners instead
  // of calling them twice. The owner also moves to the end of the order.
  successCallbacks.Remove(owner);
  errorCallbacks.Remove(owner);
  successCallbacks.Add(owner, std::move(success));
  errorCallbacks.Add(owner, std::move(error));
}

void InAppPurchasesManager::addSubscriptionListener(const Living* owner, Listener success,
                                                    Listener error) {
  subscriptionsSuccessCallbacks.Remove(owner);
  subscriptionsErrorCallbacks.Remove(owner);
  subscriptionsSuccessCallbacks.Add(owner, std::move(success));
  subscriptionsErrorCallbacks.Add(owner, std::move(error));
}

void InAppPurchasesManager::RemovePurchaseListeners(const Living* owner) {
  for (auto* listeners : {&successCallbacks, &errorCallbacks, &subscriptionsSuccessCallbacks,
                          &subscriptionsErrorCallbacks}) {
    listeners->Remove(owner);
  }
}

// --- what is stored

PurchaseRef InAppPurchasesManager::DeserializeCurrentPurchaseFromPrefs() {
  const std::string text = Preferences::GetText(PURCHASE_PREF_KEY);
  PurchaseRef record = PurchaseModel::FromJson(Json::Parse(text));
  if (!record && !text.empty()) {
    Log::Warning(Str("InAppPurchasesManager: failed to deserialize '", text, "'"));
  }
  return record;
}

PurchaseRef InAppPurchasesManager::ClaimRecord(const NativePurchase& purchase) {
  // Claiming is repeatable: once a token has its record, later calls return the same one and store
  // nothing.
  if (auto claimed = held_.find(purchase.token); claimed != held_.end()) return claimed->second;
  const std::string id = purchase.InternalId();
  auto earlier = held_.extract(id);
  PurchaseRef record = earlier ? earlier.mapped() : nullptr;
  // Where both an earlier record and the last one started match the id, the last one wins.
  if (unresolved_ && unresolved_->id == id) record = std::exchange(unresolved_, nullptr);
  // No record was found, so nothing has changed and nothing needs storing. Callers must expect
  // null.
  if (!record) return nullptr;
  // Filed by token from here on, so a later purchase of the same package, which is filed by id,
  // can't replace it.
  held_[purchase.token] = record;
  StoreRecords();
  return record;
}

// A token without a record is accepted and changes nothing. The current purchase is cleared only
// if it is the one released.
void InAppPurchasesManager::ReleaseRecord(const std::string& token) {
  auto released = held_.extract(token);
  if (released && released.mapped() == currentPurchase) currentPurchase = nullptr;
  StoreRecords();
}

void InAppPurchasesManager::StoreRecords() const {
  Json held = Json::MakeMap();
  for (const auto& [key, record] : held_) held.Set(key, record->ToJson());
  Preferences::Set(kHeldRecordsKey, held.Write());
  Preferences::Set(PURCHASE_PREF_KEY, unresolved_ ? unresolved_->ToJson().WritePretty() : "");
  Preferences::Save();
}

bool InAppPurchasesManager::IsCashedIn(const std::string& token) const {
  return std::ranges::find(cashedIn, token) != cashedIn.end();
}

bool InAppPurchasesManager::IsTracked(const std::string& token) const {
  return std::ranges::find(tracked, token) != tracked.end();
}

// Adds a token once, then writes both lists, since they share one preference key. Only the newest
// MAX_SAVED_TOKENS of each are written: with 32 tokens and a limit of 30, the first two are left
// out and are unknown after a restart, though this run still knows them.
void InAppPurchasesManager::AddToken(std::vector<std::string>& tokens, const std::string& token) {
  if (std::ranges::find(tokens, token) == tokens.end()) tokens.push_back(token);
  auto latest = [](const std::vector<std::string>& all) {
    return Json::List(all.end() - std::min<int>(all.size(), MAX_SAVED_TOKENS), all.end());
  };
  Preferences::Set(
      ANDROID_PROCESSED_TOKENS,
      Json::MakeMap({{"cashedIn", latest(cashedIn)}, {"tracked", latest(tracked)}}).Write());
  Preferences::Save();
}
