/*
 * Sorts the club screens into what leaders see and what everybody else sees, by the two role flags
 * of the player's profile. Enabling and each league data notice run OnDataUpdate, which switches
 * the two sets of objects, renews the count of requests and opens the first tab where none is
 * chosen. The two tab managers are tied to each other at creation. The small second component
 * applies the same test to a single target.
 */
#include "game/leagues/screens/home/LeaguesUIHasGuildContainer.h"

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/screens/frame/LeaguesUITabManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LeaguesUIHasGuildContainer, Component)
REGISTER_COMPONENT(HideOrShowBasedOnLeagueLeader, Component)

static bool LeadsAClub() {
  // Before there is any data the player counts as a regular member, so leaders' objects stay
  // hidden.
  if (!LeaguesManager::DAO()) return false;
  const GuildMember& me = *LeaguesManager::DAO()->MyProfile();
  return me.GuildMaster || me.Officer;
}

void LeaguesUIHasGuildContainer::Describe(ClassTable<LeaguesUIHasGuildContainer>& t) {
  using C = LeaguesUIHasGuildContainer;
  t.Field("masterOrOfficerOnlyObjects", &C::masterOrOfficerOnlyObjects);
  t.Field("regularOnlyObjects", &C::regularOnlyObjects);
  t.Field("normalTabManager", &C::normalTabManager);
  t.Field("officerTabManager", &C::officerTabManager);
  t.Field("officersMemberTabLabel", &C::officersMemberTabLabel);
  t.Field("chatTabsLabels", &C::chatTabsLabels).Field("countChats", &C::countChats);
  t.Call(kLeaguesDataUpdate, &C::OnDataUpdate).Call(kMyGuildChatUpdate, &C::OnMyGuildChatUpdate);
}

void LeaguesUIHasGuildContainer::OnCreated() {
  NotificationCenter::AddObserver(this, kLeaguesDataUpdate);
  NotificationCenter::AddObserver(this, kMyGuildChatUpdate);
  // The rows are tied only as a pair; with one of them missing, the bonus check on opening a tab
  // isn't hooked up either.
  if (!normalTabManager || !officerTabManager) return;
  normalTabManager->SiblingTabManager = officerTabManager;
  officerTabManager->SiblingTabManager = normalTabManager;
  for (LeaguesUITabManager* tabs : {normalTabManager.Get(), officerTabManager.Get()}) {
    tabs->OnTabEnabled.Add(this, [](int) {
      if (auto* leagues = LeaguesManager::Instance()) leagues->CheckLeagueProBonusReady();
    });
  }
}

void LeaguesUIHasGuildContainer::OnEnabled() {
  OnDataUpdate();
  LeaguesManager* leagues = LeaguesManager::Instance();
  if (leagues && LeaguesManager::isUsingLeaguesproSubscription() &&
      leagues->leaguesProSubscription.isAvailableTrial()) {
    LeaguesProSubscription::ShowTrial();
    leagues->leaguesProSubscription.SaveAutoShowTrialTime();
  }
}

LeaguesUITabManager* LeaguesUIHasGuildContainer::GetTabManager() const {
  // Asked anew at each call, so after a promotion or demotion the next call already gets the other
  // row. Callers shouldn't keep the result.
  return LeadsAClub() ? officerTabManager : normalTabManager;
}

void LeaguesUIHasGuildContainer::SetContainerTab(int index) {
  if (auto* tabs = GetTabManager()) tabs->EnableTab(index);
}

static void ShowCount(Label* label, const std::string& name, std::size_t count) {
  if (!label) return;
  label->SetKey("");
  // A count of 3 appends " (3)" to the name; zero leaves the name alone.
  label->SetText(count == 0 ? name : Str(name, " (", count, ")"));
}

void LeaguesUIHasGuildContainer::OnDataUpdate() {
  const bool leads = LeadsAClub();
  // LeadsAClub is true only when there is data, so this order also guards the call to DAO. For a
  // regular member the requests label is left as it was.
  const GuildRef club = leads ? LeaguesManager::DAO()->MyGuild() : nullptr;
  if (club) {
    ShowCount(officersMemberTabLabel, Localization::Localize("members_upper"),
              club->pendingRequests.size());
  }
  // The two lists are switched by opposite values, so an object belongs in one of them at most; in
  // both, the second loop would decide.
  for (const auto& object : masterOrOfficerOnlyObjects) object->SetActive(leads);
  for (const auto& object : regularOnlyObjects) object->SetActive(!leads);
  // At first, and for a player who leads no longer, but stood where only leaders go.
  if (GetTabManager() && GetTabManager()->ChosenTab() < 0) ResetContainerTabs();
}

void LeaguesUIHasGuildContainer::OnMyGuildChatUpdate() {
  // With countChats off the labels keep the text that the scene gave them.
  const GuildRef club = countChats ? LeaguesManager::DAO()->MyGuild() : nullptr;
  if (!club) return;
  for (const auto& label : chatTabsLabels) {
    // Counts the messages that the club holds, whether or not they have been seen.
    ShowCount(label, Localization::Localize("CHAT"), club->chat.size());
  }
}

void HideOrShowBasedOnLeagueLeader::Describe(ClassTable<HideOrShowBasedOnLeagueLeader>& t) {
  using H = HideOrShowBasedOnLeagueLeader;
  t.Field("target", &H::target).Call(kLeaguesDataUpdate, &H::Toggle);
}

void HideOrShowBasedOnLeagueLeader::OnCreated() {
  NotificationCenter::AddObserver(this, kLeaguesDataUpdate);
}

void HideOrShowBasedOnLeagueLeader::Toggle() {
  // Also runs on enabling, because a target that was set before the last notice could be out of
  // date.
  if (target) target->SetActive(LeadsAClub());
}
