/*
 * Runs the league scene: it decides which container is seen, opens the windows, hands out rewards
 * one by one and asks for fresh data at intervals. Data notices lead to OnDataUpdate, which
 * compares the player's membership with what was stored last and then switches the containers.
 * OnFrame drives the rest: the purse, the next reward and two refresh timers. Other screens reach
 * it through Instance() or LeaguesScreenSlots, and since parts of the scene may be absent, they
 * are checked before use.
 */
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/AtRest.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/LeaguesTracker.h"
#include "game/leagues/screens/clubs/LeaguesUIGuildInfoPopup.h"
#include "game/leagues/screens/events/LeaguesUIEventDetails.h"
#include "game/leagues/screens/events/LeaguesUIEventRewardsPopup.h"
#include "game/leagues/screens/events/LeaguesUIFirstGuildPopup.h"
#include "game/leagues/screens/frame/LeaguePopups.h"
#include "game/leagues/screens/home/LeaguesUIHasGuildContainer.h"
#include "game/leagues/screens/home/LeaguesUIMembersView.h"
#include "game/leagues/screens/seasons/LeaguesUISeasonRewards.h"
#include "game/leagues/screens/seasons/LeaguesUITierViewStandalone.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(LeaguesUIMainManager, Component)

void LeaguesUIMainManager::Describe(ClassTable<LeaguesUIMainManager>& t) {
  using M = LeaguesUIMainManager;
  t.Field("headerUI", &M::headerUI).Field("noGuildContainer", &M::noGuildContainer);
  t.Field("guildStandingsTiersContainer", &M::guildStandingsTiersContainer);
  t.Field("hasGuildContainer", &M::hasGuildContainer);
  t.Field("collectCoinsPos", &M::collectCoinsPos);
  t.Field("tiersViewStandalone", &M::tiersViewStandalone).Field("helpPopup", &M::helpPopup);
  t.Field("contributePopup", &M::contributePopup);
  t.Field("loadingPopup", &M::loadingPopup).Field("messagePopup", &M::messagePopup);
  t.Field("seasonRewardsPopup", &M::seasonRewardsPopup);
  t.Field("eventDetailsPopup", &M::eventDetailsPopup);
  t.Field("eventRewardsPopup", &M::eventRewardsPopup);
  t.Field("removePlayerPopup", &M::removePlayerPopup);
  // These handlers belong to the notices that OnStart subscribes to. Both data notices share one
  // handler, so OnDataUpdate must bear being run again with nothing changed.
  t.Call(kLeaguesDataUpdate, &M::OnDataUpdate).Call(kMyProfileUpdate, &M::OnDataUpdate);
  t.Call(kErrorNullResponse, &M::OnError_Null_Response);
  t.Call(kInternetConnectivityChange, &M::TellOfNextFailure);
  t.Call("OnInfoButtonClicked", &M::OnInfoButtonClicked);
  t.Call("ToggleGuildStandingsTearsConainer", &M::ToggleGuildStandingsTearsConainer);
}

FILL_SLOTS {
  using M = LeaguesUIMainManager;
  LeaguesScreenSlots::ResetRefreshTime = M::IfThere<&M::ResetRefreshTime>();
  LeaguesScreenSlots::OnJoinSucceeded = M::IfThere<&M::OnGuildJoinSuccess>();
  LeaguesScreenSlots::TellOfNextFailure = M::IfThere<&M::TellOfNextFailure>();
}

// The scene's own lie beside the queue.
static void OpenPopup(Object* popup) { WindowStack::Open(popup, WindowStack::Through::Nothing); }

// Also false while there is no LeaguesManager at all.
static bool HasAnswer() {
  return LeaguesManager::Instance() && LeaguesManager::Instance()->InitialResponseSuccess;
}

void LeaguesUIMainManager::OnStart() {
  Art::ShowLateBriefly();  // the curtain is still down
  NotificationCenter::AddObserver(this, {kLeaguesDataUpdate, kMyProfileUpdate, kErrorNullResponse,
                                         kInternetConnectivityChange});
  // Only logged: the scene goes on, and OnDataUpdate leaves the membership alone until the answer
  // is there.
  if (!HasAnswer()) {
    Log::Error("ERROR: Shouldn't be in Leagues Scene w/o initial response success!");
  }
  // Comes before the tab and the work below, so that the containers are already switched when
  // those act on them.
  OnDataUpdate();
  // The index is taken and set back to -1 even if there is no container, so a wish from another
  // scene counts for one start only.
  if (int tab = std::exchange(tabIndexFromOtherScene, -1); tab >= 0 && hasGuildContainer) {
    hasGuildContainer->SetContainerTab(tab);
  }
  // Emptied before it runs, so the work is done once and may itself leave new work for a later
  // start.
  if (auto work = std::exchange(DoOnStart, nullptr)) work();
  NotificationCenter::PostNotification(this, kClubsOpen);
}

