#pragma once
// Asks before the player leaves a club, for good or for another one. LeaguesManager's
// OnLeaveGuildClicked brings it, and goes on from its answer.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class LeaguesUILeaveGuildConfirmDialog : public Component {
 public:
  static void Describe(ClassTable<LeaguesUILeaveGuildConfirmDialog>& t);
  void Show(bool isJoiningNewGuild);
};
