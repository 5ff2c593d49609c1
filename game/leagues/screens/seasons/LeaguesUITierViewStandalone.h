#pragma once
// The clubs of one tier, with the way to the tiers above and below.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Button;
class LeaguesUIGuildListView;
class LeaguesUIGuildTierDisplay;

class LeaguesUITierViewStandalone : public Component {
 public:
  static void Describe(ClassTable<LeaguesUITierViewStandalone>& t);
  Ref<LeaguesUIGuildTierDisplay> tierDisplay;
  Ref<LeaguesUIGuildListView> listView;
  Ref<Button> prev, next;

  void Setup(int tier);
  void Step(int by);  // 1 is one tier down

 private:
  int curr_tier = 0;
  bool hasAnswer = false;  // without one the tier is asked for again
};
