/*
 * Runs the button that leads to the leagues, from the lobby or from beside the reels, and the
 * badge that calls for attention. DetermineState sums up connection, data, club and rewards in one
 * state, from which come both the text and what a tap does. Notices and a timer in OnFrame keep
 * the label up to date, except while TellOfSeasonsEnd holds it with isFlashingMessage. A tap first
 * checks the network, and Enter then acts on the result. The badge is a separate component that
 * reads the same controllers.
 */
#include "game/leagues/screens/door/LeaguesUILobbyButton.h"

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/badges/LeaguesAvatarManager.h"
#include "game/leagues/screens/home/LeaguesUIChatView.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/net/NetworkCheck.h"
#include "game/player/Player.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(LeaguesUILobbyButton, Component)
REGISTER_COMPONENT(LeaguesUILobbyNotif, Component)

static constexpr float kTipSeconds = 3.5f, kClubNameSeconds = 5, kSeasonNewsSeconds = 3.5f;

void LeaguesUILobbyButton::Describe(ClassTable<LeaguesUILobbyButton>& t) {
  using B = LeaguesUILobbyButton;
  t.Field("button", &B::button).Field("statusLabel", &B::statusLabel).Field("crest", &B::crest);
  t.Field("rewardsAvailableNotifier", &B::rewardsAvailableNotifier);
  t.Field("seasonOverTooltip", &B::seasonOverTooltip);
  t.Field("powerPlayMultiplier", &B::powerPlayMultiplier);
  t.Field("ignoreNewcomerOpen", &B::ignoreNewcomerOpen);
  t.Call("OnClick", &B::OnClick).Call("HideSeasonOverTip", &B::HideSeasonOverTip);
  t.Call(kLeaguesDataUpdate, &B::OnDataUpdate).Call(kLeagueEventUpdate, &B::OnDataUpdate);
  t.Call(kInternetConnectivityChange, &B::UpdateStatusLabel);
  t.Call(kPowerPlayStarted, &B::UpdatePowerPlayMultiplier);
  t.Call(kPowerPlayfinish, &B::UpdatePowerPlayMultiplier);
}

// Without a manager there is no rollover, so callers need no check of their own.
static bool IsSeasonRollover() {
  return LeaguesManager::Instance() && LeaguesManager::Instance()->IsInSeasonRollover;
}

void LeaguesUILobbyButton::OnCreated() {
  if (!LeaguesManager::FeatureCanBeShown()) return Owner()->Destroy();
  // A button made during the rollover counts the tip as shown. The tip is thus kept for a season
  // that ends while the button is there.
  hasShownSeasonOverTip = IsSeasonRollover();
}

void LeaguesUILobbyButton::OnStart() {
  NotificationCenter::AddObserver(this, {kLeaguesDataUpdate, kLeagueEventUpdate, kPowerPlayStarted,
                                         kPowerPlayfinish, kInternetConnectivityChange});
  // Draws the first state now, as no notice may come for a while.
  OnDataUpdate();
}

void LeaguesUILobbyButton::OnFrame() {
  // Checked at each frame, since availability can change without a notice; the work below runs
  // only once per interval.
  ShowIfOpen();
  if (Time::Now() <= nextRefresh) return;
  nextRefresh = Time::Now() + LeaguesManager::RefreshRequestInterval;
  LeaguesDataController* data = LeaguesManager::DAO();
  if (data && data->MyGuild()) data->GetGuildChat();
  UpdateStatusLabel();
}

// A level passed beside the reels may open the leagues.
bool LeaguesUILobbyButton::ShowIfOpen() {
  const bool isOpen = LeaguesManager::IsAvailable();
  // The button's own state serves as the memory of the last answer, so everything below happens
  // only when availability changes.
  if (button->IsOn() == isOpen) return isOpen;
  button->SetActive(isOpen);
  if (isOpen) Art::PrepareLater({"leagues/hall"});  // for the curtain
  UpdateStatusLabel();
  // Relies on a manager being there whenever IsAvailable is true. Data that has already arrived is
  // not asked for again.
  if (isOpen && !LeaguesManager::Instance()->InitialResponseSuccess) {
    LeaguesManager::Instance()->RequestInitialData();
  }
  return isOpen;
}

// --- what it tells

