#include "game/social/people/UIOnlinePlayersPopup.h"

#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/player/VipTiers.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/social/window/PlayerProfileWindow.h"
#include "game/tracking/TrackingComponent.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(OnlinePlayerGridItem, PlayerGridItem)
REGISTER_COMPONENT(UIOnlinePlayersPopup, Component)

static constexpr auto kLogin = FacebookPlugin::FBTasks::TASK_LOGIN;

// --- a row

void OnlinePlayerGridItem::Describe(ClassTable<OnlinePlayerGridItem>& t) {
  using Self = OnlinePlayerGridItem;
  t.Field("vipStatusContainer", &Self::vipStatusContainer);
  t.Field("noClubIndicator", &Self::noClubIndicator);
}

void OnlinePlayerGridItem::UpdateMoreFromProfile() {
  const int level = curr_profile ? curr_profile->VipLevel : curGuildMember->vipLevel;
  vipStatusContainer->SetActive(level >= VipTiers::GetMinLevelForTier(TierName::gold));
  noClubIndicator->SetActive(curr_profile && curr_profile->GuildServerId == -1);
}

// --- the window

void UIOnlinePlayersPopup::Describe(ClassTable<UIOnlinePlayersPopup>& t) {
  using Self = UIOnlinePlayersPopup;
  t.Field("inviteFriendsGridItem", &Self::inviteFriendsGridItem);
  t.Field("joinClubButton", &Self::joinClubButton);
  t.Call("OnInviteFriendsClicked", &Self::OnInviteFriendsClicked);
  t.Call("ClickJoinClub", &Self::ClickJoinClub);
  t.Call(FacebookPlugin::OnFacebookPluginUpdate, &Self::OnFacebookPluginUpdate);
}

// The lists that the lobby fetched may be old, so they are shown and asked for anew.
void UIOnlinePlayersPopup::OnEnabled() {
  const bool hasClubmates = LeaguesManager::IsAvailableAndInGuild();
  if (selectedTab == guild_members && !hasClubmates) selectedTab = tab_all;
  Get<WindowFrame>()->SetTabs(
      {Localization::Localize("club_upper"), Localization::Localize("online"),
       Localization::Localize("vip_upper")},
      [this](int tab) { OnTabEnabled(tab); }, selectedTab);
  auto* profiles = ProfilesManager::PROFILES();
  if (!profiles) return;
  profiles->GetOnlinePlayers(
      [self = Ref<UIOnlinePlayersPopup>(this)] {
        if (self && self->IsActive() && self->selectedTab != guild_members) {
          self->OnTabEnabled(self->selectedTab);
        }
      },
      FacebookPlugin::userFriendsIds());
}

void UIOnlinePlayersPopup::OnTabEnabled(int tab) {
  selectedTab = tab;
  retrievedPlayers.clear();
  retrievedMembers.clear();
  joinClubButton->SetActive(false);
  inviteFriendsGridItem->SetActive(tab == guild_members && FacebookPlugin::TaskAvailable(kLogin));
  if (tab == guild_members) {
    if (LeaguesManager::IsAvailableAndInGuild()) {
      LeaguesManager::DAO()->GetGuildAndMembers(
          LeaguesManager::DAO()->MyGuild()->Id(),
          [self = Ref<UIOnlinePlayersPopup>(this)](auto&&...) {
            if (self && self->IsActive() && self->selectedTab == guild_members) self->ShowMembers();
          });
    }
    return ShowMembers();
  }

  const auto* profiles = ProfilesManager::PROFILES();
  if (profiles) retrievedPlayers = profiles->GetOnlinePlayersList(tab == tab_vip ? "vip" : "all");
  if (tab == tab_vip) {
    std::ranges::stable_sort(retrievedPlayers, std::greater(),
                             [](const ProfileRef& player) { return player->VipLevel; });
  }
  Get<WindowFrame>()->ShowRows(static_cast<int>(retrievedPlayers.size()),
                               [this](Object* row, int index) { SetupGridItem(row, index); });
}

void UIOnlinePlayersPopup::ShowMembers() {
  const bool mayJoin = LeaguesManager::IsAvailable();
  const GuildRef club = mayJoin ? LeaguesManager::DAO()->MyGuild() : nullptr;
  joinClubButton->SetActive(mayJoin && !club);
  if (!club) {
    return Get<WindowFrame>()->ShowRows(
        0, {}, Localization::Localize(mayJoin ? "online_no_club" : "online_clubs_later"));
  }
  retrievedMembers = club->GetMembers();
  Get<WindowFrame>()->ShowRows(static_cast<int>(retrievedMembers.size()),
                               [this](Object* row, int index) { SetupGridItem(row, index); });
}

void UIOnlinePlayersPopup::SetupGridItem(Object* row, int index) {
  auto* item = row->Get<OnlinePlayerGridItem>();
  auto open = [this](const auto& whom) {
    if (!PlayerProfileWindow::CanShowProfileWindow()) return;
    SetActive(false);
    PlayerProfileWindow::Show(whom, "online");
  };
  if (retrievedMembers.empty()) {
    item->UpdateFromProfile(retrievedPlayers[index], open);
  } else {
    item->UpdateFromGuildProfile(retrievedMembers[index], open);
  }
}

// --- its buttons

void UIOnlinePlayersPopup::OnInviteFriendsClicked() {
  if (!FacebookPlugin::TaskAvailable(kLogin)) return;
  NotificationCenter::AddObserver(this, FacebookPlugin::OnFacebookPluginUpdate);
  TrackingComponent::CurrentIntent = AppPauseIntent::Facebook;
  FacebookPlugin::PerformTask(kLogin);
}

void UIOnlinePlayersPopup::OnFacebookPluginUpdate() {
  if (IsActive()) OnTabEnabled(selectedTab);
}

void UIOnlinePlayersPopup::ClickJoinClub() {
  SetActive(false);
  LeaguesManager::EntryPoint = LeaguesEntryPoint::Leagues_Social_Button;
  if (auto* leagues = LeaguesManager::Instance()) leagues->OpenClubScene();
}
