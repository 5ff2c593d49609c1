#pragma once
// From when on each feature is open: assets/config/<variant>/features.json.
#include <string>
#include <string_view>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"

NAMED_ENUM(FeatureNames, NONE = 0, ADS = 1, MORE_GAMES_BONUS = 2, CLUBS = 3, DAILYGOALS = 4,
           TWINVALE = 5, LARKHOLM_CHALLENGE = 6, HIGH_ROLLER_BUTTON = 7, MORE_GAMES_LOGIN = 8,
           REMOVE_ADS = 9, SECRET_GIFT = 10, REVIEW_PROMPT_C = 11, AMBASSADOR_PROGRAM = 13,
           CLUB_CHALLENGES = 14, HOUSE_PRIZE = 15, FEATURE_PERK_BANNER = 16, RELEASE_EVENTS = 17,
           BYOC_TOURNEY_JACKPOT = 18, LEAGUES = 19, FRIENDSHIP_PRIZE = 20, PLAYER_PROFILE = 21,
           SPINATHON = 23, COMPS = 24, ADVENTURE_MODE = 25, LEAGUE_EXCLUSIVE = 26, FREE_TIME = 27,
           PLAYER_LEVEL_STAR_JACKPOT = 28)

// How the level and the purchase combine.
NAMED_ENUM(PurchaseRequiredLogic, AND = 0, OR = 1)

struct LockedFeature {
  static void Describe(ClassTable<LockedFeature>& t);

  FeatureNames featureNameEnum = FeatureNames::NONE;
  bool enabled = true;  // else it is never open and never shown
  int unlockLevel = 0;
  PurchaseRequiredLogic purchaseLogic = PurchaseRequiredLogic::AND;
  bool purchaseRequired = false;
  bool persistPreviouslyUnlocked = false;       // once open, always open
  std::vector<std::string> lockedPlatformList;  // where it doesn't exist
};

namespace FeatureLockerConfig {
inline constexpr int milestoneStartLevel = 15, milestoneLevelGap = 10;
std::vector<LockedFeature> Load();
// "DAILYGOALS", "HOUSE PRIZE"; NONE, which is always open, for anything unknown.
FeatureNames TranslateStringToFeatureName(std::string_view text);
std::vector<std::string> GetFeaturesAsTsv(const std::vector<LockedFeature>& featureList);
}  // namespace FeatureLockerConfig
