#include "game/ui/features/FeatureCreeper.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(FeatureCreeper, Component)

void FeatureCreeper::Describe(ClassTable<FeatureCreeper>& t) {
  t.Field("featureName", &FeatureCreeper::featureName);
  t.Field("hidesInstead", &FeatureCreeper::hidesInstead);
  t.Field("unlockLevel", &FeatureCreeper::unlockLevel);
  t.Field("doNotDisable", &FeatureCreeper::doNotDisable);
  t.Field("recursivelySetActive", &FeatureCreeper::recursivelySetActive);
}

void FeatureCreeper::OnCreated() {
  FeatureLocker::CheckFeatureCreepers().Add(this, [this](bool init) { FeatureCheck(init); });
}

void FeatureCreeper::OnStart() {
  if (unlockLevel == 0) FeatureCheck(true);
}

void FeatureCreeper::FeatureCheck(bool init) {
  if (init && !hasSetUp) SetUp();
  if (hasSetUp) CheckLock();
}

void FeatureCreeper::SetUp() {
  featureNameEnum = FeatureLockerConfig::TranslateStringToFeatureName(featureName);
  hasSetUp = FeatureLocker::FeatureExists(featureNameEnum);
  if (hasSetUp) return;
  Log::Warning(Str(Name(), "'s bound featureName (", EnumName(featureNameEnum),
                   ") was not found in the FeatureLocker. Disabling the FeatureCreeper if NONE, "
                   "destroying object if something other than NONE"));
  Owner()->Destroy();  // NONE always exists
}

void FeatureCreeper::CheckLock() {
  if (alreadyUnlocked) return;
  alreadyUnlocked = FeatureLocker::IsFeatureUnlocked(featureNameEnum);
  if (alreadyUnlocked) FeatureLocker::CheckFeatureCreepers().Remove(this);
  if (!doNotDisable) Show(alreadyUnlocked != hidesInstead);
}

void FeatureCreeper::Show(bool on) {
  if (recursivelySetActive)
    Owner()->SetActiveWithChildren(on);
  else
    SetActive(on);
}
