#pragma once
// Shows its object once a feature is open, or hides it then.
//   <FeatureCreeper featureName="DAILYGOALS"/>
//   <FeatureCreeper featureName="CLUBS" hidesInstead="true"/>       a padlock
#include <string>

#include "core/ClassTableFwd.h"
#include "game/ui/features/FeatureLockerConfig.h"
#include "runtime/scene/Component.h"

class FeatureCreeper : public Component {
 public:
  static void Describe(ClassTable<FeatureCreeper>& t);

  std::string featureName;
  bool hidesInstead = false;
  int unlockLevel = 0;        // 0: goes by what is known at the start; else waits for the data
  bool doNotDisable = false;  // only keeps track
  bool recursivelySetActive = true;

  void OnCreated() override;
  void OnStart() override;
  void FeatureCheck(bool init);
  bool IsUnlocked() const { return alreadyUnlocked; }

 private:
  void SetUp();
  void CheckLock();
  void Show(bool on);

  FeatureNames featureNameEnum = FeatureNames::NONE;
  bool alreadyUnlocked = false, hasSetUp = false;
};
