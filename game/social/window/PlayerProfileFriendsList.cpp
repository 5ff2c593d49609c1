/*
 * Fills the friends tab from the profiles manager's "friends" list of online players and hands
 * each row to a grid item. Enabling draws what is already held, then asks for a newer list and
 * draws again when the answer comes. Fill also runs after a Facebook plugin update, so it has to
 * start cleanly each time.
 */
#include "game/social/window/PlayerProfileFriendsList.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/people/PlayerGridItem.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/social/window/PlayerProfileWindow.h"
#include "game/tracking/TrackingComponent.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(PlayerProfileFriendsList, UIListViewController)
void PlayerProfileFriendsList::Describe(ClassTable<PlayerProfileFriendsList>& t) {
  using L = PlayerProfileFriendsList;
  t.Field("playerProfileWindow", &L::playerProfileWindow);
  t.Field("inviteFriendsGridItem", &L::inviteFriendsGridItem);
  t.Field("nobody", &L::nobody).Field("nobodyText", &L::nobodyText);
  t.Call("OnInviteFriendsClicked", &L::OnInviteFriendsClicked);
  t.Call(FacebookPlugin::OnFacebookPluginUpdate, &L::OnFacebookPluginUpdate);
}

static constexpr auto kConnect = FacebookPlugin::FBTasks::TASK_LOGIN;

static bool HasFriends() {
  return SocialManager::Instance()->FriendsCount() > 0 || !FacebookPlugin::userFriendsIds().empty();
}

void PlayerProfileFriendsList::OnCreated() {
  // The list's waiting state is shown by the whole window, through the same ShowLoading that the
  // card uses.
  OnToggleLoadingUI = [this](bool loading) { playerProfileWindow->ShowLoading(loading); };
}

void PlayerProfileFriendsList::OnEnabled() {
  Fill();
  // The lists are as old as the lobby's last question.
  ProfilesManager::PROFILES()->GetOnlinePlayers(
      [self = Ref<PlayerProfileFriendsList>(this)] {
        // The answer may come after the tab was closed or destroyed, hence both tests.
        if (self && self->IsActive()) self->Fill();
      },
      FacebookPlugin::userFriendsIds());
}

void PlayerProfileFriendsList::Fill() {
  retrievedPlayers = ProfilesManager::PROFILES()->GetOnlinePlayersList("friends");
  curr_total = static_cast<int>(retrievedPlayers.size());
  inviteFriendsGridItem->SetActive(FacebookPlugin::TaskAvailable(kConnect));
  nobody->SetActive(curr_total == 0);
  nobodyText->SetKey(HasFriends() ? "profile_friends_none" : "profile_none_Friends");
  // A build begun for the former list has to end first, since SetupGridItem reads retrievedPlayers
  // by index.
  StopBuilding();
  UpdateMembersGrid();
}

void PlayerProfileFriendsList::SetupGridItem(int i) {
  auto* item = memberGridItems[i]->Get<PlayerGridItem>();
  // Rows beyond the list get null instead of an index out of range: with two players, row 2 is
  // empty.
  item->UpdateFromProfile(i < curr_total ? retrievedPlayers[i] : nullptr,
                          [](const ProfileRef& friendly) { PlayerProfileWindow::Show(friendly); });
}

void PlayerProfileFriendsList::OnInviteFriendsClicked() {
  if (!FacebookPlugin::TaskAvailable(kConnect)) return;
  NotificationCenter::AddObserver(this, FacebookPlugin::OnFacebookPluginUpdate);
  TrackingComponent::CurrentIntent = AppPauseIntent::Facebook;
  FacebookPlugin::PerformTask(kConnect);
}

void PlayerProfileFriendsList::OnFacebookPluginUpdate() { Fill(); }
