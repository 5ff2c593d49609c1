#pragma once
// The faces that players choose from. An avatar index is a place in the variant's avatar atlas, the
// same for profiles, clubs and the social layer; a picture's name is whole: "avatars/3".
#include <string>
#include <vector>

#include "game/app/singletons/SceneSingleton.h"

class AvatarManager : public SceneSingleton<AvatarManager> {
 public:
  static constexpr int kNotChosen = -1, kPhotograph = -2;
  static constexpr const char* kPhotographSprite = "facebook";

  static std::string getRandomName();  // "Lucky Llama"

  int GetRandomIndexAvatar() const;
  std::string GetSpriteFromIndex(int index) const;  // a random one for kNotChosen; empty for none
  int GetIndexFromSprite(const std::string& spriteName) const;  // 0 for an unknown one
  const std::string& PlayerAvatar();
  void SetPlayerAvatar(const std::string& spriteName);  // and saves the player
  const std::vector<std::string>& AvatarList() const { return avatarList; }
  bool IsReady() const { return !avatarList.empty(); }

  void InitSceneSingleton() override;

 private:
  void GetGameAvatars();
  void GetAvatarList();

  std::string avatarAtlas = "avatars";
  std::vector<std::string> avatarList;
  std::string playerAvatar;
};

// A member without a chosen face keeps one random face for as long as the game runs.
struct DefaultAvatarsHandler {
  static int GetAvatarIdByPlayerId(const std::string& memberId);  // without an id, a new one
};
