#pragma once
// Achievements of the platform, by their ids in the game's configuration. The game tells when one
// is earned; no platform that it runs on shows them.
#include <string>

#include "core/Slot.h"

class AchievementsManager {
 public:
  static std::string SLOTS_COLLECT_DAILY_BONUS() { return Id("SLOTS_COLLECT_DAILY_BONUS"); }
  static std::string SLOTS_MAX_BET() { return Id("SLOTS_MAX_BET"); }
  static std::string SLOTS_10_SPINS() { return Id("SLOTS_10_SPINS"); }
  static std::string SLOTS_BIG_WIN() { return Id("SLOTS_BIG_WIN"); }
  static std::string SLOTS_REACH_LEVEL_7() { return Id("SLOTS_REACH_LEVEL_7"); }

  static void DisplayAchievements() {}
  static void UnlockAchievement(const std::string& achievementId) { TellPlatform(achievementId); }
  static inline constinit Slot<void(const std::string& achievementId)> TellPlatform{[](auto) {}};

 private:
  static std::string Id(const char* name);
};
