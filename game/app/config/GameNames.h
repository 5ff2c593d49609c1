#pragma once
// The variants of the game and the editions of the variant Canopex. Both are stored by value and
// matched by name in settings.
#include <string>

#include "core/Enum.h"

namespace GlobalGameNames {
NAMED_ENUM(GameNames, Harrowgate = 0, Mirelane = 1, Quillfen = 2, Velmora = 3, Canopex = 4,
           Drosshal = 6, Thornquay = 8, Brisvane = 9, Coldrake = 10, Sandmire = 11, Fallowdon = 12,
           Oakhavel = 13)
inline GameNames currentGame = GameNames::Canopex;
}  // namespace GlobalGameNames

namespace CanopexGames {
NAMED_ENUM(GameNames, None, Pellwick, Skarnholt, Twinvale, Auremont, Lindqvast, Hollowmere,
           Ferrowind, Emberlis, Cindervane, Kellamount, Larkholm, Grellshaw, Ambercoft, Marlowgrave)
inline GameNames currentGame = GameNames::Skarnholt;  // counts only while the variant is Canopex
inline bool IsPlaying(GameNames edition) {
  return GlobalGameNames::currentGame == GlobalGameNames::GameNames::Canopex &&
         currentGame == edition;
}
}  // namespace CanopexGames

// Under which files keep what differs between the games: that of the edition, where there is one.
inline std::string CurrentGameName() {
  return GlobalGameNames::currentGame == GlobalGameNames::GameNames::Canopex
             ? EnumName(CanopexGames::currentGame)
             : EnumName(GlobalGameNames::currentGame);
}
