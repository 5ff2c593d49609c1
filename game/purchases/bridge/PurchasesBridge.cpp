/*
 * Takes purchases reported by the store through granting and consumption, one at a time. Reports
 * queue up in pendingPurchases; consumePendings hands each to Process, and Consume then holds it
 * in cachedPurchase until an answer or a timeout lets TakeNext go on. While TrustUser holds, a
 * consumable is granted before it is consumed. Otherwise it is first noted on disk and granted by
 * GrantNoted once settled, or by GrantAllNoted after billing comes up again.
 */
#include "game/purchases/bridge/PurchasesBridge.h"

#include "core/Log.h"
#include "game/app/config/CompanyDevices.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PurchaseSlots.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

namespace {

// Receipts by their tokens: handed to the store to be consumed, and not granted yet.
constexpr const char* kConsumingKey = "iap_consuming";
Json ConsumingNotes() { return Json::Parse(Preferences::GetText(kConsumingKey)); }

}  // namespace

REGISTER_COMPONENT(PurchasesBridge, Component)
REGISTER_COMPONENT(GooglePurchasesBridge, PurchasesBridge)

void GooglePurchasesBridge::OnCreated() {
  using Billing = GoogleIAPManager;
  using Text = const std::string&;
  Billing::billingSupportedEvent.Add(this, [this] { OnBillingSupported(); });
  Billing::queryInventoryFailedEvent.Add(this, [this](Text error) {
    Trace("GooglePurchasesBridge.queryInventoryFailedEvent(). Error: " + error);
  });
  // Only queued here, since another purchase may still be with the store or the moment may not
  // suit a grant.
  Billing::purchaseSucceededEvent.Add(this, [this](const GooglePurchase& purchase) {
    pendingPurchases.push_back(purchase);
    consumePendings();
  });
  Billing::purchaseFailedEvent.Add(this, [this](Text error) { OnPurchaseFailed(error); });
  Billing::consumePurchaseSucceededEvent.Add(this, [this](Text, Text token) { OnSettled(token); });
  Billing::acknowledgePurchaseSucceededEvent.Add(this,
                                                 [this](Text, Text token) { OnSettled(token); });
  // Moves on without granting. If the purchase was noted, the note stays on disk for
  // GrantAllNoted.
  Billing::consumePurchaseFailedEvent.Add(this, [this](Text) { TakeNext(); });
  Billing::AcknowledgePurchaseFailedEvent.Add(this, [this](Text) { TakeNext(); });
  Billing::logEnabled = CompanyDevices::CompanyDevice();
  TrustUser = true;
}

InAppPurchasesManager& GooglePurchasesBridge::Manager() const {
  return *Get<InAppPurchasesManager>();
}

void GooglePurchasesBridge::init(const std::string& key) {
  // Later calls do nothing once one has succeeded; after an exception the flag is still false, so
  // init can be tried again.
  if (initialized || key.empty()) return;
  try {
    GoogleIAP::init(key);
    initialized = true;
  } catch (const std::exception&) {
    Log::Error("2jhtw34m GooglePurchasesBridge.Init(). Wasn't able to initialize purchases.");
  }
}

void GooglePurchasesBridge::queryInventory(const std::vector<std::string>& productSkus,
                                           const std::vector<std::string>& subSkus) {
  if (initialized) GoogleIAP::queryInventory(productSkus, subSkus);
}

void GooglePurchasesBridge::OnBillingSupported() {
  Trace("GooglePurchasesBridge BillingSupported ");
  queryHistory();
  Manager().SetInitialized();
  Start(GrantAllNoted());
}

Routine GooglePurchasesBridge::GrantAllNoted() {
  // Notes left from an earlier run are granted only when the game is ready to show it.
  co_await Until([] { return PurchaseSlots::IsQuietMoment(); });
  // A copy to loop over, as GrantNoted rewrites the stored notes on each turn.
  const Json notes = ConsumingNotes();
  for (const auto& note : notes.Entries()) GrantNoted(note.first);
}

void GooglePurchasesBridge::OnPurchaseFailed(const std::string& error) {
  const NativePurchase failure(NativePurchase::setNavitePurchaseErrorCode(error), error);
  Manager().NotifyFailure(failure);
  // Any failure ends the trust, a cancelled purchase included, so later consumables are settled
  // before they are granted.
  TrustUser = false;
  // An earlier one was never consumed, and would bar its product until the next start.
  if (failure.errorCode == NativePurchaseErrorCode::Item_already_owned) queryHistory();
}

NativePurchase GooglePurchasesBridge::BuildPurchase(const GooglePurchase& purchase) {
  NativePurchase native(purchase.sku);
  native.packageName = purchase.packageName;
  native.token = purchase.purchaseToken;
  native.signature = purchase.signature;
  native.originalJson = purchase.originalJson;
  native.isPending = purchase.purchaseState == GooglePurchase::GooglePurchaseState::Pending;
  return native;
}

