/*
 * Turns avatar indices into picture names and back, using the entries of the theme's avatar atlas.
 * Set-up picks the atlas first and then lists its pictures, and an index is a place in that list.
 * The player's choice is saved as an index in the profile and cached here as a name.
 * DefaultAvatarsHandler draws faces from the same list for members who chose none.
 */
#include "game/ui/avatars/AvatarManager.h"

#include <algorithm>
#include <map>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/ui/themes/GameColorTheme.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(AvatarManager, Component)

FILL_SLOTS { SocialSlots::getRandomName = &AvatarManager::getRandomName; }

std::string AvatarManager::getRandomName() {
  auto draw = [](const char* kind) {
    const Json& words = Resources::ReadJson("social/names.json")[kind];
    return words[Random::Looks().Next(static_cast<int>(words.Size()))].AsText();
  };
  // Drawn in a statement of its own because C++ doesn't fix the order in which arguments are
  // evaluated. With both draws inside Str, the same random sequence could give different names.
  const std::string adjective = draw("adjectives");
  return Str(adjective, " ", draw("nouns"));
}

void AvatarManager::InitSceneSingleton() {
  // First, because GetAvatarList builds its path from the atlas chosen here.
  GetGameAvatars();
  GetAvatarList();
}

void AvatarManager::GetGameAvatars() {
  const GameColorTheme* theme = GameColorTheme::currentGameColorTheme();
  if (!theme || theme->avatarsAtlas.empty()) {
    // avatarAtlas keeps its default, "avatars", so the list can still be filled.
    return Log::Error("No avatar atlas defined in GameColorTheme");
  }
  avatarAtlas = theme->avatarsAtlas;
}

void AvatarManager::GetAvatarList() {
  const Json& atlas = Resources::ReadJson(Str("art/", avatarAtlas, "/atlas.json"));
  for (const auto& [name, picture] : atlas.Entries()) {
    // An entry "3" of the atlas "avatars" becomes "avatars/3". "bigstar" is left out and takes up
    // no index. Saved profiles hold these indices, so changing the order of the entries changes
    // players' faces.
    if (name != "bigstar") avatarList.push_back(Str(avatarAtlas, "/", name));
  }
}

int AvatarManager::GetRandomIndexAvatar() const {
  return Random::Looks().Next(static_cast<int>(avatarList.size()));
}

std::string AvatarManager::GetSpriteFromIndex(int index) const {
  // Replaced before the range check, which would turn -1 into an empty name.
  if (index == kNotChosen) index = GetRandomIndexAvatar();
  if (index == kPhotograph) return kPhotographSprite;
  return index >= 0 && index < std::ssize(avatarList) ? avatarList[index] : "";
}

int AvatarManager::GetIndexFromSprite(const std::string& spriteName) const {
  if (spriteName == kPhotographSprite) return kPhotograph;
  auto found = std::ranges::find(avatarList, spriteName);
  // Index 0 is also the first picture, so the result doesn't tell an unknown name from that one.
  return found == avatarList.end() ? 0 : static_cast<int>(found - avatarList.begin());
}

const std::string& AvatarManager::PlayerAvatar() {
  if (playerAvatar.empty()) {
    // For a player who hasn't chosen, the random face is kept in playerAvatar, so it stays the
    // same on later calls. The draw is not written to the profile.
    playerAvatar = GetSpriteFromIndex(Player::Instance().properties.profile_avatar_id);
  }
  return playerAvatar;
}

void AvatarManager::SetPlayerAvatar(const std::string& spriteName) {
  // The profile stores the index, with -2 for the photograph.
  Player::Instance().properties.profile_avatar_id = GetIndexFromSprite(spriteName);
  Player::Instance().Save();
  playerAvatar = spriteName;
}

int DefaultAvatarsHandler::GetAvatarIdByPlayerId(const std::string& memberId) {
  // Static, so the faces outlast the AvatarManager of any one scene.
  static std::map<std::string, int> map;
  const AvatarManager* avatars = AvatarManager::Instance();
  const int drawn = avatars ? avatars->GetRandomIndexAvatar() : 0;
  // try_emplace keeps the first number: if 7 is drawn for a member and 12 on the next call, both
  // calls return 7. An empty id is not stored, so such members don't share a face.
  return memberId.empty() ? drawn : map.try_emplace(memberId, drawn).first->second;
}
