// All that the leagues sell: passes, the subscription, and events.
#include "game/leagues/LeaguesProMembership.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/SpecialPurchaseHandler.h"
#include "game/purchases/SubscriptionHandler.h"
#include "game/storage/DaysAndMoments.h"
#include "game/sync/ServerHandler.h"
#include "game/sync/ThisServer.h"
#include "game/tracking/Events.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

namespace {

constexpr const char* kPassPrices[] = {"19.99", "34.99", "49.99"};
constexpr const char* kUnconfirmedKey = "league_unconfirmed_purchases";  // pass levels and events
constexpr const char* kBoughtEvent = "event";
constexpr const char* kProRewardShown = "pro_reward_shown";  // until it is collected
constexpr StoredMoment kTrialShown("trialShowTime");

JsonDictionary LeaguePackage(const std::string& id, const char* price) {
  PackageList packages{
      JsonDictionary(Json::MakeMap({{"id", id}, {PackagesManager::PRICE, price}}))};
  PackagesManager::WriteStorePrices(packages);
  return packages[0];
}

Json::List Unconfirmed() {
  return Json::Parse(Preferences::GetText(kUnconfirmedKey, "[]")).Items();
}

void SetUnconfirmed(const Json::List& purchases) {
  Preferences::Set(kUnconfirmedKey, Json(purchases).Write());
  Preferences::Save();
}

void ConfirmLeaguePurchase(const std::string& what, const Json& receipt) {
  Json::List purchases = Unconfirmed();
  purchases.push_back(Json::MakeMap({{"what", what}, {"receipt", receipt}}));
  SetUnconfirmed(purchases);
  if (LeaguesDataController* data = LeaguesManager::DAO()) data->SendConfirmations();
}

int ServerDaysSince(DateTime then) {
  return (ServerHandler::serverTime().Date() - then.Date()).Days();
}

}  // namespace

class LeaguesPurchaseHandler : public SpecialPurchaseHandler {
 public:
  std::string PackageId() const override { return "slots_leagues_event1"; }
  bool CanHandlePurchase(const std::string& id) const override {
    return Contains(id, "leagues_event") || Contains(id, "leagues_pro");
  }
  void HandlePurchase(PurchaseModel& purchased) override {
    const std::string& id = purchased.id;
    const Json& receipt = SpecialPurchaseManager::Instance()->Receipt();
    Log::Info("Leagues Purchase ID " + id);
    if (Contains(id, "leagues_event")) {
      LeaguesDataController::ConfirmBuyEvent(receipt);
    } else {
      LeaguesDataController::ConfirmBuyProMembership(id.substr(id.size() - 1), receipt);
    }
  }
};
REGISTER_COMPONENT(LeaguesPurchaseHandler, SpecialPurchaseHandler)

// --- packages

JsonDictionary LeaguesDataController::LeaguesProMembershipPackages(int level) {
  level = std::clamp(level, 0, 2);
  return LeaguePackage(Str("id_leagues_pro", level), kPassPrices[level]);
}

JsonDictionary LeaguesDataController::LeaguesProSubscriptionPackage() {
  return LeaguePackage("id_leagues_pro_sub1", "9.99");
}

JsonDictionary LeaguesDataController::LeaguesEventsPackages(int tier) {
  constexpr const char* kPrices[] = {"19.99", "14.99", "9.99", "4.99", "4.99",
                                     "4.99",  "2.99",  "2.99", "2.99", "1.99"};  // and below
  tier = std::clamp(tier, 1, static_cast<int>(GuildTier::Bronze_VI));
  return LeaguePackage(Str("id_leagues_event", tier),
                       kPrices[std::min<int>(tier, std::size(kPrices)) - 1]);
}

std::string LeaguesDataController::PriceOf(const JsonDictionary& package) {
  return package.getSafeString(PackagesManager::LOC_PRICE,
                               "$" + package.getString(PackagesManager::PRICE));
}

// --- passes and events

PurchaseRef LeaguesDataController::GetPurchaseEventForGuildLevel() const {
  const GuildRef club = MyGuild();
  return club ? PurchaseModel::Of(LeaguesEventsPackages(club->tier)) : nullptr;
}

bool LeaguesDataController::BuyProMembership(int level) {
  return PurchaseProxy::Purchase(PurchaseModel::Of(LeaguesProMembershipPackages(level)));
}

bool LeaguesDataController::BuyEvent() {
  return MyGuild() && PurchaseProxy::Purchase(GetPurchaseEventForGuildLevel());
}

void LeaguesDataController::ConfirmBuyProMembership(const std::string& level, const Json& receipt) {
  SetPref_HasSeenProRenewal(false);
  ConfirmLeaguePurchase(level, receipt);
}

void LeaguesDataController::ConfirmBuyEvent(const Json& receipt) {
  ConfirmLeaguePurchase(kBoughtEvent, receipt);
}

