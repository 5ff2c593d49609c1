/*
 * Shows one player's card from two sources: a guild member, which carries little, and a profile,
 * which fills the rest. Show fills the window before opening it; Setup draws the member's part,
 * then SetupWithProfile takes over with a profile already held or with the service's answer.
 * currentProfile and currentGuildMember say whom it shows, and for most questions the profile goes
 * first once it is there. Closing clears both, so that an opening without Show falls back to the
 * player. Notices about clubs, the player's own profile and failed requests redraw parts of the
 * open card.
 */
#include "game/social/window/PlayerProfileWindow.h"

#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SocialNotices.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/goals/achievements/AchievementFlyout.h"
#include "game/goals/achievements/AchievementLevelDisplay.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "game/leagues/screens/clubs/LeaguesUIGuildInfoPopup.h"
#include "game/leagues/screens/frame/LeaguesUITabManager.h"
#include "game/lobby/links/NavigationTracker.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/inbox/UIProfileInbox.h"
#include "game/social/profiles/ProfileServerController.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/social/window/PlayerProfileEditPopup.h"
#include "game/storage/KnobsModel.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/windows/CanvasMonolithWindow.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "game/ui/windows/WindowStack.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

REGISTER_COMPONENT(PlayerProfileWindow, Component)
void PlayerProfileWindow::Describe(ClassTable<PlayerProfileWindow>& t) {
  using W = PlayerProfileWindow;
  t.Field("tabManager", &W::tabManager).Field("avatarSlot", &W::avatarSlot);
  t.Field("nameText", &W::nameText).Field("locationText", &W::locationText);
  t.Field("levelText", &W::levelText).Field("vipLevelText", &W::vipLevelText);
  t.Field("biggestWinText", &W::biggestWinText).Field("leaguePointsText", &W::leaguePointsText);
  t.Field("vipTierText", &W::vipTierText).Field("vipTierCrest", &W::vipTierCrest);
  t.Field("experienceSlider", &W::experienceSlider).Field("editButton", &W::editButton);
  t.Field("editPopup", &W::editPopup).Field("achievementIcon", &W::achievementIcon);
  t.Field("clubGroup", &W::clubGroup).Field("noClubText", &W::noClubText);
  t.Field("inbox", &W::inbox);
  t.Field("clubDisplay", &W::clubDisplay).Field("clubTierDisplay", &W::clubTierDisplay);
  t.Field("inviteButton", &W::inviteButton);
  t.Field("inviteDisabledOverlayButton", &W::inviteDisabledOverlayButton);
  t.Field("friendsTabButton", &W::friendsTabButton).Field("wallButton", &W::wallButton);
  t.Field("inviteTooltip", &W::inviteTooltip).Field("inviteTooltipText", &W::inviteTooltipText);
  t.Call("OpenProfileEditPopup", &W::OpenProfileEditPopup);
  t.Call("OnClickAchievement", &W::OnClickAchievement);
  t.Call("OnClickClubButton", &W::OnClickClubButton);
  t.Call("OnClickWallButton", &W::OnClickWallButton);
  t.Call(kGuildListUpdate, &W::OnGuildListUpdate);
  t.Call(kMyProfileUpdateRecieved, &W::OnMyProfileUpdateRecieved);
  t.Call(ProfileServerController::FAILURE_NOTIFICATION, &W::OnProfilesRequestFailed);
}

// The leagues and the inbox reach the window through these slots. The lambda picks the overload of
// Show that takes a guild member.
FILL_SLOTS {
  LeaguesSocialSlots::CanShowProfileWindow = &PlayerProfileWindow::CanShowProfileWindow;
  InboxSlots::CanShowProfileWindow = &PlayerProfileWindow::CanShowProfileWindow;
  LeaguesSocialSlots::ShowProfileWindow = [](const GuildMemberRef& member,
                                             const std::string& sender) {
    PlayerProfileWindow::Show(member, sender);
  };
}

