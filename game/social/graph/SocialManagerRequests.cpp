// What the social manager asks of the server.
#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SocialNotices.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/profiles/Profile.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tracking/EventCalculators.h"
#include "game/tracking/Events.h"
#include "game/vip/VipGifts.h"
#include "runtime/Preferences.h"

static bool IsRecent(DateTime received) {
  return Moment::IsRecent(received, SocialManager::TimeBetweenUpdateProfile);
}

std::shared_ptr<PlayerProfile> SocialManager::GetPlayerProfile(Id memberId) {
  const bool isOwn = memberId.empty() || memberId == PlayerMember::kMe;
  const auto cached = GetCachedProfile(memberId);
  if (cached && !cached->needToUpdate && IsRecent(cached->lastUpdate)) {
    if (isOwn) LoadLocalPlayerProperties();
    return cached;
  }
  if (isOwn) {
    const bool exists = Preferences::Has(KEY_PROFILE_CONNECTED);
    Json values = OwnValues();
    values.Set("vip_gifts", VipGifts::kNews.Latest());
    NewSocialRequest(exists ? SocialAction::UPDATE : SocialAction::CREATE, SocialObject::profile,
                     memberId, values);
  } else {
    NewSocialRequest(SocialAction::GET, SocialObject::profile, memberId);
  }
  return nullptr;
}

// The record counts from the first win on; until then it is what the player has.
Decimal SocialManager::BestBalance() {
  return std::max(Player::Instance().properties.best_balance, Player::Instance().credits());
}

// In whole credits: a JSON number with a point loses digits on its way, and the signature with
// them.
Json SocialManager::OwnValues() const {
  if (!GetCachedMember(PlayerMember::kMe)) return {};
  const PlayerProperties& its = Player::Instance().properties;
  const bool hasAchievements = FD::IsAvailable("AchievementLevelingManager");
  Json values = Json::MakeMap({{"name", its.profile_name},
                               {"location", its.profile_location},
                               {"balance", BestBalance().Truncate()},
                               {"win", its.biggest_win.Truncate()},
                               {"avatar", its.profile_avatar_id},
                               {"fbid", its.offline_fb_id},
                               {"achievement_level", hasAchievements ? OwnAchievementLevel() : 0}});
  if (Own()) {
    values.Set("m_id", Own()->myMemberId);
    values.Set("total_received_donations", Own()->lifetimeDonationReceivedByPlayer.Truncate());
  }
  return values;
}

std::shared_ptr<PlayerProfile> SocialManager::GetDonations(Id memberId) {
  const auto cached = GetCachedProfile(memberId);
  if (!cached) NewSocialRequest(SocialAction::GET, SocialObject::donations, memberId);
  return cached;
}

std::optional<PlayerMembers> SocialManager::OnlinePlayer() {
  if (!IsAvailable()) return {};
  if (onlinePlayers && IsRecent(lastUpdateOnlinePlayers)) return onlinePlayers;
  NewSocialRequest(SocialAction::GET, SocialObject::online, PlayerMember::kMe);
  return {};
}

void SocialManager::UpdatePlayerProfile() {
  const auto own = Own();
  if (!own) return;
  const PlayerProperties& its = Player::Instance().properties;
  Json changed;
  if (own->name != its.profile_name) changed.Set("name", its.profile_name);
  if (own->Location() != its.profile_location) changed.Set("location", its.profile_location);
  if (own->Avatar() != its.profile_avatar_id) changed.Set("avatar", its.profile_avatar_id);
  if (own->fbid != its.offline_fb_id) changed.Set("fbid", its.offline_fb_id);
  if (changed.IsMap()) NewSocialRequest(SocialAction::UPDATE, SocialObject::profile, "", changed);
}

void SocialManager::ChangeFollow(Id memberId, SocialAction action) {
  const bool follows = action == SocialAction::UPDATE;
  if (Own()) Own()->SetFollowing(memberId, follows);
  if (auto other = GetCachedProfile(memberId)) other->SetIsFollowingMe(PlayerMember::kMe, follows);
  NewSocialRequest(action, SocialObject::follows, memberId);
}