// One at a time. One that fails goes to the back, and waits for a later poll: an event needs a
// club. The server counts a receipt once, however often it comes.
void LeaguesDataController::SendConfirmations() {
  if (MyId == -1) return;
  SettlePayments();
  const Json::List purchases = Unconfirmed();
  if (isConfirming_ || purchases.empty()) return;
  isConfirming_ = true;
  auto ended = [this, sent = purchases[0]](bool confirmed) {
    isConfirming_ = false;
    Json::List left = Unconfirmed();
    if (!left.empty()) left.erase(left.begin());
    if (!confirmed) left.push_back(sent);
    SetUnconfirmed(left);
    if (confirmed) SendConfirmations();
  };
  const LeagueReply reply{[ended](const Json&) { ended(true); }, [ended] { ended(false); }};
  const std::string what = purchases[0]["what"].AsText();
  const Json& receipt = purchases[0]["receipt"];
  if (what == kBoughtEvent) {
    LeaguesManager::EVENTS_API()->BuyEvent(*MyProfile(), receipt, reply);
  } else {
    LeaguesManager::API()->PurchaseProMembership(*MyProfile(), what, receipt, reply);
  }
}

Decimal LeaguesDataController::DailyProReward() {
  const Decimal reward = LeaguesEconomy::GetCurrentDailyCoinRewardForMembership();
  const Decimal total = reward + VipHandler::GetAdditionalAmountByAmount(reward, false);
  const GuildMember& me = *LeaguesManager::DAO()->MyProfile();
  if (me.hasCollectedProRewardToday) return total;
  const std::string key = ThisServer::Key(kProRewardShown),
                    pass = me.proMembershipExpireTimestamp.ToText();  // the next may pay less
  const Json shown = Json::Parse(Preferences::GetText(key));
  const Decimal due = shown["pass"] == pass ? std::max(total, shown["coins"].AsDecimal()) : total;
  Preferences::Set(key, Json::MakeMap({{"pass", pass}, {"coins", due.ToText()}}).Write());
  return due;
}

// As it was shown, though a boost of the VIP level has begun since.
void LeaguesDataController::CollectProMembership(Done done) {
  const std::string key = ThisServer::Key(kProRewardShown);
  const Json shown = Json::Parse(Preferences::GetText(key));
  const Decimal coins = shown.Has("coins") ? shown["coins"].AsDecimal() : DailyProReward();
  auto paid = [key](const Json&) { Preferences::Remove(key); };
  LeaguesManager::API()->CollectProMembershipBonus(
      *MyProfile(), PaidReply(coins, Events::LEAGUES_PRO_BONUS, done, paid));
}

void LeaguesDataController::SettleProReward() {
  const std::string key = ThisServer::Key(kProRewardShown);
  if (!Preferences::Has(key)) return;
  if (MyProfile()->hasCollectedProRewardToday) {
    Preferences::Remove(key);  // its answer came too late
  } else if (!MyProfile()->isProMembershipActive) {
    CollectProMembership();  // no window will offer it again
  }
}

TimeSpan LeaguesDataController::GetProTimeUntilCollect() const {
  const DateTime now = ServerHandler::serverTime();
  return now.Date() + TimeSpan::Days(MyProfile()->hasCollectedProRewardToday ? 1 : 0) - now;
}

// --- the subscription

void LeaguesProSubscription::Init() {
  if (kTrialShown.Exists()) trialShowTime = kTrialShown.Get();
}

bool LeaguesProSubscription::hasEverSubscribed() {
  return LeaguesManager::DAO()->MyProfile()->proSubscriptionCount >= 0;
}

int LeaguesProSubscription::DaysAfterJoin() {
  return ServerDaysSince(LeaguesManager::DAO()->MyProfile()->GetFirstClubJoinedAt());
}

bool LeaguesProSubscription::isAvailableTrial() const {
  if (hasEverSubscribed()) return false;
  return trialShowTime ? ServerDaysSince(*trialShowTime) >= TRIAL_DAYS_INTERVAL
                       : DaysAfterJoin() >= DAYS_AFTER_JOIN_SHOW_TRIAL;
}

void LeaguesProSubscription::SaveAutoShowTrialTime() {
  trialShowTime = ServerHandler::serverTime();
  kTrialShown.Set(*trialShowTime);
}

void LeaguesProSubscription::ShowTrial() { LeaguesScreenSlots::ShowSubscription(true); }
void LeaguesProSubscription::ShowBuyPro() { LeaguesScreenSlots::ShowSubscription(false); }

bool LeaguesProSubscription::Subscribe(bool isTrial) {
  // The listener stays: the store's receipt may be validated long after a first failure.
  auto& completed = SubscriptionHandler::Instance()->onSubscriptionPurchaseComplete;
  completed.Remove(LeaguesManager::Instance());
  completed.Add(LeaguesManager::Instance(), OnLeaguesProSubscriptionPurchaseComplete);
  const PurchaseRef purchase =
      PurchaseModel::Of(LeaguesDataController::LeaguesProSubscriptionPackage());
  purchase->trackerPurchasePoint =
      isTrial ? TrackerPurchasePoints::League_Pro_Membership_From_Free_Trial
              : TrackerPurchasePoints::League_Pro_Membership_Main_League_Page;
  return PurchaseProxy::Purchase(purchase);
}

// The server knows of it already; any answer brings the membership.
void LeaguesProSubscription::OnLeaguesProSubscriptionPurchaseComplete(const PurchaseRef& purchase,
                                                                      bool success) {
  const std::string id = LeaguesDataController::LeaguesProSubscriptionPackage().getString("id");
  if (success && purchase && purchase->id == id) LeaguesManager::DAO()->UpdateMyProfileInfo();
}

void LeaguesProSubscription::OpenManageLink() {
  const std::string link = AppConfigs::Get().appConfig.GetManageSubscriptionLink();
  if (!link.empty()) Device::OpenUrl(link);
}
