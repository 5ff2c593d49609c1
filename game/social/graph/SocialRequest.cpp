#include "game/social/graph/SocialRequest.h"

#include "core/Signature.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/player/Player.h"
#include "game/social/graph/PlayerMember.h"

SocialRequest::SocialRequest(SocialAction action, SocialObject object, const std::string& member,
                             Json params)
    : action(action),
      socialObject(object),
      memberId(member.empty() ? PlayerMember::kMe : member),
      requestParams(std::move(params)) {
  if (!requestParams.Has("user_id")) requestParams.Set("user_id", Player::Instance().id);
  if (!requestParams.Has("membership_id")) requestParams.Set("membership_id", memberId);
}

bool SocialRequest::ShouldSerializeRequest() const {
  return socialObject != SocialObject::online &&
         !(socialObject == SocialObject::profile && action == SocialAction::CREATE);
}

void SocialRequest::Serialize(int serial) {
  if (!requestParams.Has("ser")) requestParams.Set("ser", serial);
  const std::string key = AppConfigs::Get().appConfig.Key("signingKey").value_or("");
  requestParams.Set("hsh", SignatureOf(requestParams, key));
}

void SocialRequest::BuildFieldsParam(bool socialEnabled) {
  if (socialObject != SocialObject::profile && socialObject != SocialObject::migrate) return;
  Json fields = Json::MakeList();
  if (socialEnabled) {
    fields = Json::MakeList({"followers", "following", "wall_posts", "donations"});
    if (memberId == PlayerMember::kMe) {
      for (const char* own : {"blocked", "blockers"}) fields.Add(own);
    }
  }
  requestParams.Set("fields", fields);
}

bool SocialRequest::AlwaysAllowed() const {
  return socialObject == SocialObject::reset || socialObject == SocialObject::migrate;
}

bool SocialRequest::SocialAllowed(bool socialAvailable) const {
  return socialAvailable || socialObject == SocialObject::profile;
}

bool SocialRequest::Repeats(const SocialRequest& other) const {
  return action == other.action && socialObject == other.socialObject && memberId == other.memberId;
}

const char* SocialRequest::Verb() const {
  if (action == SocialAction::GET) return "GET";
  if (action == SocialAction::DELETE) return "DELETE";
  const bool replaces =
      socialObject == SocialObject::profile || socialObject == SocialObject::reset;
  return action == SocialAction::UPDATE && replaces ? "PUT" : "POST";
}

std::string SocialRequest::Path() const {
  const std::string path = Str("/api/social/", EnumName(socialObject));
  return action == SocialAction::DELETE ? Str(path, "/", requestParams["timestamp"].AsText("1"))
                                        : path;
}

std::string SocialRequest::ToString() const {
  return Str("[SocialRequest action=", EnumName(action), " socialObject=", EnumName(socialObject),
             " memberId=", memberId, "]");
}