LeaguesButtonState LeaguesUILobbyButton::DetermineState() {
  using enum LeaguesButtonState;
  // The order matters: each check makes the next one possible. The data controller is used without
  // a check only after the first response has succeeded, and rewards are looked at only for a
  // player with a club.
  if (!JsonApiRequester::Instance().Reachable()) return no_internet;
  const LeaguesManager* leagues = LeaguesManager::Instance();
  if (!leagues || !leagues->InitialResponseSuccess) return no_initial_response;
  const LeaguesDataController& data = *LeaguesManager::DAO();
  // FirstGuild tells apart those without a club: while it is set, the player has never been in one
  // and is offered the bonus.
  if (!data.MyGuild()) return data.FirstGuild ? never_in_club : not_in_club;
  const bool hasReward =
      !LeaguesManager::EVENTS_API()->PendingRewards.empty() || data.SeasonRewardAmount != 0;
  return hasReward ? has_reward : club_member;
}

static std::string StatusText(LeaguesButtonState state) {
  switch (state) {
    using enum LeaguesButtonState;
    case no_internet:
      return Localization::Localize("internet_required");
    case never_in_club:
      return Format(Localization::Localize("join_bonus_upper"),
                    {MetricSystem::Abbreviate(LeaguesEconomy::Numbers().FirstGuildBonus, 2)});
    case not_in_club:
      return Localization::Localize("find_a_club_upper");
    case has_reward:
      return Localization::Localize("rewards_upper");
    case club_member:
      return LeaguesManager::DAO()->MyGuild()->Name.AsMarkup();
    case no_initial_response:
      return Localization::Localize("connecting");
  }
  // Each state returns above. Leaving out a default lets the compiler warn when a new state has no
  // text.
  return {};
}

void LeaguesUILobbyButton::UpdateStatusLabel() {
  // While the season's news is running, the routine owns the label; an update from a notice or the
  // timer would wipe its message.
  if (!statusLabel || isFlashingMessage) return;
  const LeaguesButtonState state = DetermineState();
  statusLabel->SetText(StatusText(state));
  ShowCrest();
  // Only the plain club name gives way to the news; a waiting reward keeps its text.
  if (state == LeaguesButtonState::club_member && IsSeasonRollover()) Start(TellOfSeasonsEnd());
}

void LeaguesUILobbyButton::ShowCrest() {
  // Some buttons have no crest. Without a club, or before there is a data controller, the crest is
  // a door.
  if (!crest) return;
  const GuildRef club = LeaguesManager::DAO() ? LeaguesManager::DAO()->MyGuild() : nullptr;
  crest->SetPicture(club ? LeaguesUIGuildAvatarHandler::GetGuildSpriteByID(club->AvatarId)
                         : "leagues/door");
}

// The label keeps the club's name for 5 seconds, then shows two messages of 3.5 seconds each, 12
// in all. The update at the end starts another round if the rollover still lasts.
Routine LeaguesUILobbyButton::TellOfSeasonsEnd() {
  isFlashingMessage = true;
  co_await Seconds(kClubNameSeconds);
  statusLabel->SetText(Localization::Localize("season_over_upper_ex"));
  co_await Seconds(kSeasonNewsSeconds);
  statusLabel->SetText(Localization::Localize("calculating_results_elips"));
  co_await Seconds(kSeasonNewsSeconds);
  // Cleared before the update, which would otherwise return at once and leave the last message
  // standing.
  isFlashingMessage = false;
  UpdateStatusLabel();
}

void LeaguesUILobbyButton::OnDataUpdate() {
  if (!ShowIfOpen()) return;
  UpdateStatusLabel();
  // The tip, the reward sign and the multiplier concern the machine being played, so the lobby
  // stops here.
  if (!GameLevelLoadLogic::InGame()) return;
  // The exchange stands last, so the tip is marked as shown only when the other conditions hold
  // and it really appears.
  if (seasonOverTooltip && IsSeasonRollover() && !std::exchange(hasShownSeasonOverTip, true)) {
    seasonOverTooltip->SetActive(true);
    CallLater("HideSeasonOverTip", kTipSeconds);
  }

  const std::string machine = LevelManager::currentLevelName();
  const LeaguesEventsController& events = *LeaguesManager::EVENTS_API();
  // The state alone is not enough, because a season reward or one from another machine sets it
  // too. The sign lights up only for a reward of this machine.
  const bool isRewarded =
      DetermineState() == LeaguesButtonState::has_reward &&
      std::ranges::count(events.PendingRewards, machine, &LeagueEventReward::machine) > 0;
  if (rewardsAvailableNotifier) rewardsAvailableNotifier->SetActive(isRewarded);
  const LeagueEvent* event = events.FindEventByMachine(machine);
  // A waiting reward takes precedence, and a machine without an unfinished event has no use for
  // the multiplier.
  if (!isRewarded && event && !event->IsComplete()) UpdatePowerPlayMultiplier();
}