namespace {

bool InLeagues() { return GameLevelLoadLogic::GetCurrentLoadedScene() == GameScenes::clubs; }

// Null while the leagues have no data controller, so callers test the result or make sure of a
// guild first.
GuildMemberRef MyLeagueMember() {
  return LeaguesManager::DAO() ? LeaguesManager::DAO()->MyProfile() : nullptr;
}

// The social side is asked about the player as kMe and about others by number: 42 becomes "42".
std::string SocialIdOf(int serverId) {
  return PlayerProfileWindow::IsMe(serverId) ? PlayerMember::kMe : Str(serverId);
}

std::string ShortFigure(const Decimal& figure) {
  return MetricSystem::Abbreviate(figure, 3, true, true, 1000, true);
}

}  // namespace

// --- opening

bool PlayerProfileWindow::CanShowProfileWindow() {
  const JsonDictionary knobs = KnobsModel::getGameplayKnobs();
  // A missing pp_e allows the window; only one that is present and false forbids it. Both features
  // have to be showable as well.
  return FeatureLocker::FeatureCanBeShown(FeatureNames::PLAYER_PROFILE) &&
         FeatureLocker::FeatureCanBeShown(FeatureNames::LEAGUES) &&
         (!knobs.Contains("pp_e") || knobs.getBool("pp_e"));
}

// Filled before it opens, so that it doesn't ask for the player's own card first. One that shows
// somebody already gives its place back, and takes it again.
static PlayerProfileWindow* ClosedProfileWindow() {
  if (!PlayerProfileWindow::CanShowProfileWindow()) return nullptr;
  auto* window = CanvasWindowManager::Instance()->GetWindow<PlayerProfileWindow>();
  if (!window) return nullptr;
  // Cleared before the closing, or OnDisabled would open the sender's window in the middle of the
  // change. Callers fill the window only after this, since OnDisabled also drops the player shown.
  window->returnToSender = false;
  if (window->IsActive()) window->Get<CanvasMonolithWindow>()->CloseWindow();
  return window;
}

void PlayerProfileWindow::Show(const ProfileRef& profile, const std::string& sender) {
  // A null profile ends here, before a window that is already open gets closed.
  PlayerProfileWindow* window = profile ? ClosedProfileWindow() : nullptr;
  if (!window) return;
  window->SetupWithProfile(profile, false);
  // Set after ClosedProfileWindow has cleared it. An empty sender means that closing leads
  // nowhere; OnDisabled acts on a named one.
  window->returnToSender = !sender.empty();
  window->sender = sender;
  CanvasWindowManager::Instance()->ShowCanvasMonolith<PlayerProfileWindow>(128);
}

void PlayerProfileWindow::Show(const GuildMemberRef& member, const std::string& sender) {
  PlayerProfileWindow* window = member ? ClosedProfileWindow() : nullptr;
  if (!window) return;
  window->Setup(member);
  if (!window->currentGuildMember) return;  // it has said why
  window->returnToSender = !sender.empty();
  window->sender = sender;
  CanvasWindowManager::Instance()->ShowCanvasMonolith<PlayerProfileWindow>(128);
}

void PlayerProfileWindow::OnCreated() {
  // For such a player neither notices nor buttons are hooked up; OnEnabled closes the window as
  // soon as it opens.
  if (Player::Instance().isTroll) return;
  NotificationCenter::AddObserver(
      this, {ProfileServerController::PROFILE_UPDATE_NOTIFICATION,
             ProfileServerController::FAILURE_NOTIFICATION, kGuildListUpdate});
  inviteButton->onClick.Add(this, [this] { onClick_InviteButton(); });
  inviteDisabledOverlayButton->onClick.Add(this, [this] { onClick_InviteDisabledOverlayButton(); });
}

void PlayerProfileWindow::OnEnabled() {
  if (Player::Instance().isTroll) return Hide();
  inviteTooltip->SetActive(false);
  // A tab that was already chosen is kept; only a negative ChosenTab leads to the card.
  if (tabManager->ChosenTab() < 0) tabManager->EnableTab(TAB_PROFILE);
  // Show has filled one of the two by now, and that must not be overwritten.
  if (!currentProfile && !currentGuildMember) SetupMyself();
}

