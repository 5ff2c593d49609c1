#pragma once
// The members of a club, with what its leaders may do to them; also last season's best. The list
// stands ready in a template, 1260 wide, of which a window sets the height and the two switches:
//
//   <Object name="Members" base="leagues/Members"><ScrollView size="1260 624"/></Object>
//   members->Refresh(club->ServerId);
//
// Only the player's own club shows join requests and the leaders' buttons.
#include "game/leagues/model/Guild.h"
#include "game/ui/lists/UIListViewController.h"

class Label;

class LeaguesUIMembersView : public UIListViewController {
 public:
  static void Describe(ClassTable<LeaguesUIMembersView>& t);
  Ref<Label> clubMemberCountText;          // may be missing; it is filled while the list is hidden
  bool showRequestsLeadersOptions = true;  // off for good once another club was shown
  bool myMainGuildView = true;             // the tab of one's own club, not a window's list
  bool MVPsView = false;                   // last season's best, whatever the club

  void Refresh(int guildId);  // -1: the player's. A hidden view waits until it is shown.
  void Redraw();              // the same club
  GuildRef CurrentGuild() const;

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void ShowCount(const Guild& club);
  void OnMemberClickedCallback(int memberId);
  void SetupGridItem(int i) override;

  int currentGuildId = -1;
  int curr_invites = 0;  // the join requests, which stand first
};

// Asks before somebody is removed: a popup of the leagues' scene.
class LeaguesUIRemovePlayerConfirmDialog : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIRemovePlayerConfirmDialog>& t);
  void ShowDialog(const GuildMemberRef& member);
};
