#pragma once
// What the services are told of this kind of game.
#include <string>

namespace SlotsGeneralSettings {
inline std::string GameName;
inline constexpr int GamesToShowAds = 60;
inline constexpr int VungleReward = 30;
}  // namespace SlotsGeneralSettings
