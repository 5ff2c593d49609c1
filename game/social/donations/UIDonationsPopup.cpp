/*
 * Shows the window in which the player picks a donee, with tabs for club, donors, players online
 * and information. Opening it starts a sync, and the result arrives later as a donor update.
 * OnTabEnabled picks a page, and ListPlayers fills retrievedPlayers, which the rows then read by
 * index. A tap goes to the donations handler, whose update notification refreshes rows and text,
 * so the window keeps no choice of its own. An empty retrievedPlayers tells the update to build
 * the tab again rather than refresh rows.
 */
#include "game/social/donations/UIDonationsPopup.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "game/leagues/LeaguesManager.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/player/Game.h"
#include "game/player/VipHandler.h"
#include "game/social/donations/Donations25Manager.h"
#include "game/social/donations/UIDonorPlayerGridItem.h"
#include "game/tracking/TrackingComponent.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ListView.h"

REGISTER_COMPONENT(UIDonationsPopup, Component)

void UIDonationsPopup::Describe(ClassTable<UIDonationsPopup>& t) {
  using P = UIDonationsPopup;
  t.Field("joinClub", &P::joinClub).Field("infoPage", &P::infoPage);
  t.Field("inviteFriends", &P::inviteFriends);
  t.Field("info_vip_varying_amount", &P::info_vip_varying_amount);
  t.Field("info_vip_and_donation_amount", &P::info_vip_and_donation_amount);
  t.Field("info_percent_donation_explanation", &P::info_percent_donation_explanation);
  // AddObserver in OnCreated names only the notification; the entry here ties it to a method. A
  // new notification needs both.
  t.Call(Donations25Manager::NOTIFICATION_DONOR_UPDATE, &P::OnNewDonationSelected);
  t.Call(FacebookPlugin::OnFacebookPluginUpdate, &P::UpdateInfoText);
  t.Call("OnCloseClicked", &P::OnCloseClicked).Call("ClickJoinClub", &P::ClickJoinClub);
  t.Call("OnInviteFriendsClicked", &P::OnInviteFriendsClicked);
}

void UIDonationsPopup::OnCreated() {
  NotificationCenter::AddObserver(this, Donations25Manager::NOTIFICATION_DONOR_UPDATE);
  NotificationCenter::AddObserver(this, FacebookPlugin::OnFacebookPluginUpdate);
}

void UIDonationsPopup::OnEnabled() {
  // Without a handler there is nothing to show, and the code below would use a null pointer.
  if (!Donations25Manager::Handler()) return SetActive(false);
  retrievedPlayers.clear();  // the list of last time isn't awake yet
  // Frees the player from a donee who can't receive more, before the lists and the text are built.
  Donations25Manager::Handler()->SelectNoTargetIfCurrentlyMaxxed();
  Donations25Manager::Handler()->SyncDonations();
  UpdateInfoText();
  // The labels must stand in the order of the tab constants, as the callback gets a position.
  // Players in a club start with its members, others with those online.
  Get<WindowFrame>()->SetTabs(
      {Localization::Localize("donations_tab_club"), Localization::Localize("donations_tab_donors"),
       Localization::Localize("donations_tab_online"),
       Localization::Localize("donations_tab_info")},
      [this](int tab) { OnTabEnabled(tab); },
      LeaguesManager::IsAvailableAndInGuild() ? tab_clubMembers : tab_online);
}

void UIDonationsPopup::OnDisabled() {
  // Leaving for the club scene skips the check for the bonus menu. The flag is reset as it is
  // read, so the next ordinary close posts it again.
  if (Frame::IsQuitting() || std::exchange(enteringLeagues, false)) return;
  NotificationCenter::PostNotification(this, BonusMenuController::RETURN_CHECK);
}

void UIDonationsPopup::OnCloseClicked() { NotificationCenter::PostNotification(this, CLOSED); }

// --- the lists

void UIDonationsPopup::OnTabEnabled(int tab) {
  chosenTab_ = tab;
  // Emptied for every tab, so that the information and join pages don't keep the players of the
  // tab before.
  retrievedPlayers.clear();
  // True only when clubs are available and the player has none. If they are unavailable,
  // ListPlayers runs and shows its own message.
  const bool hasNoClub =
      tab == tab_clubMembers && LeaguesManager::IsAvailable() && !LeaguesManager::DAO()->MyGuild();
  joinClub->SetActive(hasNoClub);
  infoPage->SetActive(tab == tab_info);
  if (tab != tab_info && !hasNoClub) return ListPlayers(tab);
  // Clears the rows of the previous tab before the page is shown in their place.
  Get<WindowFrame>()->ShowRows(0, {});
  Get<WindowFrame>()->ShowContent();
  UpdateDoneeText();
}

