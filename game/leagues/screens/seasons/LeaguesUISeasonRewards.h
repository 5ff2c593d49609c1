#pragma once
// The end of a season: the club's rank, the player's reward, and the best of the members.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class LeaguesUISeasonRewards : public Component {
 public:
  static void Describe(ClassTable<LeaguesUISeasonRewards>& t);
  void Show();  // nothing while it is showing
};
