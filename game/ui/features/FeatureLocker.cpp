#include "game/ui/features/FeatureLocker.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/windows/Monolith.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(FeatureLocker, Component)

void FeatureLocker::Describe(ClassTable<FeatureLocker>& t) {
  t.Call(kDataReady, &FeatureLocker::OnDataReady).Call(kLevelUp, &FeatureLocker::OnLevelUp);
  t.Call(kPurchaseCompleted, &FeatureLocker::OnPurchaseCompleted);
}

// The spin controller asks from below.
FILL_SLOTS {
  FeatureLockSlots::IsGameFeatureUnlocked = [](const char* name) {
    auto feature = ParseEnum<GameFeature>(name);
    return !feature || FeatureLocker::IsGameFeatureUnlocked(*feature);
  };
}

static std::string KeyOf(FeatureNames feature) { return EnumName(feature) + "_Locked"; }

Signal<bool>& FeatureLocker::CheckFeatureCreepers() {
  static Signal<bool> signal;
  return signal;
}

FeatureLocker* FeatureLocker::Instance() {
  return Monolith::Instance() ? SceneSingleton::Instance() : nullptr;
}

void FeatureLocker::InitSceneSingleton() {
  features_ = FeatureLockerConfig::Load();
  NotificationCenter::AddObserver(this, {kDataReady, kLevelUp, kPurchaseCompleted});
  Scenes::OnLoaded().Add(this, [this](const std::string&) {
    CheckFeatureStates();
    TryShowingUnlockPopups();
  });
}

// --- the answers

LockedFeature* FeatureLocker::GetFeatureFromName(FeatureNames featureName) {
  for (LockedFeature& feature : features_) {
    if (feature.featureNameEnum == featureName) return &feature;
  }
  return nullptr;
}

bool FeatureLocker::ExistsHere(const LockedFeature& feature) {
  const auto& locked = feature.lockedPlatformList;
  return feature.enabled &&
         std::find(locked.begin(), locked.end(), Device::Platform()) == locked.end();
}

bool FeatureLocker::IsFeatureUnlocked(FeatureNames featureName, int defaultUnlockLevel,
                                      bool forceDefaultUnlockLevel) {
  if (featureName == FeatureNames::NONE) return true;
  FeatureLocker* locker = Instance();
  LockedFeature* feature = locker ? locker->GetFeatureFromName(featureName) : nullptr;
  if (!feature) return false;
  if (forceDefaultUnlockLevel) feature->unlockLevel = defaultUnlockLevel;
  if (!ExistsHere(*feature)) return false;
  if (feature->persistPreviouslyUnlocked && WasFeatureUnlockedPreviously(featureName)) return true;
  bool level = Player::Instance().level() >= feature->unlockLevel;
  bool purchase = !feature->purchaseRequired || PlayerIsPurchaser();
  bool open =
      feature->purchaseLogic == PurchaseRequiredLogic::OR ? level || purchase : level && purchase;
  Preferences::Set(KeyOf(featureName), open ? 1 : 0);
  return open;
}

bool FeatureLocker::IsFeatureUnlocked(std::string_view featureName, int defaultUnlockLevel) {
  return IsFeatureUnlocked(FeatureLockerConfig::TranslateStringToFeatureName(featureName),
                           defaultUnlockLevel);
}

bool FeatureLocker::FeatureCanBeShown(FeatureNames featureName) {
  FeatureLocker* locker = Instance();
  const LockedFeature* feature = locker ? locker->GetFeatureFromName(featureName) : nullptr;
  return feature && ExistsHere(*feature);
}

bool FeatureLocker::FeatureExists(FeatureNames featureName) {
  FeatureLocker* locker = Instance();
  return featureName == FeatureNames::NONE || (locker && locker->HasFeature(featureName));
}

bool FeatureLocker::FeatureExists(std::string_view featureName) {
  return FeatureExists(FeatureLockerConfig::TranslateStringToFeatureName(featureName));
}

bool FeatureLocker::WasFeatureUnlockedPreviously(FeatureNames featureName) {
  return Preferences::GetInt(KeyOf(featureName)) == 1;
}

bool FeatureLocker::PlayerIsPurchaser() { return Player::Instance().total_purchased > 0; }

bool FeatureLocker::IsGameFeatureUnlocked(GameFeature feature) {
  GameFeatureLocker* locker = GameFeatures();
  return !locker || locker->IsFeatureUnlocked(feature);
}

GameFeatureLocker* FeatureLocker::GameFeatures() {
  FeatureLocker* locker = Instance();
  return locker ? &locker->gameFeatureLocker_ : nullptr;
}

// --- what has changed

void FeatureLocker::OnDataReady() {
  UpdateFeatureStates();
  CheckFeatureCreepers().Emit(true);
}

void FeatureLocker::CheckAll() {
  CheckFeatureStates();
  TryShowingUnlockPopups();
  CheckFeatureCreepers().Emit(false);
}

void FeatureLocker::UpdateFeatureStates() {
  for (const LockedFeature& feature : features_) {
    FeatureUnlockedStates[feature.featureNameEnum] = IsFeatureUnlocked(feature.featureNameEnum);
  }
}

void FeatureLocker::CheckFeatureStates() {
  std::map<FeatureNames, bool> before = FeatureUnlockedStates;
  UpdateFeatureStates();
  for (const auto& [feature, wasOpen] : before) {
    bool isListed = std::find(recentlyUnlocked_.begin(), recentlyUnlocked_.end(), feature) !=
                    recentlyUnlocked_.end();
    if (!wasOpen && FeatureUnlockedStates[feature] && !isListed)
      recentlyUnlocked_.push_back(feature);
  }
}

void FeatureLocker::TryShowingUnlockPopups() {
  if (GameLevelLoadLogic::InLobby()) recentlyUnlocked_.clear();
}
