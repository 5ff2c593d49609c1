#pragma once
// The pictures of clubs, by their avatar's number. Members' faces are AvatarSlotCanvas's.
#include <string>
#include <string_view>

class LeaguesUIGuildAvatarHandler {
 public:
  static constexpr int kAvatars = 24;                      // in art/leagues
  static std::string GetGuildSpriteByID(int id);           // -1: a random one
  static std::string GroundOf(const std::string& avatar);  // a card in that picture's colours
  // 0 for a picture that isn't a club's, or a random one where that is wanted.
  static int GetIDByAvatarSprite(std::string_view picture, bool randomIfNotFound = false);
};
