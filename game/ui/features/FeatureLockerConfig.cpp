#include "game/ui/features/FeatureLockerConfig.h"

#include "core/ClassTable.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/JsonRecord.h"
#include "runtime/Resources.h"

REGISTER_CLASS(LockedFeature)

void LockedFeature::Describe(ClassTable<LockedFeature>& t) {
  t.Field("name", &LockedFeature::featureNameEnum).Field("enabled", &LockedFeature::enabled);
  t.Field("unlockLevel", &LockedFeature::unlockLevel);
  t.Field("purchaseLogic", &LockedFeature::purchaseLogic);
  t.Field("purchaseRequired", &LockedFeature::purchaseRequired);
  t.Field("persistPreviouslyUnlocked", &LockedFeature::persistPreviouslyUnlocked);
  t.Field("lockedPlatforms", &LockedFeature::lockedPlatformList);
}

std::vector<LockedFeature> FeatureLockerConfig::Load() {
  std::vector<LockedFeature> features;
  const std::string& variant = AppConfigs::Get().appConfig.gamePathName;
  for (const Json& entry : Resources::ReadJson(Str("config/", variant, "/features.json")).Items()) {
    JsonRecord::Read(features.emplace_back(), entry);
  }
  return features;
}

FeatureNames FeatureLockerConfig::TranslateStringToFeatureName(std::string_view text) {
  return ParseEnum<FeatureNames>(Replace(text, " ", "_")).value_or(FeatureNames::NONE);
}

std::vector<std::string> FeatureLockerConfig::GetFeaturesAsTsv(
    const std::vector<LockedFeature>& featureList) {
  std::vector<std::string> rows{
      "Enum\tName\tEnabled\tUnlock Level\tPurchase Logic\tPurchase Required\tPersist Unlocked\t"
      "Locked Platforms"};
  for (const LockedFeature& feature : featureList) {
    std::string row =
        Str(static_cast<int>(feature.featureNameEnum), "\t", EnumName(feature.featureNameEnum),
            "\t", feature.enabled, "\t", feature.unlockLevel, "\t", EnumName(feature.purchaseLogic),
            "\t", feature.purchaseRequired, "\t", feature.persistPreviouslyUnlocked, "\t");
    for (const std::string& platform : feature.lockedPlatformList) row += platform + ",";
    rows.push_back(std::move(row));
  }
  return rows;
}
