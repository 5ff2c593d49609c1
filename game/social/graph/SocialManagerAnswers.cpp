// What the server's answers do to the social manager's cache.
#include <algorithm>

#include "game/app/time/GameClock.h"
#include "game/player/Player.h"
#include "game/social/gifts/NewPlayerGiftsManager.h"
#include "game/social/graph/SocialManager.h"
#include "game/vip/VipGifts.h"
#include "runtime/Preferences.h"

namespace {

// The server lists the oldest first, the game shows the newest first.
Json::List NewestFirst(const Json& list) { return {list.Items().rbegin(), list.Items().rend()}; }

// The server has put something else in the place of what it refused.
void TakeObjectionables(const Json& replaced) {
  PlayerProperties& its = Player::Instance().properties;
  its.profile_name = replaced["name"].AsText(its.profile_name);
  its.profile_location = replaced["location"].AsText(its.profile_location);
  if (replaced.Has("name") || replaced.Has("location")) Player::Instance().Save();
}

}  // namespace

void SocialManager::ProcessRequest(const SocialRequest& request, const JsonDictionary& answer) {
  if (answer.getData()["success"].AsBool()) {
    ApplyAnswer(request, answer.getData());
    return SendResponseNotification(request, SRequestStatus::Success);
  }
  const SocialObject object = request.socialObject;
  if (object == SocialObject::follows || object == SocialObject::blocks ||
      object == SocialObject::wall_posts) {  // the cache has run ahead of the server
    MarkStale(PlayerMember::kMe);
    MarkStale(request.memberId);
  }
  SendResponseNotification(request, answer.Contains("success") ? SRequestStatus::InvalidRequest
                                                               : SRequestStatus::NoReachable);
}

void SocialManager::ApplyAnswer(const SocialRequest& request, const Json& answer) {
  if (request.socialObject == SocialObject::new_player_gifts) {
    return UpdateNewPlayerGiftMembers(answer);
  }
  if (request.socialObject == SocialObject::online) {
    onlinePlayers = ProcessMemberList<PlayerMember>(answer["online"]);
    OnlineMembersCount = answer["count"].AsInt(static_cast<int>(onlinePlayers->size()));
    lastUpdateOnlinePlayers = GameClock::UtcNow();
    return;
  }
  if (request.action == SocialAction::GET || request.action == SocialAction::CREATE) {
    MergeProfile(request.memberId, request.action, answer);
    Preferences::Set(KEY_PROFILE_CONNECTED, 2);
  } else {
    ApplyChange(request, answer);
  }
  if (const Decimal seconds = answer["srv_time"].AsDecimal(-1); seconds >= 0) {
    GameClock::HearServer(JsonDictionary::ConvertToUTC(seconds));
  }
  serializerRequest = std::min(answer["ser"].AsInt(serializerRequest), 1 << 30);
}

void SocialManager::ApplyChange(const SocialRequest& request, const Json& answer) {
  switch (request.socialObject) {
    case SocialObject::profile:
      return MergeProfile(PlayerMember::kMe, request.action, answer);
    case SocialObject::follows:
      return UpdatePlayerFollowers(request.memberId, request.action);
    case SocialObject::wall_posts:
      return MarkStale(request.memberId);
    case SocialObject::reset:  // else the old level would be taken up again
      if (auto own = GetCachedProfile(PlayerMember::kMe)) own->AchievementLevel = 0;
      return;
    case SocialObject::blocks:
      MergeProfile(PlayerMember::kMe, request.action, answer);
      for (const auto& [id, member] : members) MarkStale(id);
      return;
    default:
      return;
  }
}

void SocialManager::MarkStale(Id memberId) {
  if (auto profile = GetCachedProfile(memberId)) profile->needToUpdate = true;
}

