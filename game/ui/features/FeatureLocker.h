#pragma once
// Answers whether a feature is open to the player: by level, purchases and platform.
//
//   if (FeatureLocker::IsFeatureUnlocked(FeatureNames::CLUBS, 12)) ...
//
// Objects that show or hide with a feature carry a FeatureCreeper. Lives on the persistent root.
#include <map>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/ui/features/FeatureLockerConfig.h"
#include "game/ui/features/GameFeatureLocker.h"
#include "runtime/scene/Signal.h"

class FeatureLocker : public SceneSingleton<FeatureLocker> {
 public:
  static void Describe(ClassTable<FeatureLocker>& t);
  static FeatureLocker* Instance();  // makes the persistent root when needed

  // A forced level stays the feature's own from then on.
  static bool IsFeatureUnlocked(FeatureNames featureName, int defaultUnlockLevel = 0,
                                bool forceDefaultUnlockLevel = false);
  static bool IsFeatureUnlocked(std::string_view featureName, int defaultUnlockLevel = 0);
  static bool FeatureCanBeShown(FeatureNames featureName);  // level and purchases don't matter
  static bool FeatureExists(FeatureNames featureName);
  static bool FeatureExists(std::string_view featureName);
  static bool WasFeatureUnlockedPreviously(FeatureNames featureName);
  static bool PlayerIsPurchaser();

  static bool IsGameFeatureUnlocked(GameFeature feature);
  static GameFeatureLocker* GameFeatures();

  // Each time the answers may have changed; true when the data came anew.
  static Signal<bool>& CheckFeatureCreepers();

  LockedFeature* GetFeatureFromName(FeatureNames featureName);  // none when it isn't configured
  bool HasFeature(FeatureNames feature) { return GetFeatureFromName(feature) != nullptr; }
  const std::vector<LockedFeature>& FeatureList() const { return features_; }
  void SetFeatureList(std::vector<LockedFeature> features) { features_ = std::move(features); }
  const std::vector<FeatureNames>& RecentlyUnlockedFeatures() const { return recentlyUnlocked_; }

  void InitSceneSingleton() override;
  void OnDataReady();
  void OnLevelUp() { CheckAll(); }
  void OnPurchaseCompleted() { CheckAll(); }

 private:
  static bool ExistsHere(const LockedFeature& feature);
  void CheckAll();
  void UpdateFeatureStates();
  void CheckFeatureStates();
  void TryShowingUnlockPopups();  // no feature has one: in the lobby the news is simply over

  std::vector<LockedFeature> features_;
  std::map<FeatureNames, bool> FeatureUnlockedStates;  // at the last check
  std::vector<FeatureNames> recentlyUnlocked_;
  GameFeatureLocker gameFeatureLocker_;
};
