#pragma once
// The screens of one's club, with a row of tabs for its leaders and one for everybody else.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class LeaguesUITabManager;

class LeaguesUIHasGuildContainer : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIHasGuildContainer>& t);
  std::vector<Ref<Object>> masterOrOfficerOnlyObjects, regularOnlyObjects;
  Ref<LeaguesUITabManager> normalTabManager, officerTabManager;  // they keep the same tab
  Ref<Label> officersMemberTabLabel;
  std::vector<Ref<Label>> chatTabsLabels;  // one a row
  bool countChats = false;                 // on these labels

  LeaguesUITabManager* GetTabManager() const;  // the player's
  void ResetContainerTabs() { SetContainerTab(0); }
  void SetContainerTab(int index);

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void OnDataUpdate();
  void OnMyGuildChatUpdate();
};

// Shows its target to leaders and co-leaders alone.
class HideOrShowBasedOnLeagueLeader : public Component {
 public:
  static void Describe(ClassTable<HideOrShowBasedOnLeagueLeader>& t);
  Ref<Object> target;

  void OnCreated() override;
  void OnEnabled() override { Toggle(); }

 private:
  void Toggle();
};
