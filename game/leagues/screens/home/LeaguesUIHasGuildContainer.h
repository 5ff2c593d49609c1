#pragma once
// The screens of one's club, with a row of tabs for its leaders and one for everybody else.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class LeaguesUITabManager;

class LeaguesUIHasGuildContainer : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIHasGuildContainer>& t);
  Ref<LeaguesUITabManager> normalTabManager, officerTabManager;

  void ResetContainerTabs() { SetContainerTab(0); }
  void SetContainerTab(int index);
};
