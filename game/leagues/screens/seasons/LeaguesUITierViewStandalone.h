#pragma once
// The clubs of one tier, with the way to the tiers above and below.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class LeaguesUITierViewStandalone : public Component {
 public:
  static void Describe(ClassTable<LeaguesUITierViewStandalone>& t);
  void Setup(int tier);
};
