/*
 * Fills the lobby's places for meeting others. The online count and the gifts button share one
 * spot, and OnlineNewPlayersWrapper shows one of them at a time, or neither if the social feature
 * is unavailable. The count is filled by the answer that SocialDelegator passes to its listeners,
 * whoever asked. The button for new acquaintances works apart from that: it goes through the
 * profile controller and stays hidden until that has answered.
 */
#include "game/social/people/OnlineLobby.h"

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/player/Player.h"
#include "game/social/faces/AvatarSlot.h"
#include "game/social/gifts/NewPlayerGiftsManager.h"
#include "game/social/graph/SocialDelegator.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/people/OnlinePlayersPopup.h"
#include "game/social/people/UIOnlinePlayersPopup.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/social/window/PlayerProfileWindow.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(OnlinePlayersLobby, Component)
REGISTER_COMPONENT(OnlineNewPlayersWrapper, Component)
REGISTER_COMPONENT(OnlinePlayersButton, Component)

// --- how many are online

void OnlinePlayersLobby::Describe(ClassTable<OnlinePlayersLobby>& t) {
  using Self = OnlinePlayersLobby;
  t.Field("statusLabel", &Self::statusLabel).Field("countOnline", &Self::countOnline);
  t.Field("light", &Self::light);
  t.Field("avatarSlot", &Self::avatarSlot);
  t.Call("ClickOnlineButton", &Self::ClickOnlineButton);
}

void OnlinePlayersLobby::OnCreated() {
  // The listener is added once, while AskForPlayers runs at every enabling and whenever the
  // wrapper asks.
  SocialDelegator::Get(this)->onOnlinePlayers.Add(
      this, [this](bool success, const PlayerMembers& players) { Show(success, players); });
}

void OnlinePlayersLobby::AskForPlayers() { SocialDelegator::Get(this)->GetOnlinePlayers(); }

void OnlinePlayersLobby::Show(bool success, const PlayerMembers& players) {
  constexpr int kMostListed = 99;  // beyond, the server's own count is the right one
  // Any answer makes the button work, even a failure, since the popup asks for the players itself
  // when it opens.
  buttonAvailable = true;
  statusLabel->SetText(success ? Localization::Localize("online")
                               : Localization::Localize("intreq_upper"));
  countOnline->SetActive(success);
  light->SetActive(success);
  if (!success) return;
  const int listed = static_cast<int>(players.size());
  // With 99 players listed the label says 99; with 100 it takes OnlineMembersCount instead.
  countOnline->SetText(
      Str(listed > kMostListed ? SocialManager::Instance()->OnlineMembersCount : listed));
  // A random player of the list lends the face. An empty list leaves the former picture, and the
  // test keeps Next from being called with zero.
  if (listed > 0) avatarSlot->SetAvatarSprite(players[Random::Looks().Next(listed)].get());
}

void OnlinePlayersLobby::ClickOnlineButton() {
  if (buttonAvailable) ConnectionlessPopupManager::EnableWindow<OnlinePlayersPopup>(128, true);
}

// --- its place, which the welcome gifts share

void OnlineNewPlayersWrapper::Describe(ClassTable<OnlineNewPlayersWrapper>& t) {
  using Self = OnlineNewPlayersWrapper;
  t.Field("onlinePlayersLobby", &Self::onlinePlayersLobby);
  t.Field("newPlayerGiftsButton", &Self::newPlayerGiftsButton);
  t.Call(kDataReady, &Self::OnDataReady);
  t.Call(NewPlayerGiftsManager::OnEnableNewPlayerGifts, &Self::ShowGifts);
  // A click on the gifts gives the place back to the online count.
  t.Call(NewPlayerGiftsManager::OnNewPlayerGiftsButtonClicked, &Self::ShowOnline);
}

void OnlineNewPlayersWrapper::OnCreated() {
  NotificationCenter::AddObserver(this, {kDataReady, NewPlayerGiftsManager::OnEnableNewPlayerGifts,
                                         NewPlayerGiftsManager::OnNewPlayerGiftsButtonClicked});
  const auto* social = SocialManager::Instance();
  auto* gifts = social ? social->Get<NewPlayerGiftsManager>() : nullptr;
  // This comes before OnDataReady, which asks for players only if the online count is the one that
  // shows.
  Show(gifts && gifts->CanMemberGift());  // an offer may have come while the player was away
  // The data may have been ready before this observer existed, so the step is also run directly;
  // if it is too early, OnDataReady returns and the notice runs it later.
  OnDataReady();
}

// With the own profile come the friends, their gifts, and the question for new players.
void OnlineNewPlayersWrapper::OnDataReady() {
  auto* social = SocialManager::Instance();
  if (!social || !social->IsAvailable()) return;
  social->GetPlayerProfile(PlayerMember::kMe);
  if (onlinePlayersLobby->IsActive()) onlinePlayersLobby->AskForPlayers();
}

void OnlineNewPlayersWrapper::Show(bool gifts) {
  // Without the feature both are off; otherwise exactly one is on, as the two conditions differ
  // only in gifts.
  const bool isAvailable = FD::IsAvailable("SocialManager");
  onlinePlayersLobby->SetActive(isAvailable && !gifts);
  newPlayerGiftsButton->SetActive(isAvailable && gifts);
}

// --- whom to meet

void OnlinePlayersButton::Describe(ClassTable<OnlinePlayersButton>& t) {
  t.Field("buttonGroup", &OnlinePlayersButton::buttonGroup);
  t.Call(FacebookPlugin::OnFacebookPluginUpdate, &OnlinePlayersButton::AskForPlayers);
  t.Call(ProfileServerController::PROFILE_UPDATE_NOTIFICATION, &OnlinePlayersButton::OnMyProfile);
  t.Call("Click", &OnlinePlayersButton::Click);
}

void OnlinePlayersButton::OnCreated() {
  buttonGroup->SetActive(false);
  // Players who may not see profiles or leagues get no button, and the return comes before the
  // observers are added, so no notice asks for players on their behalf.
  if (Player::Instance().isTroll || !PlayerProfileWindow::CanShowProfileWindow() ||
      !LeaguesManager::FeatureCanBeShown()) {
    return SetActive(false);
  }
  NotificationCenter::AddObserver(this, FacebookPlugin::OnFacebookPluginUpdate);
  NotificationCenter::AddObserver(this, ProfileServerController::PROFILE_UPDATE_NOTIFICATION);
}

// A new player can ask only now.
void OnlinePlayersButton::OnMyProfile() {
  // Profile notices can come often; once the group shows there is no need to ask again. A Facebook
  // update goes straight to AskForPlayers instead, because the friends' ids sent along may have
  // changed.
  if (!buttonGroup->IsOn()) AskForPlayers();
}

void OnlinePlayersButton::AskForPlayers() {
  auto* profiles = ProfilesManager::PROFILES();
  if (!profiles) return;
  profiles->GetOnlinePlayers(
      [self = Ref<OnlinePlayersButton>(this)] {
        if (self) self->buttonGroup->SetActive(true);
      },
      FacebookPlugin::userFriendsIds());
}

void OnlinePlayersButton::Click() {
  CanvasWindowManager::Instance()->ShowCanvasMonolith<UIOnlinePlayersPopup>(128);
}
