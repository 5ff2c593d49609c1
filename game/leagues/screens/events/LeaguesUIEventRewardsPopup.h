#pragma once
// What the club's events have earned and the player hasn't collected, paid in one go.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class LeaguesUIEventRewardsPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIEventRewardsPopup>& t);
  void Show();  // nothing without rewards
};
