#include "game/vip/VipGifts.h"

#include <algorithm>

#include "game/app/bus/FD.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SocialNotices.h"
#include "game/app/time/GameClock.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PurchaseModel.h"
#include "game/tracking/EventCalculators.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

namespace {
constexpr const char* VipGiftsHistoryKey = "vip_gifts_queue";
constexpr const char* VipPointsRewardedKey = "vip_gifts_rewarded";
constexpr const char* kSocial = "SocialManager";

void StoreGiftRecord(const char* key, const Json& record) {
  Preferences::Set(key, record.Write());
  Preferences::Save();
}

// One that is missing or damaged begins anew.
Json LoadGiftRecord(const char* key, const Json& empty) {
  Json record = Json::Parse(Preferences::GetText(key));
  if (record.GetKind() == empty.GetKind()) return record;
  StoreGiftRecord(key, empty);
  return empty;
}

Json VipPointsRewarded() { return LoadGiftRecord(VipPointsRewardedKey, Json::MakeMap()); }

const VipFriendGift* GiftOf(const Notification& notice) {
  return std::any_cast<VipFriendGift>(notice.data.Find("gift"));
}
}  // namespace

// --- VipFriendGift

std::optional<VipFriendGift> VipFriendGift::Decode(const std::string& text) {
  Json record = Json::Parse(text);
  if (!record.IsMap()) return std::nullopt;
  VipFriendGift gift;
  gift.LoadData(record);
  return gift;
}

void VipFriendGift::LoadData(const JsonDictionary& data) {
  const Json& record = data.getData();
  amount = record["amount"].AsInt();
  createdAt = DateTime::Parse(record["createdAt"].AsText()).value_or(DateTime());
  read = record["read"].AsBool();
}

std::string VipFriendGift::ToString() const {
  return Json::MakeMap({{"amount", amount}, {"createdAt", createdAt.ToText()}, {"read", read}})
      .Write();
}

void VipFriendGift::MarkRead() {
  read = true;
  NotificationCenter::PostNotification(nullptr, VipGifts::OnReadVipGiftNotification, *this);
}

// --- VipGifts

REGISTER_COMPONENT(VipGifts, Component)
void VipGifts::Describe(ClassTable<VipGifts>& t) {
  t.Call(OnDeleteVipGiftNotification, &VipGifts::OnDeleteVipGift);
  t.Call(OnReadVipGiftNotification, &VipGifts::OnReadVipGift);
  t.Call(OnClaimVipPointsNotification, &VipGifts::OnClaimVipPoints);
}

void VipGifts::OnCreated() {
  NotificationCenter::AddObserver(
      this, {OnDeleteVipGiftNotification, OnReadVipGiftNotification, OnClaimVipPointsNotification});
}

// --- sent

std::vector<VipFriendGift> VipGifts::VipGiftsHistory() {
  std::vector<VipFriendGift> gifts;
  Json stored = LoadGiftRecord(VipGiftsHistoryKey, Json::MakeList());
  for (const Json& text : stored.Items()) {
    if (auto gift = VipFriendGift::Decode(text.AsText())) gifts.push_back(*gift);
  }
  return gifts;
}

void VipGifts::SetVipGiftsHistory(const std::vector<VipFriendGift>& gifts) {
  Json texts = Json::MakeList();
  for (const VipFriendGift& gift : gifts) texts.Add(gift.ToString());
  StoreGiftRecord(VipGiftsHistoryKey, texts);
}

int VipGifts::UnreadVipGiftHistoryCount() {
  return static_cast<int>(std::ranges::count(VipGiftsHistory(), false, &VipFriendGift::read));
}

void VipGifts::AddVipGift(int amount, PurchaseModel& purchase) {
  if (!FD::IsAvailable(kSocial) || FD::Execute<int>(kSocial, "FriendsCount", 0) == 0) return;
  auto gifts = VipGiftsHistory();
  VipFriendGift& gift = gifts.emplace_back();
  gift.amount = amount;
  gift.createdAt = *DateTime::Parse(GameClock::UtcNow().ToText("yyyy-MM-dd HH:mm:ss"));
  SetVipGiftsHistory(gifts);
  purchase.vipFriendsGiftAmount = amount;
}

void VipGifts::ClearReadVipGifts() {
  auto gifts = VipGiftsHistory();
  std::erase_if(gifts, [](const VipFriendGift& gift) { return gift.read; });
  SetVipGiftsHistory(gifts);
}

void VipGifts::OnDeleteVipGift(const Notification& notice) {
  auto gifts = VipGiftsHistory();
  const VipFriendGift* gift = GiftOf(notice);
  auto found = gift ? std::ranges::find(gifts, *gift) : gifts.end();
  if (found != gifts.end()) gifts.erase(found);
  SetVipGiftsHistory(gifts);
  NotificationCenter::PostNotification(this, kPlayerProfileUpdate);
}

void VipGifts::OnReadVipGift(const Notification& notice) {
  auto gifts = VipGiftsHistory();
  const VipFriendGift* gift = GiftOf(notice);
  auto found = gift ? std::ranges::find(gifts, *gift) : gifts.end();
  if (found == gifts.end()) return;
  found->read = true;
  SetVipGiftsHistory(gifts);
}

// --- received

void VipGifts::SetVipPointsRewarded(const std::string& memberId, int points) {
  if (!FD::IsAvailable(kSocial) || memberId.empty() || points <= 0) return;
  Json waiting = VipPointsRewarded();
  waiting.Set(memberId, std::int64_t{waiting[memberId].AsInt()} + points);
  StoreGiftRecord(VipPointsRewardedKey, waiting);
}

int VipGifts::GetVipPointsRewarded(const std::string& memberId) {
  return FD::IsAvailable(kSocial) ? VipPointsRewarded()[memberId].AsInt() : 0;
}

// What is stored is paid, so that a second tap finds nothing.
void VipGifts::OnClaimVipPoints(const Notification& notice) {
  const auto memberId = notice.Get(OnClaimVipPointsNotification);
  int points = GetVipPointsRewarded(memberId);
  if (points <= 0) return;
  VipHandler::AddVipPoints(points);
  Player::Instance().Save();
  ClaimVipPointGift(memberId);
}

void VipGifts::ClaimVipPointGift(const std::string& memberId) {
  Json waiting = VipPointsRewarded();
  int points = waiting[memberId].AsInt();
  if (!waiting.Remove(memberId)) return;
  AggregateEventCalculator total(Events::VIP_POINTS_COLLECTED);
  total.Calculate(points);
  TrackerManager::track(
      Events::VIP_POINTS_COLLECTED,
      Json::MakeMap({{"Amount Collected", points}, {"Total Running Sumation", total.Aggregate()}}));
  StoreGiftRecord(VipPointsRewardedKey, waiting);
}
