#pragma once
// What a screen may close for a while, whatever the player's level: a challenge runs without
// jackpots and tournaments. Everything is open at the start.
#include <set>

#include "core/Enum.h"

NAMED_ENUM(GameFeature, HOUSE_PRIZE, BYOC_TOURNEY, PROGRESSIVE_JACKPOT, RNG_EFFECTS, DONATIONS,
           GAME_EVENT, TWINVALE, LEAGUE_EVENTS)

class GameFeatureLocker {
 public:
  bool IsFeatureUnlocked(GameFeature feature) const { return !locked_.contains(feature); }
  void LockFeature(GameFeature feature) { locked_.insert(feature); }
  void UnlockFeature(GameFeature feature) { locked_.erase(feature); }
  void UnlockAllFeatures() { locked_.clear(); }

 private:
  std::set<GameFeature> locked_;
};
