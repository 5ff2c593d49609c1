// The inbox of the profiles service: headlines, conversations, what is unread, and gifts.
#include <algorithm>
#include <cstdlib>
#include <limits>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/time/GameClock.h"
#include "game/leagues/LeaguesManager.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/social/profiles/ProfileServerController.h"
#include "game/storage/DaysAndMoments.h"
#include "game/sync/ServerAwards.h"
#include "game/sync/ThisServer.h"
#include "game/tracking/Events.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char* kWaitingAwardsKey = "profile_uncoll_awards";
constexpr const char* kGrantedGiftsKey = "profile_granted_gifts";
constexpr std::size_t kGiftsRemembered = 200;
constexpr int kAdsOff = 2;

std::string ReadTimesKey() { return ThisServer::Key("convo_read_times"); }

std::string WithLocalOffset(DateTime utc) {
  const int minutes = static_cast<int>(SystemClock::UtcOffset().TotalMinutes());
  return Str((utc + TimeSpan::Minutes(minutes)).ToText(), minutes < 0 ? "-" : "+",
             Format("{0:00}:{1:00}", {std::abs(minutes) / 60, std::abs(minutes) % 60}));
}

// A power play runs only in a club.
bool CanTakeEffect(const Message& award) {
  if (award.AwardType != MessageAwardType::PERK ||
      static_cast<SaleType>(award.PerkType) != SaleType::TimedSale19_LeaguePowerPlay) {
    return true;
  }
  LeaguesManager* leagues = LeaguesManager::Instance();
  if (leagues) leagues->UpdatePowerplayEnabled();
  return leagues && leagues->PowerPlay.enabled;
}

void GrantInboxPerk(SaleType perk, int minutes) {
  if (perk == SaleType::TimedSale19_LeaguePowerPlay) {
    if (auto* leagues = LeaguesManager::Instance())
      leagues->PowerPlay.AdminPowerPlayActive(minutes);
  } else {
    TimedSalesHandler::GrantSale(perk, minutes, 0);
  }
  TimedSalesHandler::TrackPerkCollected("Admin Award", perk);
}

void GrantInboxAward(Component* sender, const Message& award) {
  Player& player = Player::Instance();
  const int count = std::min(award.GiftAmount, Decimal(std::numeric_limits<int>::max())).ToInt();
  switch (award.AwardType) {
    case MessageAwardType::COINS:
      player.AddCredits(award.GiftAmount, Events::AWARD);
      return NotificationCenter::PostNotification(sender, kUpdatePlayerStats);
    case MessageAwardType::PERK:
      return GrantInboxPerk(static_cast<SaleType>(award.PerkType), count);
    case MessageAwardType::VIP_POINTS:
      player.SetVipPoints(std::max(count, player.vipPoints()));
      return NotificationCenter::PostNotification(sender, kDataReady);
    case MessageAwardType::SPIN_CHANCES:
      return ServerAwards::CashInChancesAward(count);
    case MessageAwardType::NO_ADS:
      player.no_ads = kAdsOff;
      return;
    case MessageAwardType::VAULT:
      return ServerAwards::IncreaseVaultAward(award.GiftAmount);
    case MessageAwardType::NONE:
      return;
  }
}

}  // namespace

void ProfileServerController::LoadInbox() {
  const Json times = Json::Parse(Preferences::GetText(ReadTimesKey(), "{}"));
  for (const auto& [key, text] : times.Entries()) {
    const auto partner = ParseInt(key);
    const auto time = DateTime::Parse(text.AsText());
    if (partner && time && Moment::IsCredible(*time)) _conversation_read_times[*partner] = *time;
  }
  const Json waiting = Json::Parse(Preferences::GetText(kWaitingAwardsKey, "[]"));
  for (const Json& stored : waiting.Items()) {
    if (auto award = Message::FromStored(stored)) _awardsList.push_back(*award);
  }
  grantedGifts = Json::Parse(Preferences::GetText(kGrantedGiftsKey, "[]")).Items();
}

// Its gifts are the purse's, as no letter will show their buttons again.
void ProfileServerController::LeaveInbox() {
  CollectAllAwards(_awardsList);
  myConversations.clear();
  myConversationPreviews.clear();
  knownProfiles.clear();
}

// --- headlines

auto ProfileServerController::GetHeadlines(std::function<void(const Previews&)> callback)
    -> const Previews& {
  DoRequest("GET", OwnPath("/inbox/"), {}, [this, callback](const Json& answer) {
    if (!ProcessHeadlines(answer)) {
      return Fail(
          "ProfileServerController.GetHeadlines request response: headlines is null! Aborting, but "
          "this is probably not good.");
    }
    if (callback) callback(myConversationPreviews);
    NotificationCenter::PostNotification(this, HEADLINES_UPDATE_NOTIFICATION);
  });
  return myConversationPreviews;
}

