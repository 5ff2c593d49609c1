/*
 * Shows who is online in a framed window with tabs. Each opening clears the rows, waits and asks
 * SocialDelegator for the players; the answer fills three lists and then the tabs, and the chosen
 * tab draws its rows. A failed answer closes the popup and offers another try. Every row carries
 * an online plate and, below it, a blocking plate that is switched on only in the tab of blocked
 * players.
 */
#include "game/social/people/OnlinePlayersPopup.h"

#include <algorithm>

#include "game/app/ResourceCleaner.h"
#include "game/app/data/Localization.h"
#include "game/lobby/links/NavigationTracker.h"
#include "game/social/graph/SocialDelegator.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/people/PlayerStanding.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(OnlinePlayerPlate, Component)
REGISTER_COMPONENT(BlockedPlayerPlate, Component)
REGISTER_COMPONENT(OnlinePlayersPopup, Component)

// --- a player

void OnlinePlayerPlate::Describe(ClassTable<OnlinePlayerPlate>& t) {
  using Self = OnlinePlayerPlate;
  t.Field("VIP", &Self::VIP).Field("PlayerNameLabel", &Self::PlayerNameLabel);
  t.Field("avatarSlot", &Self::avatarSlot).Field("standing", &Self::standing);
  t.Call("GoToPlayerProfile", &Self::GoToPlayerProfile);
}

void OnlinePlayerPlate::UpdateInfo(const PlayerMember& cell, bool showsVip) {
  memberId = cell.MemberId();
  PlayerNameLabel->SetText(cell.name);
  standing->Show(cell);
  VIP->SetActive(showsVip);
  avatarSlot->Setup(cell.Look());
}

void OnlinePlayerPlate::GoToPlayerProfile() {
  // A plate that was never filled has no id, and a blocked player's profile does not open from
  // here.
  if (memberId.empty() || SocialManager::Instance()->IsBlockedPlayer(memberId)) return;
  // The id is copied first, because closing the popup may change or release the plate that holds
  // it.
  const std::string id = memberId;
  if (auto* popup = Owner()->GetAbove<OnlinePlayersPopup>()) popup->SetActive(false);
  ProfileScreenSlots::ShowPlayerProfile(id, ProfileTab::Profile);
}

// --- whether they are blocked

void BlockedPlayerPlate::Describe(ClassTable<BlockedPlayerPlate>& t) {
  using Self = BlockedPlayerPlate;
  t.Field("PlayerNameLabel", &Self::PlayerNameLabel).Field("BlockButton", &Self::BlockButton);
  t.Field("UnblockButton", &Self::UnblockButton);
  t.Call("BlockPlayer", &Self::BlockPlayer).Call("UnblockPlayer", &Self::UnblockPlayer);
}

void BlockedPlayerPlate::UpdateInfo(const PlayerMember& cell) {
  memberId = cell.MemberId();
  PlayerNameLabel->SetText(cell.name);
  // The state is asked for anew at each filling, so a row drawn again after a click shows the
  // right button.
  Show(SocialManager::Instance()->IsBlockedPlayer(memberId));
}

void BlockedPlayerPlate::Show(bool blocked) {
  BlockButton->SetActive(!blocked);
  UnblockButton->SetActive(blocked);
}

void BlockedPlayerPlate::BlockPlayer() {
  // The buttons change at once, without waiting for the social manager to finish.
  Show(true);
  SocialManager::Instance()->BlockMember(memberId);
}

void BlockedPlayerPlate::UnblockPlayer() {
  Show(false);
  SocialManager::Instance()->UnblockMember(memberId);
}

// --- the lists

void OnlinePlayersPopup::Describe(ClassTable<OnlinePlayersPopup>&) {}

void OnlinePlayersPopup::OnCreated() {
  SocialDelegator::Get(this)->onOnlinePlayers.Add(
      this, [this](bool success, const PlayerMembers& players) {
        // An answer can arrive after the popup was closed. Without this test a late failure would
        // bring up the connection popup over whatever the player does now.
        if (IsActive()) OnPlayers(success, players);
      });
}

void OnlinePlayersPopup::OnEnabled() {
  // Rows of the last opening go first, so that they are not seen or tapped while the new list is
  // awaited.
  Get<WindowFrame>()->ShowRows(0, {});
  Get<WindowFrame>()->Wait();
  SocialDelegator::Get(this)->GetOnlinePlayers();
}

void OnlinePlayersPopup::OnDisabled() { ResourceCleaner::Release(); }

void OnlinePlayersPopup::OnPlayers(bool success, const PlayerMembers& players) {
  if (!success) {
    SetActive(false);
    return NoConnectionPopup::ShowPopup(
        "OnLinePlayers", {}, NoConnectionPopup::Again([] {
          // Opening the popup again runs OnEnabled, which sends the request anew.
          ConnectionlessPopupManager::EnableWindow<OnlinePlayersPopup>(128, true);
        }));
  }
  onlinePlayersMemberList = vipPlayerMemberList = players;
  // Highest VIP level first, and equal levels keep the server's order: A with 0, B with 3, C with
  // 1 and D with 3 become B, D, C, A.
  std::ranges::stable_sort(vipPlayerMemberList, std::greater(),
                           [](const auto& member) { return member->vip; });
  const auto own = SocialManager::Instance()->GetCachedProfile(PlayerMember::kMe);
  // Without a cached own profile the list is empty, and so the tab for blocked players is left
  // out.
  blocked_ = own ? own->blocked() : PlayerMembers();
  std::vector tabs = {Localization::Localize("online"), Localization::Localize("vip_upper")};
  if (!blocked_.empty()) tabs.push_back(Localization::Localize("blocked_upper"));
  Get<WindowFrame>()->SetTabs(tabs, [this](int tab) { ShowTab(tab); });
}

void OnlinePlayersPopup::ShowTab(int tab) {
  const PlayerMembers& shown = tab == kOnline ? onlinePlayersMemberList
                               : tab == kVip  ? vipPlayerMemberList
                                              : blocked_;
  // Capturing by value copies the list behind the reference, so the rows go on drawing from the
  // same players even if a new answer replaces the members.
  Get<WindowFrame>()->ShowRows(static_cast<int>(shown.size()), [=](Object* row, int index) {
    row->Get<OnlinePlayerPlate>()->UpdateInfo(*shown[index], tab == kVip);
    // The plate may have been switched off by another tab, so the search must include inactive
    // objects.
    auto* blocking = row->GetBelow<BlockedPlayerPlate>(Inactive::Include);
    blocking->SetActive(tab == kBlocked);
    if (tab == kBlocked) blocking->UpdateInfo(*shown[index]);
  });
}
