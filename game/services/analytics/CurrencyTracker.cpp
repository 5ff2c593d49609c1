/*
 * Sums up what the player gains and spends, and posts the sums to the game's server from time to
 * time. Each event adds to gathered_, may yield weighted figures in FollowPlay, and is stored
 * before a send is considered. Sending moves the whole batch to sent_, where it stays until the
 * answer: success drops it, failure adds it back. Only the plain sums are kept on disk; the
 * weighted ones live in memory.
 */
#include "game/services/analytics/CurrencyTracker.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/storage/DataStoring.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tracking/Events.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char* kSumsFile = "CurrencyTracker";
constexpr StoredMoment kLastUpdate("CurrencyTrackerLastUpdate");
constexpr const char* kEconomyKey = "CurrencyTrackerLastEconomyVersion";
// Stands for "no economy known": with this value the post leaves the economy out.
constexpr const char* kNoEconomy = "0.0";
constexpr int minutesToUpdate = 3;

// Number by number, through maps of any depth.
void AddSums(Json& sums, const Json& more) {
  // Equal keys add up and new ones are taken over: {a: 5} with {a: 3, b: 2} gives {a: 8, b: 2}.
  for (const auto& [key, value] : more.Entries()) {
    Json sum = sums[key];
    if (value.IsMap())
      AddSums(sum, value);
    else
      sum = sum.AsDecimal() + value.AsDecimal();
    sums.Set(key, std::move(sum));
  }
}

}  // namespace

void CurrencyTracker::Batch::Add(const Batch& other) {
  AddSums(tracking, other.tracking);
  AddSums(weightedEvents, other.weightedEvents);
}

// Takes up the sums that the last run could not deliver. Where no time of sending is stored yet,
// the clock starts now, so the first post waits its full interval.
CurrencyTracker::CurrencyTracker() : economyVersion_(kNoEconomy) {
  AddSums(gathered_.tracking, DataStoring::LoadData(kSumsFile));
  if (kLastUpdate.Get() == DateTime()) kLastUpdate.SetNow();
}

// Plain sums from another economy are dropped here, as they would otherwise be counted under the
// new version. The same version as last time keeps them.
void CurrencyTracker::initEconomyVersion(const std::string& economyVersion) {
  economyVersion_ = economyVersion;
  if (economyVersion == Preferences::GetText(kEconomyKey)) return;
  gathered_.tracking = Json::MakeMap();
  Preferences::Set(kEconomyKey, economyVersion);
}

void CurrencyTracker::trackEvent(std::string_view eventName, std::string_view,
                                 std::string_view propertyValue) {
  Log::Info(Str("CurrencyTracker: Tracking ", eventName, " : ", propertyValue));
  Decimal value = Decimal::ParseOr(propertyValue, 0);
  FollowPlay(eventName, value);
  AddSums(gathered_.tracking, Json::MakeMap({{std::string(eventName), value}}));
  Store();
  SendIfDue();
}

// Derives figures that need more than one event. Free and bonus spins cost nothing, so they count
// neither as plays nor towards the return.
void CurrencyTracker::FollowPlay(std::string_view eventName, const Decimal& value) {
  auto has = [&](const char* words) { return Contains(eventName, words); };
  bool isPaid = !has("Free Spin") && !has("Bonus Spin");
  if (isPaid && (has(Events::SPIN_SPEND) || has("Hand Spend"))) {
    lastSpend_ = value;
    // The counters are empty until a bonus collect or a purchase has been seen, and plays before
    // that are not counted.
    if (playsSinceBonusCollect_) ++*playsSinceBonusCollect_;
    if (playsSincePurchase_) ++*playsSincePurchase_;
  } else if (isPaid && (has(Events::SPIN_WIN) || has("Hand Win"))) {
    std::string metric = Replace(Replace(eventName, Events::SPIN_WIN, "Weighted Spin RTP"),
                                 "Hand Win", "Weighted Hand RTP");
    // A win of 250 after a spend of 100 adds 2.5. Without a spend, or after one of 0, there is
    // nothing to divide by and the win is skipped.
    if (lastSpend_.value_or(0) != 0) AddWeighted(metric, "f_amount", value / *lastSpend_);
  } else if (eventName == Events::PERIODIC_CREDITS) {
    playsSinceBonusCollect_ = 0;
    AddWeighted("Average Bonus Collect", "amount", value.Truncate());
  } else if (eventName == Events::PURCHASE_CREDITS) {
    lastPurchaseQuantity_ = value;
    playsSincePurchase_ = 0;
  } else if (eventName == Events::OUT_OF_CREDITS) {
    // Taking the counter away makes each stretch count once: running out again without a new
    // collect or purchase adds nothing.
    if (auto plays = std::exchange(playsSinceBonusCollect_, std::nullopt))
      AddWeighted("Plays From Bonus to OOC", "amount", *plays);
    if (auto plays = std::exchange(playsSincePurchase_, std::nullopt))
      AddWeighted(Str("Plays From Purchase ", lastPurchaseQuantity_, " to OOC"), "amount", *plays);
  }
}

// Each call adds a weight of 1, so the mean can be had from the sums: 2.5 and then 0.5 give weight
// 2 and amount 3, a mean of 1.5.
void CurrencyTracker::AddWeighted(const std::string& name, const char* kind,
                                  const Decimal& amount) {
  Log::Info(
      Str("CurrencyTracker: Tracking Weighted ", name, " : ", amount, " ", kind, ", 1 weight"));
  AddSums(gathered_.weightedEvents,
          Json::MakeMap({{name, Json::MakeMap({{"weight", 1}, {kind, amount}})}}));
}

// With what is on its way, which may never arrive.
void CurrencyTracker::Store() const {
  // With 30 gathered and 70 on its way, the file says 100. If the game ends before the answer, the
  // next run still has them all.
  Json sums = gathered_.tracking;
  if (sent_) AddSums(sums, sent_->tracking);
  DataStoring::SaveData(sums, kSumsFile);
}

// One post at a time: while sent_ is filled, new events only gather. More than three minutes must
// have passed and the server must be reachable.
void CurrencyTracker::SendIfDue() {
  bool isDue = kLastUpdate.Since() > TimeSpan::Minutes(minutesToUpdate);
  if (sent_ || !isDue || !JsonApiRequester::Instance().Reachable()) return;
  sent_ = std::exchange(gathered_, {});

  const Player& player = Player::Instance();
  Json body = Json::MakeMap(
      {{"user_public_id", player.id}, {"data", sent_->tracking}, {"bucket", player.playerBucket}});
  if (economyVersion_ != kNoEconomy) body.Set("economy", economyVersion_);
  body.Set("purchaser", FeatureLocker::PlayerIsPurchaser());
  if (sent_->weightedEvents.Size() > 0) body.Set("weighted_data", sent_->weightedEvents);
  JsonApiRequester::Instance().DoPost(
      "/api/events", body,
      [this](const std::string&, const JsonDictionary& answer) { OnAnswer(!answer.IsNone()); },
      {.owner = this});
}

// The clock restarts after a failure too, so the next try waits as long as after a success. sent_
// is emptied before Store, or the file would count a returned batch twice and keep a delivered
// one.
void CurrencyTracker::OnAnswer(bool arrived) {
  if (!arrived) gathered_.Add(*sent_);
  sent_.reset();
  kLastUpdate.SetNow();
  Store();
}