void SocialManager::MergeProfile(Id memberId, SocialAction action, const Json& answer) {
  const bool isOwn = memberId == PlayerMember::kMe;
  auto profile = GetCachedProfile(memberId);
  if (!profile) {
    profile = std::make_shared<PlayerProfile>();
    profile->memberId = memberId;
    if (auto member = GetCachedMember(memberId)) profile->CopyFrom(*member);
    members[memberId] = profile;
  }
  if (answer["membership"].IsMap()) {
    profile->LoadData(answer["membership"]);
    profile->lastUpdate = GameClock::UtcNow();
  }
  TakeObjectionables(answer["objectionables"]);
  if (action == SocialAction::CREATE && profile->me) UpdateFromServer(*profile);
  CachePlayerMembers(answer["related_memberships"]);
  MergeBlocks(*profile, isOwn, answer);
  MergeFollows(*profile, answer);
  for (const Json& id : answer["recruits"].Items()) profile->SetMyRecruit(id.AsText(), true);
  if (answer.Has("wall_posts")) {
    profile->wallPosts = ProcessMemberList<::WallPost>(answer["wall_posts"]);
  }
  MergeDonors(*profile, answer);
  if (isOwn) {
    stats_.UpdatePlayerStats();
    LoadLocalPlayerProperties();
  }
  profile->needToUpdate = profile->MemberId().empty();
}

// A profile that the server had already is the player's on this device too.
void SocialManager::UpdateFromServer(PlayerProfile& own) {
  if (own.name == "Player") return;
  PlayerProperties& its = Player::Instance().properties;
  its.profile_name = own.name.Raw();
  its.profile_location = own.Location().Raw();
  its.profile_avatar_id = own.Avatar();
  its.offline_fb_id = own.fbid;
  Player::Instance().Save();
}

void SocialManager::MergeBlocks(PlayerProfile& profile, bool isOwn, const Json& answer) {
  if (isOwn && answer.Has("blocked")) {
    profile.ClearBlocks();
    for (const Json& id : answer["blocked"].Items()) profile.SetBlocked(id.AsText(), true);
  }
  if (isOwn && answer.Has("blockers")) profile.ClearBlockingMe();
  if (const auto own = Own()) {
    for (const Json& id : answer["blockers"].Items()) own->SetIsBlockingMe(id.AsText(), true);
  }
  if (isOwn && onlinePlayers) {
    std::erase_if(*onlinePlayers,
                  [&](const auto& member) { return !profile.IsVisible(member->MemberId()); });
  }
}

void SocialManager::MergeFollows(PlayerProfile& profile, const Json& answer) {
  if (answer.Has("followers")) profile.ClearFollowers();
  for (const Json& id : NewestFirst(answer["followers"])) {
    profile.SetIsFollowingMe(id.AsText(), true);
  }
  if (answer.Has("following")) profile.ClearFollowing();
  const bool bringsGifts = answer.Has("following") && VipGifts::kNews.Take(answer["vip_gifts"]);
  for (const Json& entry : NewestFirst(answer["following"])) {
    const std::string id = entry["following"].AsText();
    if (id.empty()) continue;
    profile.SetFollowing(id, true);
    if (bringsGifts) VipGifts::SetVipPointsRewarded(id, entry["vip_points_gifted"].AsInt());
    if (auto member = GetCachedMember(id)) {
      member->vipPointsRewarded = VipGifts::GetVipPointsRewarded(id);
    }
  }
}

void SocialManager::MergeDonors(PlayerProfile& profile, const Json& answer) {
  if (answer.Has("lifetime_donors")) {
    profile.lifetimeDonors = ProcessMemberList<Donor>(answer["lifetime_donors"]);
  }
  if (answer.Has("monthly_donors")) {
    profile.monthlyDonors = ProcessMemberList<Donor>(answer["monthly_donors"]);
  }
  Decimal& monthly = profile.monthlyDonationReceivedByPlayer;
  Decimal& lifetime = profile.lifetimeDonationReceivedByPlayer;
  monthly = answer["monthly"].AsDecimal(monthly);
  lifetime = answer["total_received_donations"].AsDecimal(lifetime);
}

void SocialManager::UpdatePlayerFollowers(Id memberId, SocialAction action) {
  const auto own = Own();
  if (!own) return;
  own->SetFollowing(memberId, action == SocialAction::UPDATE);
  stats_.UpdatePlayerStats();
  own->needToUpdate = true;
}

void SocialManager::UpdateNewPlayerGiftMembers(const Json& answer) {
  if (!Own() || !answer.Has("rewardable_players")) return;
  CachePlayerMembers(answer["related_memberships"]);
  PlayerMembers players;
  for (const Json& id : answer["rewardable_players"].Items()) {
    if (auto member = GetCachedMember(id.AsText("?"), true)) players.push_back(member);
  }
  Owner()->GetOrAdd<NewPlayerGiftsManager>()->SetPlayersToGift(players);
}
