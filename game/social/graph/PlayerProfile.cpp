#include "game/social/graph/PlayerProfile.h"

#include "core/Text.h"
#include "game/app/data/JsonDictionary.h"
#include "game/player/Player.h"
#include "game/social/graph/SocialManager.h"

void Relations::SetIBlocked(bool blocked) {
  iBlocked = blocked;
  if (blocked) iFollow = isFollowingMe = false;
}

std::string Relations::ToString() const {
  return Str("Blocked ", iBlocked, " Follow ", IFollow(), " FollowingMe ", IsFollowingMe(),
             " Friend ", IsMyFriend());
}

void PlayerProfile::LoadData(const JsonDictionary& data) {
  PlayerMember::LoadData(data);
  bestBalance = data.getDecimal("balance");
  biggestWin = data.getDecimal("win");
  currentBalance = data.getDecimal("current_balance");
  monthlyDonationReceivedByPlayer = data.getDecimal("monthly");
  experience = data.getDecimal("experience");
  lifetimeDonationReceivedByPlayer = data.getDecimal("total_received_donations");
  location = PlainText(data.getString("location"));
  vipPoints = data.getInt("vip_points");
  level = data.getInt("level");
  ClubRank = data.getInt("club_previous_rank");
  ClubMvp = data.getInt("member_previous_rank");
  ClubName = PlainText(data.getString("club_name"));
  ClubPublicId = data.getString("club_public_id");
  myMemberId = data.getString("my_m_id");
}

std::string PlayerProfile::ToString() const {
  return Str("[PlayerProfile id:", MemberId(), " avatar:", avatar, " name:", name.Raw(),
             " fbid:", fbid, "]");
}

const PlainText& PlayerProfile::Location() {
  if (location.empty() && me) {
    location = PlainText(Player::Instance().properties.profile_location);
  }
  return location;
}

Relations& PlayerProfile::FindOrCreateRelations(Id id) {
  for (auto& [member, relation] : relations) {
    if (member == id) return relation;
  }
  return relations.emplace_back(id, Relations()).second;
}

Relations PlayerProfile::To(Id id) const {
  for (const auto& [member, relation] : relations) {
    if (member == id) return relation;
  }
  return {};
}

void PlayerProfile::Clear(bool Relations::* flag) {
  for (auto& [member, relation] : relations) relation.*flag = false;
}

std::string PlayerProfile::GetRelation(Id id) const {
  if (IsFriend(id)) return "friends";
  if (IsFollowingMember(id)) return "following";
  return IsFollowerMember(id) ? "follower" : "Other";
}

std::vector<std::string> PlayerProfile::Ids(Test test) const {
  std::vector<std::string> ids;
  for (const auto& [member, relation] : relations) {
    if (test(relation)) ids.push_back(member);
  }
  return ids;
}

std::vector<std::string> PlayerProfile::Visible(Test test) const {
  std::vector<std::string> ids = Ids(test);
  if (const SocialManager* social = SocialManager::IfMade()) {
    std::erase_if(ids, [social](Id id) { return !social->IsVisiblePlayer(id); });
  }
  return ids;
}

PlayerMembers PlayerProfile::Members(const std::vector<std::string>& ids) {
  PlayerMembers members;
  const SocialManager* social = SocialManager::IfMade();
  for (Id id : ids) {
    if (auto member = social ? social->GetCachedMember(id) : nullptr) members.push_back(member);
  }
  return members;
}
