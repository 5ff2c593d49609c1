/*
 * Lists the members of a club or the MVPs of the season, for leaders with the pending requests on
 * top. Refresh, enabling and the league data notice all end in Redraw, which settles the counts
 * and starts the filling; SetupGridItem then turns a row's index into an entry for
 * LeaguesUIMemberGridItem. Both depend on curr_invites, the index at which requests end and
 * members begin. The dialog at the end asks before a member is removed.
 */
#include "game/leagues/screens/home/LeaguesUIMembersView.h"

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/leagues/screens/home/LeaguesUIMemberGridItem.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/QueuedWindow.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(LeaguesUIMembersView, UIListViewController)
REGISTER_COMPONENT(LeaguesUIRemovePlayerConfirmDialog, Component)

void LeaguesUIMembersView::Describe(ClassTable<LeaguesUIMembersView>& t) {
  using V = LeaguesUIMembersView;
  t.Field("clubMemberCountText", &V::clubMemberCountText);
  t.Field("showRequestsLeadersOptions", &V::showRequestsLeadersOptions);
  t.Field("myMainGuildView", &V::myMainGuildView).Field("MVPsView", &V::MVPsView);
  t.Call(kLeaguesDataUpdate, &V::Redraw);
}

void LeaguesUIMembersView::OnCreated() {
  NotificationCenter::AddObserver(this, kLeaguesDataUpdate);  // also when a change is taken back
  // Only for the first rows: those that are filled anew show something all the while.
  OnToggleLoadingUI = [this](bool loading) {
    auto* screen = LeaguesUIMainManager::Instance();
    // The end of loading is passed on even when there are rows by then; otherwise the popup raised
    // for the first ones would stay up.
    if (screen && (!loading || memberGridItems.empty())) screen->ToggleLoadingPopup(loading);
  };
}

void LeaguesUIMembersView::OnEnabled() {
  // Only enabling goes back to the top; a redraw after a notice doesn't ask for it, so a reader
  // isn't thrown back.
  if (auto* view = Get<ScrollView>()) view->Jump(0);
  Redraw();
}

GuildRef LeaguesUIMembersView::CurrentGuild() const {
  if (!LeaguesManager::DAO()) return nullptr;
  // The id -1 stands for the player's own club, whichever that is at the moment.
  return currentGuildId == -1 ? LeaguesManager::DAO()->MyGuild()
                              : LeaguesManager::DAO()->GetGuild(currentGuildId);
}

void LeaguesUIMembersView::Refresh(int guildId) {
  // The id is kept and not the club, so each later redraw looks it up again and finds its current
  // state.
  currentGuildId = guildId;
  Redraw();
}

void LeaguesUIMembersView::ShowCount(const Guild& club) {
  const std::string count = Str(club.MemberCount, "/", club.maximumMembers);
  // The player's own club in its main view shows just "12/50"; elsewhere the localized word for
  // members goes in front.
  clubMemberCountText->SetText(myMainGuildView && CurrentGuild() == LeaguesManager::DAO()->MyGuild()
                                   ? count
                                   : Str(Localization::Localize("members_upper"), " ", count));
}

void LeaguesUIMembersView::Redraw() {
  const GuildRef club = CurrentGuild();
  if (club && clubMemberCountText) ShowCount(*club);
  // The count above is renewed even while the view is off, but the rows wait for OnEnabled. A list
  // of MVPs needs no club.
  if (!IsActive() || !LeaguesManager::DAO() || (!club && !MVPsView)) return;
  const LeaguesDataController& data = *LeaguesManager::DAO();
  // Requests and leaders' options belong to the player's own club. This has to be settled before
  // the counts, which depend on it, and before the rows, which are handed the flag.
  if (club != data.MyGuild()) showRequestsLeadersOptions = false;
  const bool leads = LeaguesDataController::IsOfficer() || LeaguesDataController::IsMaster();
  curr_invites = club && !MVPsView && showRequestsLeadersOptions && leads
                     ? static_cast<int>(club->pendingRequests.size())
                     : 0;
  // Three requests and twenty members make 23 rows: 0 to 2 for the requests, 3 to 22 for the
  // members.
  curr_total = static_cast<int>(MVPsView ? data.SeasonMvpMembers.All().size()
                                         : club->GetMembers().size() + curr_invites);
  // A filling that is still under way began with the former counts, so it is stopped before the
  // new one starts.
  StopBuilding();
  UpdateMembersGrid();
}

// The club may have changed since the list began to fill; rows beyond its end are blanked.
void LeaguesUIMembersView::SetupGridItem(int i) {
  auto* row = memberGridItems[i] ? memberGridItems[i]->Get<LeaguesUIMemberGridItem>() : nullptr;
  if (!row) return;
  LeaguesUIMemberGridItem::Entry entry;
  const GuildRef club = CurrentGuild();
  // With two requests, rows 0 and 1 get places -2 and -1, and row 2 gets place 0, the first member
  // with rank 1.
  const int place = i - curr_invites;
  if (place < 0) {
    if (club && i < std::ssize(club->pendingRequests)) entry.request = club->pendingRequests[i];
    if (entry.request) entry.member = entry.request->sender;
    // Gives 0, -1, -2 and so on; the row takes any rank below 1 for a request.
    entry.rank = -i;
  } else {
    const auto* members = MVPsView ? &LeaguesManager::DAO()->SeasonMvpMembers
                          : club   ? &club->members
                                   : nullptr;
    if (members && place < std::ssize(members->All())) entry.member = members->All()[place];
    entry.rank = place + 1;
  }
  entry.showsLeadersOptions = showRequestsLeadersOptions;
  entry.isMvpList = MVPsView;
  // In the main view the action stays empty, and the row opens the profile on the main screen.
  // Elsewhere this view's window has to close first.
  if (!myMainGuildView) entry.onClickAction = [this](int id) { OnMemberClickedCallback(id); };
  row->UpdateUIFromMember(entry);
}

// The window closes, so that the queue can show the next one; the profile's leads back here.
void LeaguesUIMembersView::OnMemberClickedCallback(int memberId) {
  // Asked before anything closes, so the list stays open if no profile could follow it.
  if (!LeaguesSocialSlots::CanShowProfileWindow()) return;
  auto* window = Owner()->GetAbove<QueuedWindow>();
  (window ? window->Owner() : Owner())->SetActive(false);
  // The row's membership button sends -1: the window is closed, but there is no profile to show.
  if (memberId == -1) return;
  LeaguesSocialSlots::ShowProfileWindow(LeaguesManager::DAO()->GetGuildMember(memberId),
                                        "guildInfoPopup");
}

void LeaguesUIRemovePlayerConfirmDialog::Describe(ClassTable<LeaguesUIRemovePlayerConfirmDialog>&) {
}

void LeaguesUIRemovePlayerConfirmDialog::ShowDialog(const GuildMemberRef& member) {
  if (!member) return;
  const std::string question = Localization::Localize("are_you_sure_remove_player");
  // Cancel has no action of its own. The removal holds its own reference to the member, so it
  // still means the same one if the list is redrawn while the dialog is open.
  Get<WindowFrame>()->Show(Localization::Localize("are_you_sure_upper"),
                           Format(question, {"<color=#ffffff>", member->name, "</color>"}),
                           {{Localization::Localize("cancel_upper")},
                            {Localization::Localize("remove_upper"),
                             [member] { LeaguesManager::DAO()->RemoveGuildMember(member); }}});
  WindowStack::Open(Owner(), WindowStack::Through::Nothing);
}
