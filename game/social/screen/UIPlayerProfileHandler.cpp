/*
 * Shows one player's profile at a time in a window and keeps it in step with the server.
 * LoadPlayerProfile is the way in: it sets memberId_, opens the window and asks SocialDelegator,
 * whose answer lands in GetProfileResponse and becomes currentProfile. From there Refresh waits
 * for the end of the frame and posts OnPlayerProfileUpdate, at which the parts redraw. Notices
 * about follows and donations lead to the same Refresh, or on failure to ShowNoConnectionPopUp. An
 * empty memberId_ means that nobody was asked for, so it is set before the window opens and
 * emptied when it closes.
 */
#include "game/social/screen/UIPlayerProfileHandler.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/ResourceCleaner.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SocialNotices.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/PlayerNotices.h"
#include "game/player/VipHandler.h"
#include "game/social/gifts/VipGiftViews.h"
#include "game/social/graph/SocialDelegator.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/profiles/ProfileServerController.h"
#include "game/social/screen/PlayerProfilePopupManager.h"
#include "game/social/screen/ProfileScreenPages.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "game/ui/windows/WindowStack.h"
#include "game/vip/VipScreenSlots.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"

REGISTER_COMPONENT(UIPlayerProfileHandler, Component)
void UIPlayerProfileHandler::Describe(ClassTable<UIPlayerProfileHandler>& t) {
  using H = UIPlayerProfileHandler;
  t.Field("profilePopUpManager", &H::profilePopUpManager).Field("pages", &H::pages);
  t.Field("currencyPlayerStats", &H::currencyPlayerStats);
  t.Call("GoBack", &H::GoBack).Call("OnBackKey", &H::GoBack);
  // CallLater and CancelCall use this same string, so a rename has to reach them all.
  t.Call("ShowNoConnectionPopUp", &H::ShowNoConnectionPopUp);
  t.Call(kProfileResponse, &H::OnProfileResponse);
  t.Call(kFollowsResponse, &H::OnFollowsResponse);
  t.Call(kDonationsResponse, &H::OnFollowsResponse);
  t.Call(kBlockedResponse, &H::OnBlockedResponse);
  t.Call(kShowVipNotificationPopup, &H::OnShowVipNotificationPopup);
  t.Call(kMyProfileUpdateRecieved, &H::OnMyProfileUpdateRecieved);
}

// Null both without a SocialManager and while the player's own profile isn't cached, so callers
// have to test it.
static std::shared_ptr<PlayerProfile> OwnCachedProfile() {
  const SocialManager* social = SocialManager::IfMade();
  return social ? social->GetCachedProfile(PlayerMember::kMe) : nullptr;
}

FILL_SLOTS {
  ProfileScreenSlots::ShowPlayerProfile = [](const std::string& member, ProfileTab tab) {
    UIPlayerProfileHandler::ShowPlayerProfile(member, tab);
  };
  ProfileScreenSlots::ClosePlayerProfile =
      UIPlayerProfileHandler::IfThere<&UIPlayerProfileHandler::ClosePlayerProfile>();
  SceneSlots::CloseWindows.Add(
      UIPlayerProfileHandler::IfThere<&UIPlayerProfileHandler::ClosePlayerProfile>());
  VipScreenSlots::currentProfile = []() -> std::optional<VipScreenSlots::Profile> {
    const auto* screen = UIPlayerProfileHandler::Instance();
    // While a profile is still loading there is none to tell of, the same as with no screen at
    // all.
    if (!screen || !screen->currentProfile) return std::nullopt;
    const PlayerProfile& shown = *screen->currentProfile;
    if (shown.me) return VipScreenSlots::Profile{VipHandler::TotalPlayerPoints(), true};
    // Of others the server may know no more than the level.
    const int fromLevel = VipHandler::GetRequiredPointsByIndex(std::max(shown.vip, 1) - 1);
    // The larger of the two counts: with vip 3 and 0 points it gives what index 2 requires. A vip
    // of 0 is raised to 1 first, so the index never falls below 0.
    return VipScreenSlots::Profile{std::max(shown.vipPoints, fromLevel), false};
  };
}

// --- opening

void UIPlayerProfileHandler::ShowPlayerProfile(const std::string& memberId, ProfileTab tab) {
  auto* screen = ConnectionlessPopupManager::GetWindow<UIPlayerProfileHandler>();
  if (screen) screen->LoadPlayerProfile(memberId, tab);
}

void UIPlayerProfileHandler::InitSceneSingleton() {
  SocialDelegator::Get(this)->onProfile.Add(
      this, [this](bool success, const std::shared_ptr<PlayerProfile>& profile) {
        GetProfileResponse(success, profile);
      });
  NotificationCenter::AddObserver(
      this, {kProfileResponse, kFollowsResponse, kBlockedResponse, kDonationsResponse,
             kShowVipNotificationPopup, ProfileServerController::PROFILE_UPDATE_NOTIFICATION});
}

