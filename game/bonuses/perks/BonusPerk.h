#pragma once
// The next level that brings a free perk, for all who tell the player of it.
#include "runtime/scene/Signal.h"

class BonusPerk {
 public:
  static void Refresh();
  static int GetNextBonusPerkLevel();
  static void ConfirmGranted();
  static Signal<int>& OnNextBonusPerkLevelChanged();

 private:
  static inline bool _bonusReadyToCollect = false;  // the player has come to the announced level
  static inline int _bonusLevel = 0, _lastPlayerLevel = 0;
};