void PlayerProfileWindow::SetupMyself() {
  const GuildMemberRef member = MyLeagueMember();
  auto* profiles = ProfilesManager::PROFILES();
  // The league's record goes first because Setup looks up the profile as well. The profile alone
  // serves when the leagues don't know the player.
  if (member) return Setup(member);
  if (profiles) SetupWithProfile(profiles->MyProfile(), false);
}

void PlayerProfileWindow::Hide() {
  if (auto* window = Get<CanvasMonolithWindow>()) window->CloseWindow();
}

void PlayerProfileWindow::OnDisabled() {
  if (Owner()->IsOn() || Frame::IsQuitting()) return;  // it merely goes with its scene
  // The flag is cleared before another window opens, so that one closing brings the sender back
  // once. A sender other than these two names opens nothing.
  if (std::exchange(returnToSender, false)) {
    auto* windows = CanvasWindowManager::Instance();
    if (sender == "online") windows->ShowCanvasMonolith("UIOnlinePlayersPopup", 128);
    if (sender == "guildInfoPopup") windows->ShowCanvasMonolith<LeaguesUIGuildInfoPopup>(128);
  }
  sender.clear();
  tabManager->EnableTab(TAB_PROFILE);
  currentProfile.reset();
  currentGuildMember.reset();
  // The flyout belongs to the achievement icon on this card and must not stay behind without it.
  ConnectionlessPopupManager::PutAway("AchievementFlyout");
}

// A service that is switched off while the window is up takes it away.
bool PlayerProfileWindow::RefuseIfForbidden() {
  // Setup and SetupWithProfile call this last, since Hide can lead to OnDisabled, which clears the
  // player that they are still reading.
  if (CanShowProfileWindow()) return false;
  if (CompanyDevices::CompanyDevice()) {
    Log::Error("Showing player profile window without checking if we're allowed to");
  }
  Hide();
  return true;
}

bool PlayerProfileWindow::CheckConnection(const GuildMemberRef& member) {
  if (JsonApiRequester::Instance().Reachable()) {
    // A member without a guild (-1) is good enough outside the leagues scene. Inside it, that
    // counts as a failure, just like a missing connection.
    if (member->GuildServerId != -1 || !InLeagues()) return true;
    Log::Info("PlayerProfileWindow::No Guild Member");
  } else {
    Log::Info("PlayerProfileWindow::No Internet");
  }
  Hide();
  // The leagues scene reports the failure through its own error notice. Elsewhere only a missing
  // connection gets this far, so the popup can speak of the internet.
  if (InLeagues()) {
    LeaguesScreenSlots::TellOfNextFailure();
    LeaguesManager::NOTIFY_API()->Notify(kErrorNullResponse);
  } else {
    // The retry runs after this call has ended, so it holds its own reference to the member. It
    // goes through Show, which repeats all the checks.
    NoConnectionPopup::ShowPopup("OnClickProfile",
                                 Localization::Localize("profile_requires_internet"),
                                 NoConnectionPopup::Again([member] { Show(member); }));
  }
  return false;
}

// --- the player that it shows

// The leagues and the profiles number players alike; the one may know the player before the other.
bool PlayerProfileWindow::IsMe(int serverId) {
  const GuildMemberRef member = MyLeagueMember();
  auto* profiles = ProfilesManager::PROFILES();
  return (member && member->Id() == serverId) ||
         (profiles && profiles->MyProfile()->ServerId == serverId);
}

// Guards against late answers: if player 7 was asked for and the window has moved on to player 9,
// IsShowing(7) is false and the answer is dropped.
bool PlayerProfileWindow::IsShowing(int serverId) const {
  if (currentProfile) return currentProfile->ServerId == serverId;
  // The player's league number may be missing or differ from the profile's, so two numbers that
  // both mean the player also match.
  return currentGuildMember && (currentGuildMember->Id() == serverId ||
                                (IsMe(serverId) && IsMe(currentGuildMember->Id())));
}

void PlayerProfileWindow::ShowLoading(bool loading) {
  auto* frame = Get<WindowFrame>();
  loading ? frame->Wait() : frame->ShowContent();
}

