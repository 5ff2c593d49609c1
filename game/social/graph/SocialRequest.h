#pragma once
// One read or change of the social graph. SocialManager makes them; a notice of an answer carries a
// copy under "request".
#include <string>

#include "core/Enum.h"
#include "core/Json.h"

NAMED_ENUM(SocialAction, GET, UPDATE, DELETE, CREATE)
// A member's name is the end of its path.
NAMED_ENUM(SocialObject, profile, follows, wall_posts, blocks, online, donations, new_player_gifts,
           reset, migrate)
NAMED_ENUM(SRequestStatus, InvalidRequest, Success, NoReachable, NoAllowed)

struct SocialRequest {
  SocialRequest() = default;
  // Adds "user_id" and "membership_id" where they are missing. An empty id means "me".
  SocialRequest(SocialAction action, SocialObject object, const std::string& member, Json params);

  bool ShouldSerializeRequest() const;
  void Serialize(int serial);  // adds "ser" and "hsh"
  void BuildFieldsParam(bool socialEnabled);
  std::string HashParameter() const { return requestParams["hsh"].AsText(); }

  bool AlwaysAllowed() const;
  bool SocialAllowed(bool socialAvailable) const;
  bool Repeats(const SocialRequest& other) const;

  const char* Verb() const;
  std::string Path() const;
  std::string ToString() const;

  SocialAction action = SocialAction::GET;
  SocialObject socialObject = SocialObject::profile;
  std::string memberId;
  Json requestParams;
};