void UIDonationsPopup::ListPlayers(int tab) {
  constexpr struct {
    ADonationsHandler::FilterType type;
    const char* nobody;
  } kLists[] = {{ADonationsHandler::CLUB, "donations_no_members"},
                {ADonationsHandler::DONORS, "donations_no_donors"},
                {ADonationsHandler::ONLINE, "donations_nobody_online"}};
  const bool isClosed = tab == tab_clubMembers && !LeaguesManager::IsAvailable();
  // With clubs closed the list stays empty from OnTabEnabled, and the message says to come later
  // instead of that nobody is there.
  if (!isClosed) retrievedPlayers = Donations25Manager::Handler()->GetProfiles(kLists[tab].type);
  Get<WindowFrame>()->ShowRows(
      static_cast<int>(retrievedPlayers.size()),
      [this](Object* row, int index) { SetupGridItem(row, index); },
      Localization::Localize(isClosed ? "donations_clubs_later" : kLists[tab].nobody));
  UpdateDoneeText();
}

void UIDonationsPopup::SetupGridItem(Object* row, int index) {
  row->Get<UIDonorPlayerGridItem>()->UpdateFromProfile(
      retrievedPlayers[index], [this](const ProfileRef& profile) { OnPlayerClicked(profile); });
}

void UIDonationsPopup::OnPlayerClicked(const ProfileRef& profile) {
  ADonationsHandler* donations = Donations25Manager::Handler();
  // A second tap on the chosen donee takes the choice back.
  if (profile->ServerId == donations->DonorTarget()) {
    return donations->SelectDonorTarget(ADonationsHandler::kNobody);
  }
  donations->SelectDonorTarget(profile->ServerId, profile->VipLevel);
  // SelectDonorTarget reports no refusal, so the result is read back: a donee at the limit leaves
  // the old choice and gets the error sound.
  const bool isChosen = profile->ServerId == donations->DonorTarget();
  Sound::Play(isChosen ? "donations/chosen" : "ui/error");
}

// The rows keep their places under the player's finger.
void UIDonationsPopup::OnNewDonationSelected() {
  // With no rows, the update may have brought the first players, so the tab is built again.
  // Otherwise the shown players stay as they are, and newcomers appear at the next change of tab.
  if (retrievedPlayers.empty()) return OnTabEnabled(chosenTab_);
  Owner()->GetBelow<ListView>()->Refresh();
  UpdateDoneeText();
}

// --- words

void UIDonationsPopup::UpdateDoneeText() {
  const ProfileRef donee = Donations25Manager::Handler()->GetDonorTargetProfile();
  // Names the donee if there is one. Without one the player is asked to choose, but only when
  // there are players to choose from.
  Get<WindowFrame>()->SetText(
      donee ? Format(Localization::Localize("donations_supporting"), {donee->Name})
      : retrievedPlayers.empty() ? ""
                                 : Localization::Localize("donations_choose"));
}

void UIDonationsPopup::UpdateInfoText() {
  const ADonationsHandler* donations = Donations25Manager::Handler();
  info_vip_and_donation_amount->SetText(
      Format(Localization::Localize("donations_info_pct"),
             {FormatNumber(ADonationsHandler::DonationAmount * 100, Game::numberFormatInt)}));
  info_percent_donation_explanation->SetText(
      Format(Localization::Localize("donations_info_vip"),
             {VipHandler::GetVIPLevel(),
              FormatNumber(donations->BaseMonthlyDonationLimit(), Game::numberFormatInt)}));
  info_vip_varying_amount->SetActive(donations->DonationVersion != 2);
  // Also runs on each Facebook update, so the button goes away once logging in is no longer on
  // offer.
  inviteFriends->SetActive(FacebookPlugin::TaskAvailable(FacebookPlugin::FBTasks::TASK_LOGIN));
}

// --- ways out

void UIDonationsPopup::ClickJoinClub() {
  // Set before the window is switched off, because OnDisabled reads it.
  enteringLeagues = true;
  SetActive(false);
  LeaguesManager::EntryPoint = LeaguesEntryPoint::Leagues_Donation_Button;
  LeaguesManager::Instance()->OpenClubScene();
}

void UIDonationsPopup::OnInviteFriendsClicked() {
  constexpr auto kLogin = FacebookPlugin::FBTasks::TASK_LOGIN;
  // Asked again at the tap, since the button may not yet have caught up with a change.
  if (!FacebookPlugin::TaskAvailable(kLogin)) return;
  // Set before the task starts, as logging in can send the app to the background and the pause
  // should be put down to Facebook.
  TrackingComponent::CurrentIntent = AppPauseIntent::Facebook;
  FacebookPlugin::PerformTask(kLogin);
}