// Draws what both sources know. Each part that depends on isMe is set either way, because the same
// window serves one player after another.
void PlayerProfileWindow::ShowWhoItIs(bool isMe, const PlainText& name, const AvatarLook& look,
                                      int vipLevel, int tierLevel) {
  nameText->SetText(name);
  avatarSlot->Setup(look);
  vipLevelText->SetText(Str(Localization::Localize("vip_upper"), " ", vipLevel));
  // The tier follows tierLevel, not the number in the label: for the player's own league record,
  // Setup passes the level from VipHandler.
  const TierName tier = VipTiers::GetTierNameFromVipLevel(tierLevel);
  vipTierText->UpdateText(tier);
  vipTierCrest->UpdateSprite(tier);
  experienceSlider->SetActive(isMe);
  editButton->SetActive(isMe);
  friendsTabButton->SetActive(isMe);
  constexpr float kHalfATab = 145;  // the two that are left stand in the middle
  Object* tabs = tabManager->Owner();
  // The position is absolute, not a shift, so repeated fills don't push the tabs further: x is 0
  // for the player and 145 for others, and y stays.
  tabs->SetPosition(Vec2{isMe ? 0 : kHalfATab, tabs->Position().y});
  const Decimal needed = Economy::xpNeeded;
  // 30 of 120 points fill the bar to 0.25, and more than needed stops at 1. When nothing is needed
  // the bar is 0, which avoids a division by zero. The figures are the player's own, which is why
  // the bar is hidden on other cards.
  experienceSlider->SetValue(
      needed > 0 ? std::clamp((Player::Instance().experience() / needed).ToFloat(), 0.f, 1.f) : 0);
}

void PlayerProfileWindow::Setup(const GuildMemberRef& member) {
  auto* profiles = ProfilesManager::PROFILES();
  if (!member || !profiles || !CheckConnection(member)) return;
  Log::Info("PlayerProfileWindow::Setup - " + member->ToString());
  // Set only after the checks: Show takes a null here as a refusal and doesn't open the window.
  currentGuildMember = member;
  // IsShowing goes by the profile first, so one left from the former player would make it reject
  // the answer for this member.
  currentProfile.reset();

  const bool isMe = IsMe(member->Id());
  ShowWhoItIs(isMe, member->name, {member->avatarId, member->FacebookId, member->UseFacebook},
              member->vipLevel, isMe ? VipHandler::GetVIPLevel() : member->vipLevel);
  // What the member's record doesn't supply is blanked or hidden, so that nothing of the former
  // player stays on the card during the wait.
  levelText->SetText("");
  locationText->SetText("");
  biggestWinText->SetText("???");
  leaguePointsText->SetText("???");
  achievementIcon->SetActive(false);
  clubGroup->SetActive(false);
  noClubText->SetActive(false);
  wallButton->SetActive(false);
  inviteButton->SetActive(false);
  inviteDisabledOverlayButton->SetActive(false);
  ShowLoading(true);

  // The leagues and the server may not have a number for the player yet; the device knows enough.
  const int id = isMe ? profiles->MyProfile()->ServerId : member->Id();
  if (id == 0) return SetupWithProfile(profiles->MyProfile(), true);
  // A profile that is returned at once is drawn as an older one (false); one that comes through
  // the callback is drawn as a recent response (true).
  const ProfileRef known =
      profiles->GetProfile(id, [self = Ref<PlayerProfileWindow>(this), id](ProfileRef profile) {
        if (self && self->IsShowing(id)) self->SetupWithProfile(profile, true);
      });
  if (known) SetupWithProfile(known, false);
  RefuseIfForbidden();
}

