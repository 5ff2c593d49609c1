#pragma once
// The pictures and names of the levels' rewards and stars, for all screens that show them.
#include <string>

#include "game/bonuses/levels/PlayerLevelUpEconomy.h"

namespace LevelRewardLooks {
std::string Icon(LevelUpRewardType kind);
std::string LongName(LevelUpRewardType kind);
std::string ShortName(LevelUpRewardType kind);

std::string Star(StarRewardType star);
std::string StarOfLevel(int level);      // without the star jackpot all stars are golden
std::string Slice(StarRewardType star);  // on the wheel
std::string JackpotName(StarRewardType star);

std::string Amount(const Decimal& amount);
}  // namespace LevelRewardLooks
