#pragma once
// The window of one club event: its stages, their rewards, and the way to its machine.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

struct LeagueEvent;

class LeaguesUIEventDetails : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIEventDetails>& t);
  void Show(const LeagueEvent* event);
};
