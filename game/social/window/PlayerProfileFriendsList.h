#pragma once
// The tab of friends in the profile window: those who are online now.
#include <vector>

#include "game/social/profiles/Profile.h"
#include "game/ui/lists/UIListViewController.h"

class Label;
class PlayerProfileWindow;

class PlayerProfileFriendsList : public UIListViewController {
 public:
  static void Describe(ClassTable<PlayerProfileFriendsList>& t);
  void OnInviteFriendsClicked();

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void SetupGridItem(int i) override;
  void Fill();
  void OnFacebookPluginUpdate();

  Ref<PlayerProfileWindow> playerProfileWindow;
  Ref<Object> inviteFriendsGridItem;  // until the player has connected
  Ref<Object> nobody;
  Ref<Label> nobodyText;
  std::vector<ProfileRef> retrievedPlayers;
};
