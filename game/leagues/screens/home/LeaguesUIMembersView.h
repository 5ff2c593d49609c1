#pragma once
// The members of a club, with what its leaders may do to them; also last season's best.
#include "game/leagues/model/Guild.h"
#include "game/ui/lists/UIListViewController.h"

class LeaguesUIMembersView : public UIListViewController {
 public:
  static void Describe(ClassTable<LeaguesUIMembersView>& t);
  bool showRequestsLeadersOptions = true, myMainGuildView = true, MVPsView = false;

  void Refresh(int guildId);  // -1: the player's. A hidden view waits until it is shown.

 private:
  int currentGuildId = -1;
};

class LeaguesUIRemovePlayerConfirmDialog : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIRemovePlayerConfirmDialog>& t);
  void ShowDialog(const GuildMemberRef& member);
};
