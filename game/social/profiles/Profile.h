#pragma once
// A player's public profile, as the profiles service and the leagues number them.
#include <map>
#include <memory>
#include <string>

#include "core/Decimal.h"
#include "core/Json.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "runtime/widgets/PlainText.h"

int OwnAchievementLevel();  // 0 without achievements

struct Profile {
  static Profile Decode(const Json& data);  // what is missing keeps its default
  Json Encode() const;
  std::string ToString() const { return "[Profile: " + Encode().WritePretty() + "]"; }
  Decimal BiggestWin() const { return Decimal::ParseOr(biggest_win, 0); }
  AvatarLook Look() const { return {AvatarId, FacebookId, UseFacebook}; }

  int ServerId = 0;  // 0 until the server has answered
  PlainText Name{"Player"}, Hometown{"Maplebrook, USA"};
  int Level = 1, VipLevel = 0, AchievementLevel = 1;
  std::string biggest_win = "0";
  int LifetimeLeaguePoints = 0;
  int AvatarId = 0;
  std::string FacebookId;
  bool UseFacebook = false;
  bool IsAdmin = false;  // of the maker's staff
  int GuildServerId = -1;
  int UserId = 0;
};
using ProfileRef = std::shared_ptr<Profile>;

// By server id. News is merged into the known instance, so whoever holds one sees it.
class Profiles : public std::map<int, ProfileRef> {
 public:
  ProfileRef AddProfile(int id, const ProfileRef& profile);  // answers the known instance
  ProfileRef AddDecoded(const Json& data);                   // none for what is no profile
  void Update(const Json& list);
  void RemoveKnownProfile(int id) { erase(id); }
  ProfileRef Find(int id) const { return contains(id) ? at(id) : nullptr; }
};
