#include "game/social/graph/PlayerMember.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/data/JsonDictionary.h"
#include "game/social/graph/SocialManager.h"
#include "game/ui/avatars/AvatarManager.h"

void PlayerMember::SetAvatar(int index) {
  if (index != AvatarManager::kNotChosen) {
    avatar = index;
  } else if (avatar == AvatarManager::kNotChosen) {
    avatar = DefaultAvatarsHandler::GetAvatarIdByPlayerId(memberId);
  }
}

// Others' photographs are told only where they show them.
AvatarLook PlayerMember::Look() const {
  return me ? AvatarSlots::MyProfile() : AvatarLook{avatar, fbid, !fbid.empty()};
}

void PlayerMember::LoadData(const JsonDictionary& data) {
  fbid = data.getString("fbid");
  me = data.getBool("me");
  memberId = data.getString("m_id");
  SetAvatar(data.getInt("avatar"));
  name = PlainText(data.getString("name"));
  vip = std::max(data.getInt("vip"), 1);
  vipPointsRewarded = data.getInt("vip_points_gifted");
  AchievementLevel = data.getInt("achievement_level");
  if (me) memberId = kMe;
}

void PlayerMember::CopyFrom(const PlayerMember& other) {
  SetAvatar(other.avatar);
  fbid = other.fbid;
  me = other.me;
  memberId = other.memberId;
  name = other.name;
  vip = other.vip;
  vipPointsRewarded = other.vipPointsRewarded;
}

void PlayerMember::CopyFromCache(const std::string& id) {
  SocialManager* social = SocialManager::Instance();
  me = id == kMe;  // known also before the own profile has been fetched
  if (auto known = social ? social->GetCachedMember(id, !me) : nullptr) CopyFrom(*known);
}

Json PlayerMember::encode() const {
  return Json::MakeMap({{"avatar", avatar},
                        {"fbid", fbid},
                        {"me", me},
                        {"m_id", memberId},
                        {"name", name},
                        {"vip", vip}});
}

PlayerMember PlayerMember::Clone() const {
  PlayerMember copy;
  copy.CopyFrom(*this);
  copy.vipPointsRewarded = 0;
  return copy;
}

std::string PlayerMember::ToString() const {
  return Str("[PlayerMember me: ", me, " id:", memberId, " avatar:", avatar, " name:", name.Raw(),
             " fbid:", fbid, "]");
}

void WallPost::LoadData(const JsonDictionary& data) {
  CopyFromCache(data.getString("poster"));
  message = PlainText(data.getString("message"));
  timestamp = data.getDecimal("timestamp");
}

DateTime WallPost::Posted() const { return JsonDictionary::ConvertToUTC(timestamp); }

std::string WallPost::ToString() const {
  return Str("[WallPost Message:", message.Raw(), " TimeStamp ", timestamp, "]");
}

void Donor::LoadData(const JsonDictionary& data) {
  CopyFromCache(data.getString("donor"));
  ReadDonation(data);
}

void Donor::LoadFromLocal(const JsonDictionary& data) {
  if (SocialManager* social = SocialManager::Instance()) {
    CopyFrom(*social->AddPlayerMember(data.getJsonDictionary("donor")));
  }
  ReadDonation(data);
}

void Donor::ReadDonation(const JsonDictionary& data) {
  for (std::string_view key : {"lifetime", "monthly", "uncollected"}) {
    if (!data.Contains(key)) continue;
    donation = data.getDecimal(key);
    if (key == "uncollected") isCollected = false;
    return;
  }
}

Json Donor::encode() const {
  return Json::MakeMap({{"donor", PlayerMember::encode()}, {"uncollected", donation.ToText()}});
}