void GooglePurchasesBridge::consumePendings() {
  // Consume fills cachedPurchase and so ends the loop; a purchase that Process turns down is
  // dropped, and the next one follows at once.
  while (!cachedPurchase && !pendingPurchases.empty()) {
    // Outside a purchase the player is making, a grant waits for a quiet moment. The queue is left
    // whole for a later call.
    if (!InAppPurchasesManager::inPurchaseIntent() && !PurchaseSlots::IsQuietMoment()) return;
    const GooglePurchase next = std::move(pendingPurchases.front());
    pendingPurchases.pop_front();
    if (Process(next)) Consume(BuildPurchase(next));
  }
}

// Tells whether the purchase should now be consumed or acknowledged. It says no to one unpaid,
// already acknowledged, not taken by the manager, or not safely written to disk.
bool GooglePurchasesBridge::Process(const GooglePurchase& reported) {
  const NativePurchase purchase = BuildPurchase(reported);
  if (purchase.isPending) {
    Manager().NotifyPending(purchase);
    return false;
  }
  if (reported.purchaseState != GooglePurchase::GooglePurchaseState::Purchased) return false;
  // Subscriptions are passed on whatever TrustUser says and are never noted, as their validation
  // is separate.
  if (purchase.isSubscription) {
    Manager().notifySubscription(true, purchase);
    return !reported.isAcknowledged;
  }
  if (TrustUser || Manager().IsCashedIn(purchase.token)) {
    Manager().notify(true, purchase);
    // Not granted, so it must not be consumed: the store still holds it and can report it again.
    if (!Manager().IsCashedIn(purchase.token)) return false;
  } else {
    // The grant is put off: GrantNoted makes it from this note once the store has settled the
    // purchase.
    Manager().ClaimRecord(purchase);
    Json notes = ConsumingNotes();
    notes.Set(purchase.token, purchase.ValidationData());
    Preferences::Set(kConsumingKey, notes.Write());
  }
  // Once consumed it is never reported again, so the disk must know of it first.
  return Preferences::Flush() && !reported.isAcknowledged;
}

void GooglePurchasesBridge::Consume(const NativePurchase& purchase) {
  // Purchase and timer are set before the call, so that even an immediate answer finds both.
  cachedPurchase = purchase;
  patience_ = Start(AwaitSettlement());
  if (purchase.isConsumable)
    GoogleIAP::consumeProduct(purchase.token);
  else
    GoogleIAP::AcknowledgeProduct(purchase.token);
}

// Without an answer it may be consumed or not; the player has paid in either case.
Routine GooglePurchasesBridge::AwaitSettlement() {
  co_await Seconds(kSecondsToConsume);
  // Cleared first, or TakeNext would stop the very routine that is running here.
  patience_ = {};
  // The token is copied because TakeNext resets cachedPurchase, which owns the original.
  OnSettled(std::string(cachedPurchase->token));
}

void GooglePurchasesBridge::OnSettled(const std::string& token) {
  GrantNoted(token);
  // A late answer, for a purchase already timed out, may still grant its note but must not cut
  // short the one now in progress.
  if (cachedPurchase && cachedPurchase->token == token) TakeNext();
}

void GooglePurchasesBridge::TakeNext() {
  Stop(patience_);
  // Has to be empty before consumePendings, whose loop won't start otherwise.
  cachedPurchase.reset();
  consumePendings();
}

void GooglePurchasesBridge::GrantNoted(const std::string& token) {
  Json notes = ConsumingNotes();
  // A token without a note was granted earlier or never put off, so a second answer does nothing.
  if (!notes.Has(token)) return;
  const NativePurchase purchase = NativePurchase::FromValidationData(notes[token]);
  // A note whose token doesn't match its key, or whose product the game doesn't know, is removed
  // without a grant.
  const bool isSound = purchase.token == token && !purchase.InternalId().empty();
  if (isSound) Manager().notify(true, purchase);
  // The manager hasn't taken it yet, so the note stays for another attempt.
  if (isSound && !Manager().IsCashedIn(token)) return;
  notes.Remove(token);
  Preferences::Set(kConsumingKey, notes.Write());
  Preferences::Save();
}

void GooglePurchasesBridge::Trace(const std::string& message) const {
  if (isLogging) Log::Info(message);
}

// --- for the staff

PluginObserverManager::ObserverType GooglePurchasesBridge::getType() const {
  return PluginObserverManager::ObserverType::PurchaseBridge;
}

bool GooglePurchasesBridge::isWorking() const { return Manager().Initialized(); }

std::string GooglePurchasesBridge::errorMessage() const {
  if (!initialized) return "Not initialized!";
  return isWorking() ? "Bridge working correctly."
                     : "Failed to query the inventory, service not working.";
}