void PlayerProfileWindow::SetupWithProfile(const ProfileRef& profile, bool recentResponse) {
  // A null answer leaves the card as it is, waiting display included, until
  // OnProfilesRequestFailed or another fill ends the wait.
  if (!profile) return;
  Log::Info("PlayerProfileWindow::SetupProfile - " + profile->ToString());
  // Set before ShowClub, which reads it. currentGuildMember stays beside it, because the club
  // button in the leagues scene goes by the member.
  currentProfile = profile;
  const bool isMe = IsMe(profile->ServerId);
  ShowWhoItIs(isMe, profile->Name, profile->Look(), profile->VipLevel, profile->VipLevel);
  levelText->SetText(Str(profile->Level));
  locationText->SetText(profile->Hometown);
  biggestWinText->SetText(ShortFigure(profile->BiggestWin()));
  leaguePointsText->SetText(ShortFigure(profile->LifetimeLeaguePoints));
  achievementIcon->levelOfProfile = isMe ? OwnAchievementLevel() : profile->AchievementLevel;
  achievementIcon->UpdateProfile();
  achievementIcon->SetActive(true);
  // The last argument is turned round: true for a profile that was already held, false for one
  // that has just come from the service.
  inbox->SetProfile(profile, isMe, !recentResponse);
  const SocialManager* social = SocialManager::Instance();
  wallButton->SetActive(!InLeagues() && social && social->IsAvailable() &&
                        !social->IsBlockedPlayer(SocialIdOf(profile->ServerId)));
  ShowClub();
  ShowLoading(false);
  RefuseIfForbidden();
}

void PlayerProfileWindow::RestoreProfileAndTab(const ProfileRef& profile, int tab) {
  // A null profile is stored too. If no member is set either, the next opening then shows the
  // player.
  currentProfile = profile;
  if (profile) SetupWithProfile(profile, false);
  tabManager->EnableTab(tab);
}

void PlayerProfileWindow::OnMyProfileUpdateRecieved() {
  if (Player::Instance().isTroll) return Hide();
  // The profile decides, and the member only while no profile has come. A card of somebody else is
  // left alone, and so is an empty window.
  const bool showsMe = currentProfile       ? IsMe(currentProfile->ServerId)
                       : currentGuildMember ? IsMe(currentGuildMember->Id())
                                            : false;
  if (showsMe) SetupMyself();
}

// --- the club

void PlayerProfileWindow::ShowClub() {
  const int club = currentProfile->GuildServerId;
  const bool isMe = IsMe(currentProfile->ServerId);
  LeaguesDataController* leagues = LeaguesManager::DAO();
  // There are three cases. With -1 there is no club; a club that the leagues hold is drawn now;
  // one that they don't hold stays hidden while it is asked for.
  const bool isKnown = club != -1 && leagues && leagues->GetGuild(club);
  clubGroup->SetActive(isKnown);
  noClubText->SetActive(club == -1 && isMe);
  // Without a club, the player's own card has the text about it, and another player's card may
  // offer an invitation instead.
  if (club == -1) return ShowInvite(isMe);
  inviteButton->SetActive(false);
  inviteDisabledOverlayButton->SetActive(false);
  if (isKnown) {
    clubDisplay->Refresh(club);
    clubTierDisplay->Refresh(club);
  } else if (leagues) {
    leagues->GetGuildAndMembers(club);  // kGuildListUpdate brings it
  }
}

void PlayerProfileWindow::OnGuildListUpdate() {
  if (!currentProfile || currentProfile->GuildServerId == -1) return;
  // The notice doesn't say which club has come, so the one on the card is looked up again. If it
  // is still unknown, its group stays hidden until a later notice.
  const bool isKnown = LeaguesManager::DAO()->GetGuild(currentProfile->GuildServerId) != nullptr;
  clubGroup->SetActive(isKnown);
  if (!isKnown) return;
  clubDisplay->Refresh(currentProfile->GuildServerId);
  clubTierDisplay->Refresh(currentProfile->GuildServerId);
}

static bool LeadsAClub() {
  // Tested first, because outside a guild there may be no record of the player, and the next lines
  // use it directly.
  if (!LeaguesManager::IsAvailableAndInGuild()) return false;
  const GuildMemberRef me = MyLeagueMember();
  return me->GuildMaster || me->Officer;
}

void PlayerProfileWindow::ShowInvite(bool isMe) {
  const bool shows = LeaguesManager::IsAvailableAndInGuild() && !isMe;
  // A leader gets a usable button. An ordinary member gets an unusable one with the overlay, whose
  // click explains why. On the player's own card, or without a guild, neither shows.
  canInvite_ = shows && LeadsAClub();
  inviteButton->SetActive(shows);
  inviteButton->SetUsable(canInvite_);
  inviteDisabledOverlayButton->SetActive(shows && !canInvite_);
}