// --- news

void LeaguesUIMainManager::OnDataUpdate() {
  LeaguesDataController* data = LeaguesManager::DAO();
  if (!data) return ShowContainers();
  // Worked out anew at each update. ShowNextReward clears it when it asks for the window, and it
  // comes back for as long as the data say that the prize is owed.
  owesFirstClubPrize = data->MyGuild() && (data->FirstGuild || !data->HasCollectedFirstGuildReward);
  // Must come before ShowContainers, since a removal from the club also ends the view of the
  // standings.
  if (HasAnswer()) TellOfMembership(*data);
  ShowContainers();
}

// One at a time, when the player sees the hall and nothing else.
void LeaguesUIMainManager::ShowNextReward() {
  const LeaguesDataController* data = LeaguesManager::DAO();
  // Runs each frame, so anything that covers the hall, waits in the queue or still flies puts the
  // reward off, not away. An opened reward window is itself on the stack and holds back the next
  // one.
  if (!data || TransitionUI::Instance()->IsActivated() ||
      CanvasWindowManager::Instance()->HasQueuedWindows() || !WindowStack::FromTop().empty() ||
      CoinsEffectsManager::Instance()->IsFlying() || AtRestSlots::IsWinNew()) {
    return;
  }
  // The first club's prize comes before event rewards, and those before the season's. While event
  // rewards are pending the season has to wait.
  if (std::exchange(owesFirstClubPrize, false)) {
    CanvasWindowManager::Instance()->ShowCanvasMonolith<LeaguesUIFirstGuildPopup>(128);
  } else if (!LeaguesManager::EVENTS_API()->PendingRewards.empty()) {
    if (eventRewardsPopup) eventRewardsPopup->Show();
  } else if (data->SeasonRewardAmount != 0) {
    if (seasonRewardsPopup) seasonRewardsPopup->Show();
  }
}

// What has happened since the last time, also to a player who was away. Until the server has
// answered there is no telling.
void LeaguesUIMainManager::TellOfMembership(LeaguesDataController& data) {
  // Leaves the stored values alone too, so the comparison is made up for once the doubt is over.
  if (data.isMembershipInDoubt) return;
  const GuildMember& me = *data.MyProfile();
  auto congratulate = [this](const char* key) {
    ShowMessage(Format(Localization::Localize(key), {"<color=#ffffff>", "</color>"}));
  };
  // A stored club together with a negative id from the server means that the player was removed.
  // The stored id is still needed for the tracker here, so it must not be overwritten before this
  // point.
  if (LeaguesDataController::PrefSaysIsInGuild() && me.GuildServerId < 0) {
    showingStandings = false;
    ShowMessage(Localization::Localize("removed_from_club"));
    LeaguesTracker::TrackGuildKicked(LeaguesDataController::Pref_GuildId());
  }
  // Only a rise is announced. A lost rank is stored below without a word, and so a later return to
  // it is announced again.
  if (me.GuildMaster && !LeaguesDataController::IsMaster()) {
    congratulate("became_leader");
  }
  if (me.Officer && !LeaguesDataController::IsOfficer()) {
    congratulate("became_co_leader");
  }
  // The server may still name a club that the player has just left. With 7 as both ids, -1 is
  // stored instead, so that the club's later absence isn't taken for a removal.
  const bool hasLeft = me.GuildServerId == data.LeftGuildId;
  LeaguesDataController::SetPref_GuildId(hasLeft ? -1 : me.GuildServerId);
  LeaguesDataController::SetIsMaster(me.GuildMaster);
  LeaguesDataController::SetIsOfficer(me.Officer);
}

// --- the containers

void LeaguesUIMainManager::ShowContainers() {
  // One of three states holds: the standings, the screens without a club, or those with one. The
  // header goes away with the standings, and missing data count as no club.
  const bool hasClub = LeaguesManager::DAO() && LeaguesManager::DAO()->MyGuild();
  auto show = [](Component* part, bool on) {
    if (part) part->SetActive(on);
  };
  if (headerUI) headerUI->SetActive(!showingStandings);
  if (guildStandingsTiersContainer) guildStandingsTiersContainer->SetActive(showingStandings);
  if (noGuildContainer) noGuildContainer->SetActive(!showingStandings && !hasClub);
  show(hasGuildContainer, !showingStandings && hasClub);
}

void LeaguesUIMainManager::OnGuildJoinSuccess() {
  // The standings would otherwise stay in front of the new club.
  showingStandings = false;
  ShowContainers();
  if (hasGuildContainer) hasGuildContainer->ResetContainerTabs();
}

void LeaguesUIMainManager::ToggleGuildStandingsTearsConainer() {
  showingStandings = !showingStandings;
  // Opening the standings only switches the containers. On the way back the data are looked at
  // again, and OnDataUpdate ends in ShowContainers in any case.
  showingStandings ? ShowContainers() : OnDataUpdate();
}

// --- keeping up to date

