#include "game/purchases/SubscriptionHandler.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "core/Url.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/logs/TMRLogger.h"
#include "game/app/time/GameClock.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/purchases/PurchasesHandler.h"
#include "game/purchases/TrackingHandler.h"
#include "game/storage/DaysAndMoments.h"
#include "game/sync/ServerHandler.h"
#include "game/tracking/TrackingComponent.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

namespace {

bool HasServerId() { return !Trim(Player::Instance().id).empty(); }

void RegisterSubscription(const PurchaseModel& purchase) {
  Player& player = Player::Instance();
  PurchasesHandler::CountInHistory(purchase, ServerHandler::serverTime());
  ++player.properties.numSubscriptionsPurchased;
  if (Trim(player.max_item_purchased).empty()) player.samePurchases = true;
}

}  // namespace

REGISTER_CLASS(SubscriptionModel)
void SubscriptionModel::Describe(ClassTable<SubscriptionModel>& t) {
  using C = SubscriptionModel;
  t.Field("InternalId", &C::InternalId).Field("packageName", &C::packageName);
  t.Field("token", &C::token).Field("purchaseId", &C::purchaseId);
  t.Field("collected_at", &C::collected_at).Field("expire_at", &C::expire_at);
  t.Field("start_at", &C::start_at).Field("trial", &C::trial);
}

void SubscriptionModel::ParseJsonDic(const JsonDictionary& fromServer) {
  start_at = fromServer.getDecimal("start_at");
  expire_at = fromServer.getDecimal("expire_at");
  collected_at = fromServer.getDecimal("collected_at");
  purchaseId = fromServer.getString("product_id");
  packageName = fromServer.getString("package_name");
  if (fromServer.Contains("trial")) trial = fromServer.getBool("trial");
}

bool SubscriptionModel::IsActive() const { return ServerHandler::serverTime() < expireTime(); }

bool SubscriptionModel::CanCollect() const {
  return IsActive() && ServerHandler::serverTime().Date() > collectedTime().Date();
}

REGISTER_COMPONENT(SubscriptionHandler, Component)
void SubscriptionHandler::Describe(ClassTable<SubscriptionHandler>& t) {
  t.Call(kServerResponded, &SubscriptionHandler::OnServerResponded);
}

void SubscriptionHandler::AwakeLogic() {
  Owner()->KeepAcrossLoads();
  InAppPurchasesManager::Instance()->addSubscriptionListener(
      this, [this](const NativePurchase& purchase) { ProcessPurchase(purchase); },
      [this](const NativePurchase&) {
        onSubscriptionPurchaseComplete.Emit(InAppPurchasesManager::Instance()->CurrentPurchase(),
                                            false);
      });
  LoadCurrentSubscription();
  NotificationCenter::AddObserver(this, kServerResponded);
}

bool SubscriptionHandler::IsSubscriptionPurchase(std::string_view id) {
  return Contains(id, PackageKinds::SUBSCRIPTION);
}

const SubscriptionModel* SubscriptionHandler::GetSubscriptionModel(
    std::string_view packageName) const {
  auto known =
      std::ranges::find(currentSubscriptions, packageName, &SubscriptionModel::packageName);
  return known == currentSubscriptions.end() ? nullptr : &*known;
}

// --- a purchase

void SubscriptionHandler::ProcessPurchase(const NativePurchase& nativePurchase) {
  // Another that is reported meanwhile stays owned, and comes again.
  if (!IsSubscriptionPurchase(nativePurchase.InternalId()) || isValidating_) return;
  for (const SubscriptionModel& known : currentSubscriptions) {
    if (known.token == nativePurchase.token && known.IsActive()) return;
  }
  currentNativePurchase = nativePurchase;
  // The record is kept until the server has answered, so that the purchase is counted just once.
  currentPurchase = InAppPurchasesManager::Instance()->ClaimRecord(nativePurchase);
  if (currentPurchase) {
    currentPurchase->PrePurchaseUserInfo.total_purchase = Player::Instance().total_purchased;
  }
  ValidatePurchasedSubscription();
}

void SubscriptionHandler::ValidatePurchasedSubscription() {
  const bool isReachable = JsonApiRequester::Instance().Reachable();
  pendingSubscription = !isReachable || !HasServerId();
  if (!pendingSubscription) return PostValidation(kFirstRetry);
  TMRLogger::LogError(isReachable ? "On purchase failed but no player ID"
                                  : "On purchase failed but no api reachable");
  onSubscriptionPurchaseComplete.Emit(currentPurchase, false);
}

