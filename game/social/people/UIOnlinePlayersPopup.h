#pragma once
// The people whom the player may meet: the members of the club, all who are online, and the VIPs
// among them. A tap leads to the profile window, which comes back here when it closes.
#include "game/social/people/PlayerGridItem.h"

class UIOnlinePlayersPopup : public Component {
 public:
  static void Describe(ClassTable<UIOnlinePlayersPopup>& t);
  static constexpr int guild_members = 0, tab_all = 1, tab_vip = 2;
  Ref<Object> inviteFriendsGridItem, joinClubButton;

  void OnTabEnabled(int tab);
  void OnInviteFriendsClicked();
  void ClickJoinClub();

  void OnEnabled() override;

 private:
  void ShowMembers();
  void SetupGridItem(Object* row, int index);
  void OnFacebookPluginUpdate();

  int selectedTab = guild_members;
  std::vector<ProfileRef> retrievedPlayers;  // one of the two is empty
  std::vector<GuildMemberRef> retrievedMembers;
};

class OnlinePlayerGridItem : public PlayerGridItem {
 public:
  static void Describe(ClassTable<OnlinePlayerGridItem>& t);
  Ref<Object> vipStatusContainer, noClubIndicator;

 protected:
  void UpdateMoreFromProfile() override;
};