bool ProfileServerController::ProcessHeadlines(const Json& answer) {
  if (const Json* headlines = answer.Find("headlines")) {
    myConversationPreviews.clear();
    if (!headlines->IsList()) return false;
    for (const Json& headline : headlines->Items()) TakeHeadline(headline);
    for (const Message& award : Messages(_awardsList)) {
      if (!myConversationPreviews.contains(award.SenderId)) CollectAward(award);  // out of reach
    }
  }
  if (answer["limit"].AsInt() > 0) InboxSizeLimit = answer["limit"].AsInt();
  return true;
}

void ProfileServerController::TakeHeadline(const Json& headline) {
  if (!headline.IsMap()) {
    return Log::Error(
        "ProfileServerController.GetHeadlines request response: Found a null headlines json! "
        "Skipping this headline, but this is probably not good.");
  }
  const ProfileRef partner = knownProfiles.AddDecoded(headline["profile"]);
  auto message =
      partner && headline.Has("message") ? Message::Decode(headline["message"]) : std::nullopt;
  if (!message) return;
  // Thanks for a donation go out without a look at the letters, and hide no new one.
  if (message->SenderId != partner->ServerId && headline["heard"].IsMap()) {
    auto heard = Message::Decode(headline["heard"]);
    if (heard && MessageIsUnread(*heard)) message = heard;
  }
  const bool hasCard = InboxSlots::CanShowProfileWindow();
  if (message->IsGift && !hasCard) message->InstantCollect = true;
  if (message->InstantCollect && message->SenderId == partner->ServerId) {
    ProcessMessageNoInbox(*message);
  }
  if (message->IsGift && !hasCard) return;
  message->PendingToCollect = AwardListContainsAward(*message);
  myConversationPreviews[partner->ServerId] = *message;
}

// --- conversations

auto ProfileServerController::GetConversation(int memberId) -> Messages {
  DoRequest("GET", OwnPath("/inbox/"), Json::MakeMap({{"m_id", memberId}}),
            [this](const Json& answer) { ProcessConversation(answer); });
  return KnownConversation(memberId);
}

auto ProfileServerController::KnownConversation(int memberId) const -> Messages {
  return myConversations.contains(memberId) ? myConversations.at(memberId) : Messages();
}

void ProfileServerController::SendPrivateMessage(int memberId, const std::string& text,
                                                 std::function<void()> refused) {
  const auto isTaken = std::make_shared<bool>(false);
  auto answered = [this, isTaken](const Json& answer) {
    *isTaken = true;
    ProcessConversation(answer);
  };
  auto settled = [isTaken, refused] {
    if (!*isTaken && refused) refused();
  };
  DoRequest("POST", OwnPath("/inbox/"), Json::MakeMap({{"m_id", memberId}, {"message", text}}),
            answered, settled);
}

void ProfileServerController::ProcessConversation(const Json& answer) {
  if (!answer["messages"].IsList() || !answer.Has("m_id")) return Fail();
  const int partner = answer["m_id"].AsInt();
  Messages conversation;
  for (const Json& data : answer["messages"].Items()) {
    if (auto message = Message::Decode(data)) conversation.push_back(*message);
  }
  for (const Json& data : answer["awards"].Items()) {
    auto award = Message::Decode(data);
    if (award && TakeAward(*award, partner)) conversation.push_back(*award);
  }
  if (answer["awards"].IsList()) {
    std::ranges::stable_sort(conversation, {}, &Message::Timestamp);
    for (const Message& award : Messages(_awardsList)) {
      const bool isShown = std::ranges::count(conversation, award.GiftKey(), &Message::GiftKey);
      if (award.SenderId == partner && !isShown) CollectAward(award);
    }
  }

  ReadTimes times = _conversation_read_times;
  times[partner] = GameClock::ServerNow();  // by whose clock they are dated
  for (const Message& message : conversation) {
    if (!Moment::IsCredible(message.Timestamp)) continue;
    times[partner] = std::max(times[partner], message.Timestamp);
  }
  myConversations[partner] = std::move(conversation);
  SetConversationReadTimes(std::move(times));
  NotificationCenter::PostNotification(this, CONVERSATION_UPDATE_NOTIFICATION);
}

bool ProfileServerController::TakeAward(Message& award, int partner) {
  if (award.SenderId != partner) return !award.Expired;
  if (award.IsGift && !award.Claimed) {
    if (award.InstantCollect || WasGranted(award)) {
      ProcessMessageNoInbox(award);
      return true;
    }
    award.PendingToCollect = true;
    AddUncollectedAwards({award});
    ReportGift(award);
  }
  award.PendingToCollect = AwardListContainsAward(award);
  return award.PendingToCollect || !award.Expired;
}

