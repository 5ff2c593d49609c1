#pragma once
// The screen of a player as others know them: figures, wall, donors, friends and followers. It lies
// over any scene, and its back button leads to the profiles that were open before.
//
//   UIPlayerProfileHandler::ShowPlayerProfile(member->MemberId(), ProfileTab::Profile);
//
// Its parts redraw at kPlayerProfileUpdate from Instance()->currentProfile. When the server
// can't be reached it closes and says so.
#include <memory>
#include <string>

#include "game/app/bus/SocialNotices.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/lobby/links/NavigationTracker.h"
#include "game/social/graph/PlayerProfile.h"

class PlayerProfilePopupManager;
class ProfileScreenPages;
struct Notification;

class UIPlayerProfileHandler : public SceneSingleton<UIPlayerProfileHandler> {
 public:
  static void Describe(ClassTable<UIPlayerProfileHandler>& t);
  static constexpr Notice<> OnPlayerProfileUpdate = kPlayerProfileUpdate;

  static void ShowPlayerProfile(const std::string& memberId, ProfileTab tab = ProfileTab::Profile);
  static void ShowPlayerProfile(const PlayerMember& member) {
    ShowPlayerProfile(member.MemberId());
  }
  static PlayerProfilePopupManager* popUpManager();
  static bool IsOtherPlayerMode();
  static bool IsFollowing(const std::string& memberId);  // also a friend

  std::shared_ptr<PlayerProfile> currentProfile;  // none until it is known

  void LoadPlayerProfile(const std::string& memberId, ProfileTab tab);  // "" and "me": the player
  void Reload();  // asks for the same one again, if need be, and redraws
  void ClosePlayerProfile();
  void ShowNoConnectionPopUp();
  void GoBack();
  void OnTabSelected(int index);  // to come back to
  void UpdatePlayerProperties();  // the player has changed their name, town or face
  void CollectDonations() { Refresh(); }
  void ShowAndUpdateCurrency();
  void HideCurrencyStats();
  void UpdatePlayerStats();
  static void TrackWallPost(const std::string& memberId, const std::string& entryPoint);
  Object* GetProfileElement(const std::string& name) const;  // a part whose name has that in it

  void InitSceneSingleton() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void GetProfileResponse(bool success, const std::shared_ptr<PlayerProfile>& profile);
  void Refresh();
  Routine RefreshLater();
  void OnProfileResponse(const Notification& notice);
  void OnFollowsResponse(const Notification& notice);
  void OnBlockedResponse(const Notification& notice);
  void OnShowVipNotificationPopup(const Notification& notice);
  void OnMyProfileUpdateRecieved();

  Ref<PlayerProfilePopupManager> profilePopUpManager;
  Ref<ProfileScreenPages> pages;
  Ref<Object> currencyPlayerStats;
  NavigationTracker::Screen currentScreen;
  std::string memberId_;  // the member to show
};