void SubscriptionHandler::PostValidation(float retryAfter) {
  isValidating_ = true;
  Json body =
      Json::MakeMap({{"user_id", Player::Instance().id}, {"package", currentNativePurchase.sku}});
  currentNativePurchase.AddStoreSpecificDataForValidation(body);
  auto onAnswer = [this, retryAfter](const std::string&, const JsonDictionary& response) {
    if (!response.Contains("validated")) {
      Start(RetryValidation(retryAfter));
      if (retryAfter > kFirstRetry) return;  // the buyer has been told
      Log::Error("On purchase failed but not validated");
      return onSubscriptionPurchaseComplete.Emit(currentPurchase, false);
    }
    isValidating_ = false;
    const bool validated = response.getBool("validated");
    if (validated)
      OnPurchaseValidated(response.getJsonDictionary("subscription"));
    else
      TrackingHandler::ValidationFailed();
    onSubscriptionPurchaseComplete.Emit(std::exchange(currentPurchase, nullptr), validated);
  };
  JsonApiRequester::Instance().DoPost("/api/subscriptions", body, onAnswer, {.owner = this});
}

Routine SubscriptionHandler::RetryValidation(float after) {
  co_await Seconds(after);
  PostValidation(std::min(after * 2, kLongestRetry));
}

void SubscriptionHandler::OnPurchaseValidated(const JsonDictionary& subscription) {
  SubscriptionModel& model = UpdateSubscriptionModel(subscription);
  model.token = currentNativePurchase.token;
  model.InternalId = currentNativePurchase.InternalId();
  InAppPurchasesManager::Instance()->ReleaseRecord(model.token);
  SaveSubscription();
  if (!currentPurchase || subscription.getBool("trial")) return;
  RegisterSubscription(*currentPurchase);
  Player::Instance().SaveState(true);
  TrackingHandler::TrackSubscriptionPurchase(*currentPurchase, currentNativePurchase);
}

// --- the server's view

void SubscriptionHandler::OnServerResponded() {
  if (TrackingComponent::CurrentIntent == AppPauseIntent::Transaction) return;
  if (pendingSubscription) ValidatePurchasedSubscription();
  if (subscriptionUpdated) return;
  GetSubscription();
  InAppPurchasesManager::Instance()->QueryHistory();
}

void SubscriptionHandler::UpdateOnSceneChanged() {
  if (Player::Instance().properties.numSubscriptionsPurchased != 0 &&
      !std::ranges::all_of(currentSubscriptions, &SubscriptionModel::IsActive)) {
    GetSubscription();
  }
}

void SubscriptionHandler::GetSubscription() {
  if (!JsonApiRequester::Instance().Reachable() || !HasServerId()) return;
  if (Moment::IsRecent(lastServerCall, TimeSpan::Seconds(secondsUntilNextRequest))) return;
  lastServerCall = GameClock::UtcNow();
  JsonApiRequester::Instance().DoGet(
      "/api/subscriptions/" + Url::Encode(Player::Instance().id),
      [this](const std::string&, const JsonDictionary& response) { OnGetSubscription(response); },
      {.owner = this, .parameters = {{"platform", NativePurchase::Platform}}});
}

void SubscriptionHandler::OnGetSubscription(const JsonDictionary& response) {
  if (!response.getBool("success")) return;
  const Json& trial = response.getData()["leagues_pro"]["trial"][NativePurchase::Platform];
  if (trial.Has("days")) PurchaseSlots::SetLeaguesProTrialDays(trial["days"].AsInt(3));
  const Json& subscription = response.getData()["subscriptions"]["leagues_pro"];
  if (!subscription.IsMap()) return;
  UpdateSubscriptionModel(subscription);
  subscriptionUpdated = true;
  SaveSubscription();
}

SubscriptionModel& SubscriptionHandler::UpdateSubscriptionModel(const JsonDictionary& fromServer) {
  auto known = std::ranges::find(currentSubscriptions, fromServer.getString("package_name"),
                                 &SubscriptionModel::packageName);
  SubscriptionModel& model =
      known != currentSubscriptions.end() ? *known : currentSubscriptions.emplace_back();
  model.ParseJsonDic(fromServer);
  return model;
}

// --- the stored form: a list of texts, each a record

void SubscriptionHandler::SaveSubscription() const {
  Json texts = Json::MakeList();
  for (const SubscriptionModel& model : currentSubscriptions) texts.Add(model.Serialize());
  Preferences::Set(CURRENT_SUBSCRIPTIONS_KEY, texts.Write());
  Preferences::Save();
}

void SubscriptionHandler::LoadCurrentSubscription() {
  const Json texts = Json::Parse(Preferences::GetText(CURRENT_SUBSCRIPTIONS_KEY));
  for (const Json& text : texts.Items()) {
    if (!Json::Parse(text.AsText()).IsMap()) continue;
    currentSubscriptions.push_back(SubscriptionModel::Deserialize(text.AsText()));
  }
}
