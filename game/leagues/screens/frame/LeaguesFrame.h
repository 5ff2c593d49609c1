#pragma once
// The small parts around the views of "Leagues_Scene".
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class LeaguesUITabManager;

// Leads back to the lobby; the back key presses it.
class LeaguesUIHomeButton : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIHomeButton>& t);
  void OnBackButton();
};

// For views that want to explain themselves: <Button onClick="#Info.OnInfoClick(2)"/>
class LeaguesUIInfoButton : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIInfoButton>& t);
  void OnInfoClick(int infoSection);  // a tab of the rules
  void OnTiersClick();                // to the standings and tiers, and back
};

// Says whose club this is, or that there is none yet.
class LeaguesUIMainHeader : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIMainHeader>& t);
  Ref<Object> noGuildGroup, guildGroup;

  void OnLeaveGuildInitialClick();
  void OnGuildStandingsClick();

  void OnEnabled() override { OnDataUpdate(); }
  void OnStart() override;

 private:
  void OnDataUpdate();
};

// The screens of a player without a club. The tab of the invitations counts them.
class LeaguesUINoGuildContainer : public Component {
 public:
  static void Describe(ClassTable<LeaguesUINoGuildContainer>& t);
  Ref<LeaguesUITabManager> tabManager;
  Ref<Label> invitesTabLabel;
  Ref<Object> invitesCountGroup;

  void OnEnabled() override { OnDataUpdate(); }
  void OnStart() override;

 private:
  void OnDataUpdate();
};
