#pragma once
// Makes the store when it is first needed, in the layout that the knobs choose, and keeps it.
#include "game/app/singletons/SelfGeneratingSingleton.h"

class StoreRootOnDemand : public SelfGeneratingSingleton<StoreRootOnDemand> {
 public:
  // A list with one button to buy, rather than cards with a button each. Once the store is made it
  // keeps its layout, whatever the knobs say later.
  static bool UseOldStore();

  void OnCreated() override;

 private:
  static inline bool isOld_ = true;
  static inline Ref<StoreRootOnDemand> made_;
};