// A button may open it by its name alone.
void UIPlayerProfileHandler::OnEnabled() {
  if (memberId_.empty()) LoadPlayerProfile(PlayerMember::kMe, ProfileTab::Profile);
}

// The screen opens before it asks, as the answer may come inside the call.
void UIPlayerProfileHandler::LoadPlayerProfile(const std::string& memberId, ProfileTab tab) {
  const SocialManager* social = SocialManager::Instance();
  if (!social || social->IsBlockedPlayer(memberId)) return;
  // Set before the window opens, since OnEnabled would otherwise find it empty and load the
  // player's own profile instead.
  memberId_ = memberId.empty() ? PlayerMember::kMe : memberId;
  if (!JsonApiRequester::Instance().Reachable()) return ShowNoConnectionPopUp();
  // Drops the former player at once, so that a RefreshLater still waiting finds nothing and ends
  // without drawing them.
  currentProfile.reset();
  // A failure of the request before may still be waiting to close the screen, and would now close
  // it on the new player.
  CancelCall("ShowNoConnectionPopUp");
  WindowStack::Open(Owner(), WindowStack::Through::Nothing);
  if (auto* way = NavigationTracker::Instance()) {
    currentScreen = way->AddScreen(ScreenType::Profile, memberId_, tab);
  }
  // Hidden for everybody at first; RefreshLater brings it back once the profile turns out to be
  // the player's own.
  HideCurrencyStats();
  pages->Open(tab);
  Get<WindowFrame>()->Wait();
  SocialDelegator::Get(this)->SubscribeProfile(memberId_);  // also for what changes later
  Reload();
  // IsFollowing and TrackWallPost read the own profile from the cache. When its answer comes,
  // OnProfileResponse redraws whoever is shown.
  if (!OwnCachedProfile()) SocialManager::Instance()->GetPlayerProfile(PlayerMember::kMe);
}

void UIPlayerProfileHandler::Reload() { SocialDelegator::Get(this)->GetProfile(memberId_); }

void UIPlayerProfileHandler::GetProfileResponse(bool success,
                                                const std::shared_ptr<PlayerProfile>& profile) {
  // Put off rather than done at once, which leaves time for LoadPlayerProfile or OnDisabled to
  // cancel it.
  if (!success) return CallLater("ShowNoConnectionPopUp", 1);
  currentProfile = profile;
  Refresh();
}

void UIPlayerProfileHandler::Refresh() {
  // A profile that arrives while the screen is closed is kept but not drawn.
  if (currentProfile && IsActive()) Start(RefreshLater());
}

Routine UIPlayerProfileHandler::RefreshLater() {
  // The answer may come inside LoadPlayerProfile, in the very frame that opens the window, so
  // drawing waits until that frame is over.
  co_await EndOfFrame();
  if (!currentProfile) co_return;  // another one was asked for meanwhile
  Get<WindowFrame>()->ShowContent();
  if (currentProfile->me) ShowAndUpdateCurrency();
  NotificationCenter::PostNotification(this, OnPlayerProfileUpdate);
}

// --- closing

void UIPlayerProfileHandler::ClosePlayerProfile() { SetActive(false); }

void UIPlayerProfileHandler::OnDisabled() {
  // If the owner itself still counts as on, or the game is quitting, the member and profile are
  // kept and no close is announced.
  if (Owner()->IsOn() || Frame::IsQuitting()) return;
  CancelCall("ShowNoConnectionPopUp");
  profilePopUpManager->CloseCurrentPopup();
  memberId_.clear();
  currentProfile.reset();
  NotificationCenter::PostNotification(this, kClosePlayerProfile);
  ResourceCleaner::Release();
}

void UIPlayerProfileHandler::ShowNoConnectionPopUp() {
  // Closing clears memberId_ in OnDisabled, so the name is taken out first for the retry. Emptying
  // it here also covers a window that never opened, where OnDisabled would not run. The retry
  // starts on the default tab, not on the one that was open.
  const std::string member = std::exchange(memberId_, "");
  ClosePlayerProfile();
  if (auto* way = NavigationTracker::Instance()) way->ClearProfileScreen();
  NoConnectionPopup::ShowPopup("PlayerProfile", {},
                               NoConnectionPopup::Again([member] { ShowPlayerProfile(member); }));
}

void UIPlayerProfileHandler::GoBack() {
  // Only asks for the step back; who comes next is up to those who listen.
  NotificationCenter::PostNotification(this, NavigationTracker::OnExecuteBackAction);
}

