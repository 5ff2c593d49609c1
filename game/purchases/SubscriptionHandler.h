#pragma once
// The one subscription, the leagues' pro membership. It doesn't go through the chain: the game
// server validates the store's receipt and says how long it runs. What it unlocks is the leagues'.
//
//   SubscriptionHandler::Instance()->onSubscriptionPurchaseComplete.Add(this, ...);
//   PurchaseProxy::Purchase(PurchaseModel::Of(entry));
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/data/JsonRecord.h"
#include "game/app/singletons/DefaultHandler.h"
#include "game/purchases/PurchaseModel.h"
#include "game/purchases/bridge/NativePurchase.h"
#include "runtime/scene/Signal.h"

struct SubscriptionModel : JsonSerializable<SubscriptionModel> {
  static void Describe(ClassTable<SubscriptionModel>& t);
  void ParseJsonDic(const JsonDictionary& fromServer);

  DateTime startTime() const { return JsonDictionary::ConvertToUTC(start_at); }
  DateTime expireTime() const { return JsonDictionary::ConvertToUTC(expire_at); }
  DateTime collectedTime() const { return JsonDictionary::ConvertToUTC(collected_at); }
  bool IsActive() const;    // by the server's clock
  bool CanCollect() const;  // once a day

  std::string InternalId;
  std::string packageName;  // tells subscriptions apart
  std::string token, purchaseId;
  Decimal collected_at, expire_at, start_at;  // Unix seconds
  bool trial = false;
};

class SubscriptionHandler : public DefaultHandler<SubscriptionHandler> {
 public:
  static void Describe(ClassTable<SubscriptionHandler>& t);
  static constexpr const char* CURRENT_SUBSCRIPTIONS_KEY = "current_subscriptions";
  static constexpr int secondsUntilNextRequest = 30;  // between two refreshes
  static constexpr float kFirstRetry = 3, kLongestRetry = 300;

  void AwakeLogic() override;
  static bool IsSubscriptionPurchase(std::string_view id);
  const std::vector<SubscriptionModel>& CurrentSubscriptions() const {
    return currentSubscriptions;
  }
  const SubscriptionModel* GetSubscriptionModel(std::string_view packageName) const;  // or none
  void UpdateOnSceneChanged();  // asks the server about one that has lapsed
  void GetSubscription();

  // The record is none for one that the player didn't just buy. A true may follow a false, when
  // the server answers at last.
  Signal<const PurchaseRef&, bool> onSubscriptionPurchaseComplete;

 private:
  void ProcessPurchase(const NativePurchase& nativePurchase);
  void ValidatePurchasedSubscription();
  void PostValidation(float retryAfter);
  Routine RetryValidation(float after);
  void OnPurchaseValidated(const JsonDictionary& subscription);
  void OnGetSubscription(const JsonDictionary& response);
  void OnServerResponded();
  SubscriptionModel& UpdateSubscriptionModel(const JsonDictionary& fromServer);
  void SaveSubscription() const;
  void LoadCurrentSubscription();

  std::vector<SubscriptionModel> currentSubscriptions;
  PurchaseRef currentPurchase;
  NativePurchase currentNativePurchase;
  bool pendingSubscription = false;  // its validation waits for the server or the player's id
  bool isValidating_ = false;
  bool subscriptionUpdated = false;
  DateTime lastServerCall;
};
