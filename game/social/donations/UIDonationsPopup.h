#pragma once
// The window in which the player chooses whom to support: the club's members, those who gave to the
// player, and those who are online. A tap on the one whom the player supports ends it.
#include <vector>

#include "game/app/bus/Notice.h"
#include "game/social/profiles/Profile.h"
#include "runtime/scene/Component.h"

class Label;

class UIDonationsPopup : public Component {
 public:
  static void Describe(ClassTable<UIDonationsPopup>& t);
  static constexpr Notice<> CLOSED{"OnUIDonationsPopupClosed"};  // by its close button

  Ref<Object> joinClub, infoPage, inviteFriends;
  Ref<Object> info_vip_varying_amount;  // where limits depend on the donee's level too
  Ref<Label> info_vip_and_donation_amount, info_percent_donation_explanation;

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  enum Tab { tab_clubMembers, tab_donors, tab_online, tab_info };

  void OnTabEnabled(int tab);
  void ListPlayers(int tab);
  void SetupGridItem(Object* row, int index);
  void OnPlayerClicked(const ProfileRef& profile);
  void OnNewDonationSelected();
  void OnCloseClicked();
  void UpdateInfoText();
  void UpdateDoneeText();
  void ClickJoinClub();
  void OnInviteFriendsClicked();

  std::vector<ProfileRef> retrievedPlayers;
  int chosenTab_ = tab_clubMembers;
  bool enteringLeagues = false;
};
