#include "game/social/profiles/Profile.h"

#include "core/Log.h"
#include "game/goals/achievements/AchievementLevelingManager.h"

namespace {

void ForEachProfileKey(auto& profile, auto visit) {
  visit("m_id", profile.ServerId);
  visit("name", profile.Name);
  visit("hometown", profile.Hometown);
  visit("level", profile.Level);
  visit("vip", profile.VipLevel);
  visit("abl", profile.AchievementLevel);
  visit("big_win", profile.biggest_win);
  visit("llp", profile.LifetimeLeaguePoints);
  visit("avatar", profile.AvatarId);
  visit("fbid", profile.FacebookId);
  visit("use_fb", profile.UseFacebook);
  visit("tmr_cs", profile.IsAdmin);
  visit("guild_id", profile.GuildServerId);
  visit("u_id", profile.UserId);
}

void ReadProfileKey(const Json& value, int& field) { field = value.AsInt(field); }
void ReadProfileKey(const Json& value, bool& field) { field = value.AsBool(field); }
void ReadProfileKey(const Json& value, std::string& field) { field = value.AsText(field); }
void ReadProfileKey(const Json& value, PlainText& field) {
  field = PlainText(value.AsText(field.Raw()));
}

}  // namespace

int OwnAchievementLevel() {
  const auto* achievements = AchievementLevelingManager::Instance();
  return achievements ? achievements->CurrentLevelIndex() : 0;
}

Profile Profile::Decode(const Json& data) {
  Profile profile;
  ForEachProfileKey(profile,
                    [&](const char* key, auto& field) { ReadProfileKey(data[key], field); });
  return profile;
}

Json Profile::Encode() const {
  Json data;
  ForEachProfileKey(*this, [&](const char* key, const auto& field) { data.Set(key, field); });
  return data;
}

ProfileRef Profiles::AddProfile(int id, const ProfileRef& profile) {
  if (!profile) return nullptr;
  auto [known, isNew] = try_emplace(id, profile);
  if (!isNew) *known->second = *profile;
  return known->second;
}

ProfileRef Profiles::AddDecoded(const Json& data) {
  const auto profile = std::make_shared<Profile>(Profile::Decode(data));
  if (profile->ServerId != 0) return AddProfile(profile->ServerId, profile);
  Log::Warning("PROFILE: skipping a profile without an id");
  return nullptr;
}

void Profiles::Update(const Json& list) {
  for (const Json& data : list.Items()) AddDecoded(data);
}
