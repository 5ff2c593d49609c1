#include "game/leagues/screens/frame/LeaguesUIMainManager.h"

#include "game/leagues/screens/clubs/LeaguesUIGuildInfoPopup.h"
#include "game/leagues/screens/events/LeaguesUIEventDetails.h"
#include "game/leagues/screens/events/LeaguesUIEventRewardsPopup.h"
#include "game/leagues/screens/frame/LeaguePopups.h"
#include "game/leagues/screens/home/LeaguesUIHasGuildContainer.h"
#include "game/leagues/screens/home/LeaguesUIMembersView.h"
#include "game/leagues/screens/seasons/LeaguesUISeasonRewards.h"
#include "game/leagues/screens/seasons/LeaguesUITierViewStandalone.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesUIMainManager, Component)

void LeaguesUIMainManager::Describe(ClassTable<LeaguesUIMainManager>& t) {
  using M = LeaguesUIMainManager;
  t.Field("headerUI", &M::headerUI).Field("noGuildContainer", &M::noGuildContainer);
  t.Field("guildStandingsTiersContainer", &M::guildStandingsTiersContainer);
  t.Field("hasGuildContainer", &M::hasGuildContainer);
  t.Field("collectCoinsPos", &M::collectCoinsPos);
  t.Field("tiersViewStandalone", &M::tiersViewStandalone).Field("helpPopup", &M::helpPopup);
  t.Field("contributePopup", &M::contributePopup).Field("noInternetPopup", &M::noInternetPopup);
  t.Field("loadingPopup", &M::loadingPopup).Field("messagePopup", &M::messagePopup);
  t.Field("seasonRewardsPopup", &M::seasonRewardsPopup);
  t.Field("eventDetailsPopup", &M::eventDetailsPopup);
  t.Field("eventRewardsPopup", &M::eventRewardsPopup);
  t.Field("removePlayerPopup", &M::removePlayerPopup);
}

void LeaguesUIMainManager::OnStart() {}
void LeaguesUIMainManager::OnFrame() {}
void LeaguesUIMainManager::OnDataUpdate() {}
void LeaguesUIMainManager::ResetRefreshTime() {}
void LeaguesUIMainManager::OnGuildJoinSuccess() {}
void LeaguesUIMainManager::ToggleGuildStandingsTearsConainer() {}

void LeaguesUIMainManager::ShowTiersViewStandalone(int tier) {
  if (!tiersViewStandalone) return;
  tiersViewStandalone->SetActive(true);
  tiersViewStandalone->Setup(tier);
}

void LeaguesUIMainManager::ShowGuildInfoPopup(int guildId) {
  auto* windows = CanvasWindowManager::Instance();
  if (auto* popup = windows->ShowCanvasMonolith<LeaguesUIGuildInfoPopup>(128)) {
    popup->ShowGuild(guildId, true);
  }
}

void LeaguesUIMainManager::OnInfoButtonClicked(int) {}

void LeaguesUIMainManager::OnShowContributePopup() {
  if (contributePopup) contributePopup->SetActive(true);
}

void LeaguesUIMainManager::ShowLeagueEventDetails(const LeagueEvent* event) {
  if (eventDetailsPopup) eventDetailsPopup->Show(event);
}

void LeaguesUIMainManager::ShowLeagueEventRewards() {
  if (eventRewardsPopup && !eventRewardsPopup->IsActive()) eventRewardsPopup->Show();
}

void LeaguesUIMainManager::ShowRemovePlayerConfirmDialog(const GuildMemberRef& member) {
  if (removePlayerPopup) removePlayerPopup->ShowDialog(member);
}

void LeaguesUIMainManager::ShowPlayerProfile(int) {}

void LeaguesUIMainManager::ToggleLoadingPopup(bool state) {
  if (loadingPopup) loadingPopup->SetActive(state);
}

void LeaguesUIMainManager::ShowBank() {
  if (auto* coins = CoinsEffectsManager::Instance()) coins->ShowBank(collectCoinsPos, false);
}