// --- what is unread

void ProfileServerController::SetConversationReadTimes(ReadTimes times) {
  _conversation_read_times = std::move(times);
  Json stored = Json::MakeMap();
  for (const auto& [partner, time] : _conversation_read_times) {
    stored.Set(Str(partner), WithLocalOffset(time));
  }
  Preferences::Set(ReadTimesKey(), stored.Write());
  Preferences::Save();
}

bool ProfileServerController::IsAfterReading(const Message& message, int partner) const {
  // What was dated while a clock was wrong is new for as long as its gift waits.
  if (!Moment::IsCredible(message.Timestamp)) return !message.Claimed;
  auto read = _conversation_read_times.find(partner);
  return read == _conversation_read_times.end() || message.Timestamp > read->second;
}

bool ProfileServerController::MessageIsUnread(const Message& message) {
  return message.SenderId != MyProfile()->ServerId && IsAfterReading(message, message.SenderId);
}

bool ProfileServerController::NewMessageFromSender(int memberId) {
  if (memberId == MyProfile()->ServerId) return false;
  if (myConversationPreviews.contains(memberId)) {
    return MessageIsUnread(myConversationPreviews.at(memberId));
  }
  const Messages conversation = KnownConversation(memberId);
  return !conversation.empty() && MessageIsUnread(conversation.back());
}

int ProfileServerController::GetUnreadConversationCount() {
  int count = static_cast<int>(_awardsList.size());
  for (const auto& [partner, preview] : myConversationPreviews) {
    if (preview.SenderId == MyProfile()->ServerId || (preview.IsGift && preview.Expired)) continue;
    count += IsAfterReading(preview, partner);
  }
  return count;
}

// --- gifts. Their buttons are in their letters. Once a letter has made room for newer ones, its
// gift comes by itself.

void ProfileServerController::SetAwardList(Messages awards) {
  _awardsList = std::move(awards);
  Json stored = Json::MakeList();
  for (const Message& award : _awardsList) stored.Add(award.ToStored());
  Preferences::Set(kWaitingAwardsKey, stored.Write());
  Preferences::Save();
}

bool ProfileServerController::AwardListContainsAward(const Message& award) const {
  return std::ranges::count(_awardsList, award.GiftKey(), &Message::GiftKey) > 0;
}

bool ProfileServerController::WasGranted(const Message& award) const {
  return std::ranges::count(grantedGifts, Json(award.GiftKey())) > 0;
}

void ProfileServerController::AddUncollectedAwards(const Messages& awards) {
  for (const Message& award : awards) {
    if (!AwardListContainsAward(award)) _awardsList.push_back(award);
  }
  SetAwardList(_awardsList);
}

// The gift, the two lists and the player reach the disk in one write.
bool ProfileServerController::CollectAward(Message award) {
  const bool isNew = award.IsGift && !WasGranted(award);
  if (isNew && !CanTakeEffect(award)) return false;
  std::erase_if(_awardsList,
                [&](const Message& other) { return other.GiftKey() == award.GiftKey(); });
  SetAwardList(_awardsList);
  if (!isNew) return true;
  if (grantedGifts.size() >= kGiftsRemembered) grantedGifts.erase(grantedGifts.begin());
  grantedGifts.emplace_back(award.GiftKey());
  Preferences::Set(kGrantedGiftsKey, Json(grantedGifts).Write());
  GrantInboxAward(this, award);
  Player::Instance().Save();
  auto markCollected = [&](Message& shown) {
    if (shown.GiftKey() != award.GiftKey()) return;
    shown.Claimed = true;
    shown.PendingToCollect = false;
  };
  std::ranges::for_each(myConversations[award.SenderId], markCollected);
  for (auto& [partner, preview] : myConversationPreviews) markCollected(preview);
  Log::Info("COLLECTED " + award.GiftKey());
  return true;
}

void ProfileServerController::CollectAllAwards(Messages awards) {
  for (const Message& award : awards) CollectAward(award);
}

void ProfileServerController::ProcessMessageNoInbox(Message& message) {
  if (!message.IsGift || message.Claimed || !CollectAward(message)) return;
  message.PendingToCollect = false;
  message.Claimed = true;
  ReportGift(message);
}

// The server lists a gift as unclaimed until it hears this.
void ProfileServerController::ReportGift(const Message& award) {
  DoRequest("GET", OwnPath("/inbox"),
            Json::MakeMap({{"m_id", award.SenderId}, {"time", award._timestamp}}), {});
}