void LeaguesUIMainManager::ResetRefreshTime() { nextRefresh = nextSlowRefresh = Time::Now(); }

// Many windows pay and take credits here. Flying coins have a purse of their own.
void LeaguesUIMainManager::UpdatePurse() {
  const Decimal credits = Player::Instance().credits();
  // While coins fly, creditsShown stays old on purpose. If 100 goes to 150 during a flight, the
  // notice follows once the coins have landed.
  if (credits == creditsShown || CoinsEffectsManager::Instance()->IsFlying()) return;
  creditsShown = credits;
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

void LeaguesUIMainManager::OnFrame() {
  UpdatePurse();
  ShowNextReward();
  // The next time is set before the club is looked at, so without a club the check also waits a
  // full interval. It counts from now, so a long pause brings one request, not several. After
  // ResetRefreshTime at 50, nothing is due at 50 itself; at 50.1 with an interval of 10 it is, and
  // the next follows after 60.1. A true result also means that DAO() can be used.
  auto isDue = [](double& next, float interval) {
    if (Time::Now() <= next) return false;
    next = Time::Now() + interval;
    return LeaguesManager::DAO() && LeaguesManager::DAO()->MyGuild();
  };
  if (isDue(nextRefresh, LeaguesManager::RefreshRequestInterval)) {
    LeaguesManager::DAO()->GetGuildChat();
    LeaguesManager::DAO()->GetGuildLog();
  }
  if (isDue(nextSlowRefresh, LeaguesManager::SlowRefreshRequestInterval)) {
    LeaguesManager::DAO()->GetMembersAndUpdateMyGuild();
    LeaguesManager::DAO()->GetGuildsInMyTier();
  }
}

// The scene goes on asking in the background, which is no reason to tell the player again.
void LeaguesUIMainManager::OnError_Null_Response() {
  // The order matters: while the server can be reached the flag isn't touched, so such an error
  // doesn't use up the one message.
  if (JsonApiRequester::Instance().Reachable() || std::exchange(hasToldOfFailure, true)) return;
  // The window may outlast this scene, so the answer goes through a Ref that is checked first. If
  // the player declines, nothing is reset and later failures stay silent.
  NoConnectionPopup::ShowPopup("Leagues", {}, [self = Ref<LeaguesUIMainManager>(this)](bool again) {
    if (!again || !self) return;
    self->TellOfNextFailure();
    self->ResetRefreshTime();
    if (auto* leagues = LeaguesManager::Instance()) leagues->RequestInitialData();
  });
}

// --- the windows

void LeaguesUIMainManager::ShowTiersViewStandalone(int tier) {
  if (!tiersViewStandalone) return;
  OpenPopup(tiersViewStandalone->Owner());
  tiersViewStandalone->Setup(tier);
}

// Unlike the scene's own windows this one goes through the queue, and it is filled only if the
// manager returns it.
void LeaguesUIMainManager::ShowGuildInfoPopup(int guildId) {
  auto* windows = CanvasWindowManager::Instance();
  if (auto* popup = windows->ShowCanvasMonolith<LeaguesUIGuildInfoPopup>(128)) {
    popup->ShowGuild(guildId, true);
  }
}

void LeaguesUIMainManager::OnInfoButtonClicked(int helpTab) {
  if (!helpPopup) return;
  OpenPopup(helpPopup->Owner());
  helpPopup->SelectTab(helpTab);
}

void LeaguesUIMainManager::ShowMessage(const std::string& message) {
  if (messagePopup) messagePopup->ShowMessage(message);
}

void LeaguesUIMainManager::OnShowContributePopup() {
  if (contributePopup) OpenPopup(contributePopup);
}

void LeaguesUIMainManager::ShowLeagueEventDetails(const LeagueEvent* event) {
  if (eventDetailsPopup) eventDetailsPopup->Show(event);
}

void LeaguesUIMainManager::ShowRemovePlayerConfirmDialog(const GuildMemberRef& member) {
  if (removePlayerPopup) removePlayerPopup->ShowDialog(member);
}

void LeaguesUIMainManager::ShowPlayerProfile(int serverId) {
  // A player whom the data don't know gives null, and then no profile is shown.
  const GuildMemberRef member =
      LeaguesManager::DAO() ? LeaguesManager::DAO()->GetGuildMember(serverId) : nullptr;
  if (member && LeaguesSocialSlots::CanShowProfileWindow()) {
    LeaguesSocialSlots::ShowProfileWindow(member, "");
  }
}

void LeaguesUIMainManager::ToggleLoadingPopup(bool state) {
  if (loadingPopup) loadingPopup->SetActive(state);
}

// The reward windows call this when they open. The place is the same collectCoinsPos to which they
// later send their coins.
void LeaguesUIMainManager::ShowBank() {
  if (auto* coins = CoinsEffectsManager::Instance()) coins->ShowBank(collectCoinsPos, false);
}
