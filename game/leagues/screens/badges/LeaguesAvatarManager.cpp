#include "game/leagues/screens/badges/LeaguesAvatarManager.h"

#include "core/Random.h"
#include "core/Text.h"

static constexpr std::string_view kPrefix = "leagues/club-";

static int RandomAvatar() { return Random::Looks().Next(LeaguesUIGuildAvatarHandler::kAvatars); }

std::string LeaguesUIGuildAvatarHandler::GetGuildSpriteByID(int id) {
  return Str(kPrefix, id == -1 ? RandomAvatar() : id >= 0 && id < kAvatars ? id : 0);
}

std::string LeaguesUIGuildAvatarHandler::GroundOf(const std::string& avatar) {
  return Replace(avatar, kPrefix, "leagues/field-");
}

int LeaguesUIGuildAvatarHandler::GetIDByAvatarSprite(std::string_view picture,
                                                     bool randomIfNotFound) {
  if (picture.starts_with(kPrefix)) {
    if (auto id = ParseInt(picture.substr(kPrefix.size())); id && *id < kAvatars) return *id;
  }
  return randomIfNotFound ? RandomAvatar() : 0;
}
