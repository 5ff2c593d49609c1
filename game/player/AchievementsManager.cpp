/*
 * Turns an achievement's name into the text configured for it.
 */
#include "game/player/AchievementsManager.h"

#include "game/app/config/AppConfigs.h"

std::string AchievementsManager::Id(const char* name) {
  return AppConfigs::Get().achievementsConfig[name].AsText();
}