void UIPlayerProfileHandler::OnTabSelected(int index) {
  // Written into the history entry made by LoadPlayerProfile, so the tab belongs to that visit and
  // not to the screen. The index has to follow the order of ProfileTab.
  if (currentScreen) currentScreen->tab = static_cast<ProfileTab>(index);
}

// --- what its parts ask

PlayerProfilePopupManager* UIPlayerProfileHandler::popUpManager() {
  return Instance() ? Instance()->profilePopUpManager.Get() : nullptr;
}

bool UIPlayerProfileHandler::IsOtherPlayerMode() {
  // Also false while the profile is loading, so false does not prove that the player looks at
  // their own.
  return Instance() && Instance()->currentProfile && !Instance()->currentProfile->me;
}

// Answers from the cache and asks nobody: until the own profile is there, it is false for
// everyone.
bool UIPlayerProfileHandler::IsFollowing(const std::string& memberId) {
  const auto own = OwnCachedProfile();
  return own && (own->IsFollowingMember(memberId) || own->IsFriend(memberId));
}

void UIPlayerProfileHandler::ShowAndUpdateCurrency() {
  currencyPlayerStats->SetActive(true);
  UpdatePlayerStats();
}

void UIPlayerProfileHandler::HideCurrencyStats() { currencyPlayerStats->SetActive(false); }

void UIPlayerProfileHandler::UpdatePlayerStats() {
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

Object* UIPlayerProfileHandler::GetProfileElement(const std::string& name) const {
  // Looks at direct children only and takes the first match, so a name contained in two of them
  // gives the earlier one.
  for (Object* part : Owner()->Children()) {
    if (Contains(part->Name(), name)) return part;
  }
  return nullptr;
}

// --- news

// How the player stands to the others is told by their own profile.
void UIPlayerProfileHandler::OnProfileResponse(const Notification& notice) {
  if (notice.data.Get<SocialRequest>("request").memberId == PlayerMember::kMe) Refresh();
}

// Of donations too. They are also sent, and players blocked, while it is closed.
void UIPlayerProfileHandler::OnFollowsResponse(const Notification& notice) {
  if (!IsActive()) return;
  notice.data.Get<bool>("success") ? Refresh() : ShowNoConnectionPopUp();
}

// The way back must not lead to somebody who can't be shown any more.
void UIPlayerProfileHandler::OnBlockedResponse(const Notification& notice) {
  if (!IsActive()) return;
  // A failure closes the screen whatever the action was, as the action is looked at only after
  // this.
  if (!notice.data.Get<bool>("success")) return ShowNoConnectionPopUp();
  if (notice.data.Get<SocialRequest>("request").action != SocialAction::UPDATE) return;
  // Done before loading, because LoadPlayerProfile adds a new entry that must survive the
  // clearing.
  if (auto* way = NavigationTracker::Instance()) way->ClearProfileScreen();
  LoadPlayerProfile(PlayerMember::kMe, ProfileTab::Profile);
}

void UIPlayerProfileHandler::OnShowVipNotificationPopup(const Notification& notice) {
  if (auto* popup = profilePopUpManager->ShowPopUp<VipGiftInfoPopup>()) {
    popup->SetGift(notice.Get(kShowVipNotificationPopup));
  }
}

void UIPlayerProfileHandler::OnMyProfileUpdateRecieved() {
  // With somebody else on screen the news changes nothing shown here, so no request is made.
  if (currentProfile && currentProfile->me) UpdatePlayerProperties();
}

void UIPlayerProfileHandler::UpdatePlayerProperties() {
  SocialManager* social = SocialManager::Instance();
  if (!social) return;
  social->UpdatePlayerProfile();  // its answer comes as another one about the profile
  Refresh();
}

void UIPlayerProfileHandler::TrackWallPost(const std::string& memberId,
                                           const std::string& entryPoint) {
  // Having an own profile also proves that SocialManager exists, which is why IfMade() is used
  // further down without a test.
  const auto own = OwnCachedProfile();
  if (!own) return;
  auto hasPostBy = [](const PlayerProfile* wall, const std::string& poster) {
    // A wall that isn't cached counts as one without posts, so false may also mean unknown. A post
    // already in the cached wall counts too, even the one just being tracked.
    return wall && std::ranges::any_of(wall->wallPosts, [&](const auto& post) {
             return post->MemberId() == poster;
           });
  };
  const auto member = SocialManager::IfMade()->GetCachedProfile(memberId);
  TrackerManager::track(
      Events::PROFILE_WALLPOST,
      Json::MakeMap({{"relationship", own->GetRelation(memberId)},
                     {"posted to user before", hasPostBy(member.get(), PlayerMember::kMe)},
                     {"posted on my wall", hasPostBy(own.get(), memberId)},
                     {"entry point", entryPoint}}));
}
