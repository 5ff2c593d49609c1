/*
 * Picks the clubs for one kind of list and fills the rows with them. SetupUI is the centre:
 * opening the list, a notice and a new search term all lead there, and it takes a fresh copy of
 * the clubs, sets the count and starts the grid, which fills its rows through SetupGridItem. When
 * a fill ends, a ranking scrolls to the player's own club, once for each opening. Searching shows
 * known matches at once, while OnFrame puts the question to the server.
 */
#include "game/leagues/screens/clubs/LeaguesUIGuildListView.h"

#include "core/Utf8.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/screens/clubs/LeaguesUIGuildGridItem.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(LeaguesUIGuildListView, UIListViewController)

void LeaguesUIGuildListView::Describe(ClassTable<LeaguesUIGuildListView>& t) {
  using V = LeaguesUIGuildListView;
  t.Field("viewType", &V::viewType).Field("updateOnEnable", &V::updateOnEnable);
  t.Field("listenForGuildListUpdate", &V::listenForGuildListUpdate);
  t.Field("nothing", &V::nothing).Field("searchField", &V::searchField);
  t.Call(kGuildListUpdate, &V::OnGuildListUpdate);
  t.Call("OnBackButtonClicked", &V::OnBackButtonClicked);
}

void LeaguesUIGuildListView::OnCreated() {
  if (listenForGuildListUpdate) NotificationCenter::AddObserver(this, kGuildListUpdate);
  OnToggleLoadingUI = [this](bool loading) {  // rows that are filled anew keep showing something
    auto* screen = LeaguesUIMainManager::Instance();
    // The end of loading always gets through, so a popup shown for an empty list is taken away
    // even when rows have come meanwhile.
    if (screen && (!loading || memberGridItems.empty())) screen->ToggleLoadingPopup(loading);
  };
  // The first making of the rows and later refills end alike. The flag keeps a refill from pulling
  // the list away from where the player has scrolled.
  OnFinishedUIUpdate = OnFinishedUISetup = [this](bool) {
    if (viewType == GuildsListType::ranking && !showsMyClub_) GoToMyClub();
    if (OnGuildListFinishedUIUpdate) {
      OnGuildListFinishedUIUpdate(gridRootTransform->GetAbove<ScrollView>());
    }
  };
  if (searchField) {
    searchField->onChange.Add(this, [this] { SetSearchTerm(searchField->Text()); });
  }
}

void LeaguesUIGuildListView::OnEnabled() {
  gridRootTransform->GetAbove<ScrollView>()->Jump(0);
  // Reset before SetupUI, so that the fill it starts can go to the player's club again.
  showsMyClub_ = false;
  if (updateOnEnable) SetupUI();
}

void LeaguesUIGuildListView::GoToMyClub() {
  const GuildRef mine = LeaguesManager::DAO()->MyGuild();
  for (std::size_t i = 0; mine && i < clubs_.size(); ++i) {
    // Compared by id, since the same club may be held in two separate records.
    if (clubs_[i]->Id() != mine->Id()) continue;
    auto* view = gridRootTransform->GetAbove<ScrollView>();
    // The rows have just been filled, so their places are measured before one of them is scrolled
    // to.
    view->Measure();
    view->ScrollToChild(memberGridItems[i]);
    // Set only when the club was found: if it is missing from this fill, the next one tries again.
    showsMyClub_ = true;
  }
}

// Their latest records: a club's window may have fetched one since.
static std::vector<GuildRef> Known(const std::vector<GuildRef>& clubs) {
  std::vector<GuildRef> known;
  for (const GuildRef& club : clubs) {
    // Clubs without a known record are dropped, so the result can be shorter than the input; the
    // order stays.
    if (GuildRef latest = LeaguesManager::DAO()->GetGuild(club->Id())) known.push_back(latest);
  }
  return known;
}

// To search for: two letters of any script, as the server wants them.
static bool IsEnough(const std::string& term) { return Decode(term).size() >= 2; }

std::vector<GuildRef> LeaguesUIGuildListView::Clubs() const {
  const LeaguesDataController& data = *LeaguesManager::DAO();
  using enum GuildsListType;
  if (viewType == open) return Known(data.GuildsToJoin());
  if (viewType == ranking) return data.GuildsInMyTier();  // all of one moment
  if (viewType == ranking_tier) return data.GuildsInSearchedTier();
  if (viewType == season_end_ranking) return data.LastSeasonGuildRanking;
  if (viewType == invites) return Known(data.GuildsInvited());
  // What remains is the search. A term that is too short finds nothing, which SetupUI turns into a
  // hint.
  std::vector<GuildRef> found;
  if (IsEnough(searchTerm_)) found = data.GetKnownGuildsByName(searchTerm_);
  // Of 40 matches the first 25 stay; a shorter list is left as it is.
  if (std::ssize(found) > kMostFound) found.resize(kMostFound);
  return found;
}

void LeaguesUIGuildListView::SetupUI() {
  // A closed list ignores notices; with updateOnEnable it catches up when it is opened.
  if (!IsActive() || !LeaguesManager::DAO()) return;
  clubs_ = Clubs();
  // The grid works from this count, so it is set before UpdateMembersGrid.
  curr_total = static_cast<int>(clubs_.size());
  if (nothing) nothing->SetActive(clubs_.empty());
  if (nothing && viewType == GuildsListType::search) {
    nothing->SetKey(IsEnough(searchTerm_) ? "clubs_none_found" : "clubs_search_hint");
  }
  StopBuilding();
  UpdateMembersGrid();
}

void LeaguesUIGuildListView::SetupGridItem(int i) {
  auto* row = memberGridItems[i] ? memberGridItems[i]->Get<LeaguesUIGuildGridItem>() : nullptr;
  if (!row) return;
  using enum GuildsListType;
  const bool isOver = viewType == season_end_ranking;
  const bool isRanking = isOver || viewType == ranking || viewType == ranking_tier;
  // A row beyond the last club gets none and hides. In a finished season the row's index is the
  // place, so row 0 shows the reward of the first.
  row->UpdateUIFromGuild(i < std::ssize(clubs_) ? clubs_[i] : nullptr,
                         {isRanking, isOver ? i : -1});
}

void LeaguesUIGuildListView::OnGuildListUpdate() { SetupUI(); }

// The server is asked when the player pauses, not at every letter.
void LeaguesUIGuildListView::SetSearchTerm(const std::string& term) {
  searchTerm_ = term;
  // Each letter pushes the question back: with letters at 0 and 0.2 seconds it goes out after 0.5.
  nextSearch_ = Time::Now() + 0.3;
  gridRootTransform->GetAbove<ScrollView>()->Jump(0);
  SetupUI();
}

void LeaguesUIGuildListView::OnFrame() {
  if (viewType != GuildsListType::search || Time::Now() <= nextSearch_) return;
  // While the list stays open the same term is asked again at this slower pace, unless typing sets
  // an earlier time.
  nextSearch_ = Time::Now() + LeaguesManager::SlowRefreshRequestInterval;
  if (LeaguesManager::DAO()) LeaguesManager::DAO()->GetGuildsByName(searchTerm_);
}

void LeaguesUIGuildListView::OnBackButtonClicked() {
  if (auto* screen = LeaguesUIMainManager::Instance()) screen->ToggleGuildStandingsTearsConainer();
}