void LeaguesUILobbyButton::UpdatePowerPlayMultiplier() {
  const LeaguesManager* leagues = LeaguesManager::Instance();
  if (!powerPlayMultiplier || !leagues || !leagues->PowerPlay.enabled) return;
  powerPlayMultiplier->SetText(Str(leagues->PowerPlay.multiplier, "X"));
  // Goes by the time left, so the notice of the end hides what the notice of the start has shown:
  // a multiplier of 2 reads "2X" until then.
  powerPlayMultiplier->SetActive(leagues->PowerPlay.SecondsLeft() > 0);
}

// --- the way in

void LeaguesUILobbyButton::OnClick() {
  // The network is checked anew at each tap, as the last known state may be out of date.
  App::CheckNetWorkImmediatly(this, [this](bool reachable) { Enter(reachable); });
}

// In any other scene the entry point keeps its former value.
void LeaguesUILobbyButton::SetLeaguesEntryPoint() {
  if (GameLevelLoadLogic::InLobby()) {
    LeaguesManager::EntryPoint = LeaguesEntryPoint::Leagues_Main_Menu_Button;
  } else if (GameLevelLoadLogic::InGame()) {
    LeaguesManager::EntryPoint = LeaguesEntryPoint::Leagues_Game_Scene_Button;
  }
}

void LeaguesUILobbyButton::Enter(bool reachable) {
  UpdateStatusLabel();
  LeaguesManager* leagues = LeaguesManager::Instance();
  if (!leagues) return;
  // The fresh check outweighs the stored state: if it failed, the tap is treated as offline
  // whatever DetermineState would say.
  switch (reachable ? DetermineState() : LeaguesButtonState::no_internet) {
    using enum LeaguesButtonState;
    case no_internet:
      // Trying again repeats the whole tap, network check included.
      return leagues->TellOffline(this, [this] { OnClick(); });
    case no_initial_response:
      // The scene is not opened without data; the tap only asks for it once more.
      return leagues->RequestInitialData();
    case never_in_club:
      SetLeaguesEntryPoint();
      // The entry point is set first, so it is in place for whatever opens. Newcomers see the
      // promo unless this button is told to skip it.
      return ignoreNewcomerOpen ? leagues->OpenClubScene() : LeaguesScreenSlots::ShowPromo();
    // Covers players with a club, with or without a reward, and those who have left one.
    default:
      SetLeaguesEntryPoint();
      return leagues->OpenClubScene();
  }
}

// --- the badge

void LeaguesUILobbyNotif::Describe(ClassTable<LeaguesUILobbyNotif>& t) {
  t.Field("notifObject", &LeaguesUILobbyNotif::notifObject);
  t.Call(kLeaguesDataUpdate, &LeaguesUILobbyNotif::OnDataUpdate);
}

void LeaguesUILobbyNotif::OnStart() { NotificationCenter::AddObserver(this, kLeaguesDataUpdate); }

void LeaguesUILobbyNotif::OnDataUpdate() {
  // Without a data controller the badge stays as it was.
  if (!LeaguesManager::DAO()) return;
  // One reason is enough, and the badge goes out only when none of the three holds.
  notifObject->SetActive(HasNeverJoined() || HasIncompleteEvent() || HasUnreadChat());
}

bool LeaguesUILobbyNotif::HasNeverJoined() {
  const LeaguesDataController* data = LeaguesManager::DAO();
  // The same test as never_in_club, but without regard to the connection or the first response.
  return data && data->FirstGuild && !data->MyGuild();
}

bool LeaguesUILobbyNotif::HasIncompleteEvent() {
  const LeaguesEventsController* events = LeaguesManager::EVENTS_API();
  return events && !events->GetSortedIncompleteEvents().empty();
}

bool LeaguesUILobbyNotif::HasUnreadChat() { return LeaguesUIChatNotif::CountUnread() > 0; }
