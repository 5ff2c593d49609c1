/*
 * Connects the buttons and headers around the league views to the parts that do the work. The
 * buttons pass their presses on to NavigationTracker, LeaguesManager or LeaguesUIMainManager, and
 * do nothing when that object isn't there. The header and the container without a club read
 * LeaguesManager::DAO() anew when they are enabled and at each kLeaguesDataUpdate, and keep no
 * copy of the data.
 */
#include "game/leagues/screens/frame/LeaguesFrame.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/logs/D.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/leagues/screens/frame/LeaguesUITabManager.h"
#include "game/lobby/links/NavigationTracker.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LeaguesUIHomeButton, Component)
REGISTER_COMPONENT(LeaguesUIInfoButton, Component)
REGISTER_COMPONENT(LeaguesUIMainHeader, Component)
REGISTER_COMPONENT(LeaguesUINoGuildContainer, Component)

void LeaguesUIHomeButton::Describe(ClassTable<LeaguesUIHomeButton>& t) {
  t.Call("OnBackButton", &LeaguesUIHomeButton::OnBackButton);
}

void LeaguesUIHomeButton::OnBackButton() {
  if (auto* way = NavigationTracker::Instance()) way->BackToLobby();
}

void LeaguesUIInfoButton::Describe(ClassTable<LeaguesUIInfoButton>& t) {
  t.Call("OnInfoClick", &LeaguesUIInfoButton::OnInfoClick);
  t.Call("OnTiersClick", &LeaguesUIInfoButton::OnTiersClick);
}

void LeaguesUIInfoButton::OnInfoClick(int infoSection) {
  // The section is passed on as the index of a tab in the help window.
  if (auto* screen = LeaguesUIMainManager::Instance()) screen->OnInfoButtonClicked(infoSection);
}

void LeaguesUIInfoButton::OnTiersClick() {
  // A toggle, shared with the header's OnGuildStandingsClick: the same press leads to the
  // standings and back.
  if (auto* screen = LeaguesUIMainManager::Instance()) screen->ToggleGuildStandingsTearsConainer();
}

// --- the header

void LeaguesUIMainHeader::Describe(ClassTable<LeaguesUIMainHeader>& t) {
  using H = LeaguesUIMainHeader;
  t.Field("noGuildGroup", &H::noGuildGroup).Field("guildGroup", &H::guildGroup);
  // OnStart subscribes to this notice without naming a handler; this entry ties it to
  // OnDataUpdate.
  t.Call(kLeaguesDataUpdate, &H::OnDataUpdate);
  t.Call("OnLeaveGuildInitialClick", &H::OnLeaveGuildInitialClick);
  t.Call("OnGuildStandingsClick", &H::OnGuildStandingsClick);
}

void LeaguesUIMainHeader::OnStart() { NotificationCenter::AddObserver(this, kLeaguesDataUpdate); }

void LeaguesUIMainHeader::OnDataUpdate() {
  const LeaguesDataController* data = LeaguesManager::DAO();
  // Data that isn't there yet counts as having no club, so exactly one of the two groups is
  // switched on in either case.
  const bool hasClub = data && data->MyGuild();
  if (Logger::Leagues) {
    // PROFILE tells whether the profile has an id other than -1, not whether there is a profile.
    // The check for data comes first because the profile is read through it.
    Log::Warning(Format("LeaguesUIMainHeader.OnDataUpdate(): DAO {0}, PROFILE {1}, GUILD {2}",
                        {data != nullptr, data && data->MyProfile()->Id() != -1, hasClub}));
  }
  if (guildGroup) guildGroup->SetActive(hasClub);
  if (noGuildGroup) noGuildGroup->SetActive(!hasClub);
}

void LeaguesUIMainHeader::OnLeaveGuildInitialClick() {
  // Leaving isn't done here; the manager takes the request over.
  if (auto* leagues = LeaguesManager::Instance()) leagues->OnLeaveGuildClicked(-1, false);
}

void LeaguesUIMainHeader::OnGuildStandingsClick() {
  if (auto* screen = LeaguesUIMainManager::Instance()) screen->ToggleGuildStandingsTearsConainer();
}

// --- without a club

void LeaguesUINoGuildContainer::Describe(ClassTable<LeaguesUINoGuildContainer>& t) {
  using C = LeaguesUINoGuildContainer;
  t.Field("tabManager", &C::tabManager).Field("invitesTabLabel", &C::invitesTabLabel);
  t.Field("invitesCountGroup", &C::invitesCountGroup);
  t.Call(kLeaguesDataUpdate, &C::OnDataUpdate);
}

void LeaguesUINoGuildContainer::OnStart() {
  NotificationCenter::AddObserver(this, kLeaguesDataUpdate);
  // The first tab is only a fallback: one that was chosen before the start, which gives an index
  // of 0 or more, is kept.
  if (tabManager && tabManager->ChosenTab() < 0) tabManager->EnableTab(0);
}

void LeaguesUINoGuildContainer::OnDataUpdate() {
  const LeaguesDataController* data = LeaguesManager::DAO();
  // Without data the count is 0, which hides the group. With 1234 invitations the label reads
  // "1,234".
  const int invites = data ? static_cast<int>(data->GuildsInvited().size()) : 0;
  if (invitesTabLabel) invitesTabLabel->SetText(FormatNumber(invites, "#,##0"));
  if (invitesCountGroup) invitesCountGroup->SetActive(invites > 0);
}
