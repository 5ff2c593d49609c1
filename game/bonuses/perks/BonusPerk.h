#pragma once
// The schedule of bonus-perk levels. It follows the player only when it is refreshed.
#include "runtime/scene/Signal.h"

class BonusPerk {
 public:
  static void Init();
  static void Refresh();
  static int GetNextBonusPerkLevel();
  static void ConfirmGranted();
  static void CheckBonusPerkReward();
  static Signal<int>& OnNextBonusPerkLevelChanged();

 private:
  static void UpdatePlayerLevel();

  static inline bool _inited = false;
  static inline bool _bonusReadyToCollect = false;  // the player has come to the announced level
  static inline int _bonusLevel = 0, _lastPlayerLevel = 0;
};
