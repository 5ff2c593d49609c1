#pragma once
// Which of the player's friends, followers and wall posts are new. A screen that has shown one
// calls MarkAsSeen, and SaveLocalStats when it closes.
#include <string>
#include <vector>

#include "core/DateTime.h"
#include "game/social/graph/PlayerMember.h"

class ProfileStats {
 public:
  ProfileStats() { LoadLocalStats(); }
  void LoadLocalStats();
  void SaveLocalStats() const;
  void ClearStats();

  void UpdatePlayerStats();                                       // from the own cached profile
  void MarkAsSeen(PlayerMemberType type, const std::string& id);  // a post's id is its timestamp

  int NewFriends() const { return static_cast<int>(friends.fresh.size()); }
  int NewFollowers() const { return static_cast<int>(followers.fresh.size()); }
  int NewWallposts() const { return static_cast<int>(wallposts.fresh.size()); }
  int NewActivity() const { return NewFriends() + NewFollowers() + NewWallposts(); }

 private:
  struct Tally {
    bool Notice(const std::string& id);  // whether it is new
    void See(const std::string& id);
    std::vector<std::string> seen, fresh;
  };
  DateTime WallPostCheckDate();  // at first no earlier than today's midnight
  void SetWallPostCheckDate(DateTime utc);

  Tally friends, followers, wallposts;
  DateTime wallPostCheckDate;
};
