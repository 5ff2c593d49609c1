#pragma once
// What the services are told of this kind of game.
#include <string>

#include "game/player/QReelsDataHandler.h"

namespace SlotsGeneralSettings {
inline std::string GameName;
inline constexpr int GamesToShowAds = 60;
inline constexpr int VungleReward = 30;
inline std::string PlayerCurrencies() { return QReelsDataHandler::getPlayerVirtualCurrencies(); }
}  // namespace SlotsGeneralSettings