void PlayerProfileWindow::onClick_InviteButton() {
  // The rank is tested again at the click, as it may have changed since the button was drawn.
  if (!currentProfile || !LeadsAClub()) return;
  canInvite_ = false;  // once while the window is open
  inviteButton->SetUsable(false);
  LeaguesManager::DAO()->InviteMemberToMyGuild(
      currentProfile->ServerId, [self = Ref<PlayerProfileWindow>(this)](bool succeeded) {
        if (!self || !self->IsActive()) return;
        self->ShowTooltip(succeeded ? Localization::Localize("invite_sent_ex")
                                    : Localization::Localize("invite_error"));
      });
}

void PlayerProfileWindow::onClick_InviteDisabledOverlayButton() {
  ShowTooltip(Localization::Localize("only_leaders_invite"));
}

void PlayerProfileWindow::ShowTooltip(const std::string& text) {
  inviteTooltipText->SetText(text);
  // The earlier wait has to end first. Otherwise a tooltip shown at second 0 would, at second 4,
  // hide another one shown at second 3.
  Stop(tooltip_);
  tooltip_ = Start(HideTooltipLater());
}

Routine PlayerProfileWindow::HideTooltipLater() {
  inviteButton->SetUsable(false);
  inviteTooltip->SetActive(true);
  co_await Seconds(4);
  inviteTooltip->SetActive(false);
  // Read after the wait, so that a ShowInvite in the meantime counts. After an invitation it is
  // false and the button stays unusable.
  inviteButton->SetUsable(canInvite_);
}

// --- its buttons

void PlayerProfileWindow::OpenProfileEditPopup() {
  if (!currentProfile || !IsMe(currentProfile->ServerId)) return;
  WindowStack::Open(editPopup->Owner(), WindowStack::Through::Nothing);
}

void PlayerProfileWindow::OnClickAchievement() {
  if (!currentProfile || !IsMe(currentProfile->ServerId)) return;
  AchievementLevelUIHandler::Instance()->ShowFlyout(achievementIcon->Owner(), FlyoutPoint::Profile);
}

void PlayerProfileWindow::OnClickWallButton() {
  if (!currentProfile) return;
  // Taken before Hide, since OnDisabled clears currentProfile.
  const std::string member = SocialIdOf(currentProfile->ServerId);
  // Otherwise the closing would open the sender's window as well as the wall.
  returnToSender = false;
  Hide();
  ProfileScreenSlots::ShowPlayerProfile(member, ProfileTab::WallPost);
}

void PlayerProfileWindow::OnClickClubButton() {
  auto* windows = CanvasWindowManager::Instance();
  // In the leagues scene the member decides, and only a club other than the player's own opens;
  // for the same club this window just closes. Elsewhere the profile decides, and closing the
  // club's window leads back to this card.
  if (InLeagues()) {
    const GuildMemberRef me = MyLeagueMember();
    if (currentGuildMember && me && currentGuildMember->GuildServerId != me->GuildServerId) {
      if (auto* club = windows->ShowCanvasMonolith<LeaguesUIGuildInfoPopup>(128)) {
        club->ShowGuild(currentGuildMember->GuildServerId, true);
      }
    }
  } else if (currentProfile) {
    if (auto* club = windows->ShowCanvasMonolith<LeaguesUIGuildInfoPopup>(128)) {
      club->ShowGuild(currentProfile->GuildServerId, true);
      // Copied now, because the Hide below leads to the clearing of the profile and the sender.
      club->OnDisable_callback = [profile = currentProfile, sender = sender,
                                  back = returnToSender] {
        Show(profile);
        // Show was called without a sender and has reset both fields, so the way back is restored
        // only after it.
        if (auto* window = CanvasWindowManager::Instance()->GetWindow<PlayerProfileWindow>()) {
          window->returnToSender = back;
          window->sender = sender;
        }
      };
    }
    // The lambda already holds the old value. Clearing it here keeps OnDisabled from opening the
    // sender's window along with the club's.
    returnToSender = false;
  }
  Hide();
}
