#pragma once
// A member with their whole profile: figures, wall, donors, and how they stand to others. Two who
// follow each other are friends, and then in neither `following` nor `followers`.
#include <utility>

#include "core/DateTime.h"
#include "game/social/graph/PlayerMember.h"

// Of a profile's owner to one other member.
struct Relations {
  void SetIBlocked(bool blocked);  // a block ends the following, both ways
  bool IsMyFriend() const { return iFollow && isFollowingMe && !iBlocked && !BlockingMe; }
  bool IFollow() const { return iFollow && !IsMyFriend(); }
  bool IsFollowingMe() const { return isFollowingMe && !IsMyFriend(); }
  std::string ToString() const;

  bool iBlocked = false, BlockingMe = false;
  bool iFollow = false, isFollowingMe = false;
  bool IsMyRecruit = false;
};

class PlayerProfile : public PlayerMember {
 public:
  using Id = const std::string&;

  void LoadData(const JsonDictionary& data) override;
  std::string ToString() const override;
  const PlainText& Location();  // the player's own profile has always one

  // --- relations
  Relations& FindOrCreateRelations(Id id);
  void SetBlocked(Id id, bool on) { FindOrCreateRelations(id).SetIBlocked(on); }
  void SetIsBlockingMe(Id id, bool on) { FindOrCreateRelations(id).BlockingMe = on; }
  void SetFollowing(Id id, bool on) { FindOrCreateRelations(id).iFollow = on; }
  void SetIsFollowingMe(Id id, bool on) { FindOrCreateRelations(id).isFollowingMe = on; }
  void SetMyRecruit(Id id, bool on) { FindOrCreateRelations(id).IsMyRecruit = on; }
  void ClearBlocks() { Clear(&Relations::iBlocked); }
  void ClearBlockingMe() { Clear(&Relations::BlockingMe); }
  void ClearFollowing() { Clear(&Relations::iFollow); }
  void ClearFollowers() { Clear(&Relations::isFollowingMe); }
  void ClearRecruits() { Clear(&Relations::IsMyRecruit); }
  void ClearRelations() { relations.clear(); }

  bool IsBlockedMember(Id id) const { return To(id).iBlocked; }
  bool IsBlockingMe(Id id) const { return To(id).BlockingMe; }
  bool IsFollowingMember(Id id) const { return To(id).IFollow(); }
  bool IsFollowerMember(Id id) const { return To(id).IsFollowingMe(); }
  bool IsFriend(Id id) const { return To(id).IsMyFriend(); }
  bool IsVisible(Id id) const { return !IsBlockedMember(id) && !IsBlockingMe(id); }
  std::string GetRelation(Id id) const;  // "friends", "following", "follower" or "Other"

  // The first four leave out members whom the player can't see. Lists also leave out those whom no
  // answer has described; counts include them.
  PlayerMembers followers() const { return Members(Visible(&Relations::IsFollowingMe)); }
  PlayerMembers following() const { return Members(Visible(&Relations::IFollow)); }
  PlayerMembers friends() const { return Members(Visible(&Relations::IsMyFriend)); }
  PlayerMembers recruits() const { return Members(Visible(&Relations::IsMyRecruit)); }
  PlayerMembers blocked() const { return Members(Ids(&Relations::iBlocked)); }
  PlayerMembers blockers() const { return Members(Ids(&Relations::BlockingMe)); }
  int followersCount() const { return Count(&Relations::IsFollowingMe); }
  int followingCount() const { return Count(&Relations::IFollow); }
  int friendsCount() const { return Count(&Relations::IsMyFriend); }
  int recruitsCount() const { return Count(&Relations::IsMyRecruit); }

  Decimal bestBalance, biggestWin, currentBalance, experience;
  int vipPoints = 0, level = 0;
  std::string myMemberId;  // of the own profile: the id by which others know the player
  PlainText ClubName;
  std::string ClubPublicId;
  int ClubRank = 0, ClubMvp = 0;
  Decimal monthlyDonationReceivedByPlayer, lifetimeDonationReceivedByPlayer;
  std::vector<std::shared_ptr<WallPost>> wallPosts;
  std::vector<std::shared_ptr<Donor>> lifetimeDonors, monthlyDonors;

  DateTime lastUpdate;  // UTC
  bool needToUpdate = false;

 private:
  using Test = const std::function<bool(const Relations&)>&;
  Relations To(Id id) const;
  void Clear(bool Relations::* flag);
  std::vector<std::string> Ids(Test test) const;
  std::vector<std::string> Visible(Test test) const;
  int Count(Test test) const { return static_cast<int>(Visible(test).size()); }
  static PlayerMembers Members(const std::vector<std::string>& ids);

  PlainText location;
  std::vector<std::pair<std::string, Relations>> relations;  // in the order in which they began
};