void SocialManager::ChangeBlock(Id memberId, SocialAction action) {
  if (Own()) Own()->SetBlocked(memberId, action == SocialAction::UPDATE);
  SocialGraphSlots::ForceClubSync();
  NewSocialRequest(action, SocialObject::blocks, memberId);
}

void SocialManager::WallPost(Id memberId, const std::string& message) {
  NewSocialRequest(SocialAction::UPDATE, SocialObject::wall_posts, memberId,
                   Json::MakeMap({{"message", message}}));
  DailyAverageAggregateCalculator(Events::AVERAGE_WALL_POSTS_MADE_PER_DAY).Calculate(1);
}

void SocialManager::DeleteWallPost(Id memberId, Decimal timestamp) {
  if (auto wall = GetCachedProfile(memberId)) {
    std::erase_if(wall->wallPosts, [=](const auto& post) { return post->timestamp == timestamp; });
  }
  NewSocialRequest(SocialAction::DELETE, SocialObject::wall_posts, memberId,
                   Json::MakeMap({{"timestamp", timestamp}}));
}

void SocialManager::SendDonation(Id memberId, const Decimal& amount, const std::string& source) {
  NewSocialRequest(SocialAction::UPDATE, SocialObject::donations, memberId,
                   Json::MakeMap({{"amount", amount.ToText()}, {"source", source}}));
}

void SocialManager::SendDonation(const Json& parameters) {
  NewSocialRequest(SocialAction::UPDATE, SocialObject::donations,
                   parameters["membership_id"].AsText(), parameters);
}

void SocialManager::ResetPlayer(const Json& fields) {
  Json parameters = Json::MakeMap({{"gildmoor", 1}});
  if (fields.IsList()) parameters.Set("fields", fields);
  NewSocialRequest(SocialAction::UPDATE, SocialObject::reset, PlayerMember::kMe, parameters);
}

void SocialManager::NewSocialRequest(SocialAction action, SocialObject object, Id memberId,
                                     Json params) {
  SocialRequest request(action, object, memberId, std::move(params));
  if (Trim(Player::Instance().id).empty()) return ProcessRequest(request, {});
  if (request.ShouldSerializeRequest()) request.Serialize(++serializerRequest);
  request.BuildFieldsParam(IsAvailable());
  if (!AllowRequest(request)) return;
  if (!JsonApiRequester::Instance().Reachable()) return ProcessRequest(request, {});
  requests.push_back(request);
  Execute(request);
}

bool SocialManager::AllowRequest(const SocialRequest& request) const {
  auto repeated = [&](const SocialRequest& other) { return request.Repeats(other); };
  return request.AlwaysAllowed() ||
         (request.SocialAllowed(IsAvailable()) && std::ranges::none_of(requests, repeated));
}

void SocialManager::Execute(const SocialRequest& request) {
  JsonApiRequester::Options options{.owner = this};
  if (request.action == SocialAction::GET || request.action == SocialAction::DELETE) {
    options.parameters = request.requestParams.Entries();
  }
  auto OnRequestResponse = [this, request](const std::string&, const JsonDictionary& answer) {
    requests.remove_if([&](const SocialRequest& other) { return request.Repeats(other); });
    ProcessRequest(request, answer);
  };
  JsonApiRequester::Instance().DoRequest(request.Verb(), request.Path(), request.requestParams,
                                         OnRequestResponse, options);
}

Notice<NotificationData> SocialManager::GetNotification(SocialObject object) {
  switch (object) {
    case SocialObject::profile:
    case SocialObject::reset:
      return kProfileResponse;
    case SocialObject::follows:
      return kFollowsResponse;
    case SocialObject::wall_posts:
      return kWallPostResponse;
    case SocialObject::blocks:
      return kBlockedResponse;
    case SocialObject::online:
      return kOnlineResponse;
    case SocialObject::donations:
      return kDonationsResponse;
    case SocialObject::new_player_gifts:
      return kNewPlayerGiftsResponse;
    case SocialObject::migrate:
      break;
  }
  Log::Error(Str("Please specify a notification string for ", EnumName(object)));
  return Notice<NotificationData>("");
}

void SocialManager::SendResponseNotification(const SocialRequest& request, SRequestStatus status) {
  NotificationCenter::PostNotification(
      this, GetNotification(request.socialObject),
      {{"success", status == SRequestStatus::Success}, {"status", status}, {"request", request}});
}
