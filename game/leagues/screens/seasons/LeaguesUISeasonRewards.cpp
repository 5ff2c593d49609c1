/*
 * Leads the player through the end of a season in two sections: first the reward with its collect
 * button, then the season's best members. Show opens the window or refreshes it, OnCollectClicked
 * takes the reward and schedules NextPhase, and NextPhase swaps the sections or closes the window.
 * Data updates may call Show again while the window is open, so shown_ and the button's usable
 * state decide whether anything is redrawn. When the window is closed, the new season's window may
 * follow.
 */
#include "game/leagues/screens/seasons/LeaguesUISeasonRewards.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "game/leagues/screens/clubs/LeaguesUIGuildListView.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/leagues/screens/seasons/LeaguesUINewSeasonWindow.h"
#include "game/tracking/Events.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(LeaguesUISeasonRewards, Component)

void LeaguesUISeasonRewards::Describe(ClassTable<LeaguesUISeasonRewards>& t) {
  using S = LeaguesUISeasonRewards;
  t.Field("section_seasonRewards", &S::section_seasonRewards);
  t.Field("section_seasonMVPs", &S::section_seasonMVPs).Field("coinStartPos", &S::coinStartPos);
  t.Field("tierDisplay", &S::tierDisplay).Field("collectButton", &S::collectButton);
  t.Field("listView", &S::listView).Field("club_name_mvps", &S::club_name_mvps);
  t.Call("OnCollectClicked", &S::OnCollectClicked).Call("NextPhase", &S::NextPhase);
  t.Call("OnClosed", &S::OnClosed).Call("OnBackKey", &S::OnBackKey);
  t.Call(kLeaguesDataUpdate, &S::OnDataUpdate);
}

void LeaguesUISeasonRewards::OnCreated() {
  // The list can only be scrolled once its rows are laid out, so the jump is made from its own
  // finishing callback.
  listView->OnGuildListFinishedUIUpdate = OnListViewUpdate;
  NotificationCenter::AddObserver(this, kLeaguesDataUpdate);
}

// While it waits for its button, the next season may add to it. Whoever has lost his club meanwhile
// keeps what he sees.
void LeaguesUISeasonRewards::OnDataUpdate() {
  if (Owner()->IsOn() && LeaguesManager::DAO()->MyGuild()) Show();
}

// To the player's club.
void LeaguesUISeasonRewards::OnListViewUpdate(ScrollView* list) {
  const LeaguesDataController& data = *LeaguesManager::DAO();
  const int last = static_cast<int>(data.LastSeasonGuildRanking.size()) - 1;
  // Turns the rank into a share of the scroll range: with 21 clubs, last is 20, and rank 6 gives 5
  // / 20 = 0.25. A list of one club or none gives 0, which avoids dividing by zero, and the clamp
  // below catches ranks outside the list, such as -1.
  const float place = last < 1 ? 0 : static_cast<float>(data.LastSeasonRank - 1) / last;
  list->Jump(std::clamp(place, 0.f, 1.f) * list->Range());
}

void LeaguesUISeasonRewards::Show() {
  LeaguesDataController& data = *LeaguesManager::DAO();
  const bool isOpen = Owner()->IsOn();
  // An open window is redrawn only when the amount has changed and the button has not been
  // pressed. After the press a redraw would bring back the reward section and make the button
  // usable again.
  if (isOpen && (shown_ == data.SeasonRewardAmount || !collectButton->IsUsable())) return;
  const GuildRef club = data.MyGuild();
  if (!club) {
    // A player who has left gets none; a club that just isn't known yet is waited for.
    if (data.MyId != -1 && data.MyProfile()->GuildServerId < 0) data.ForfeitSeasonReward();
    return;
  }
  section_seasonRewards->SetActive(true);
  section_seasonMVPs->SetActive(false);
  collectButton->SetUsable(true);
  // A refresh of a window that is already open must not put it on the stack a second time.
  if (!isOpen) WindowStack::Open(Owner(), WindowStack::Through::Nothing);
  LeaguesUINewSeasonWindow::ShowLastSeason(*tierDisplay);
  club_name_mvps->SetText(ToUpper(Format("{0} {1}", {club->Name, Localization::Localize("mvps")})));
  // Remembered for the comparison at the top, so the next update with the same amount does
  // nothing.
  shown_ = data.SeasonRewardAmount;
  Get<WindowFrame>()->SetAmount(LeaguesEconomy::GetCreditsForCoinsMultiplier(shown_));
  auto* screen = LeaguesUIMainManager::Instance();
  if (screen && !isOpen) screen->ShowBank();
}

void LeaguesUISeasonRewards::OnCollectClicked() {
  // OnBackKey calls this directly, so a used button has to be checked here as well; otherwise the
  // reward could be collected twice.
  if (!collectButton->IsUsable()) return;
  collectButton->SetUsable(false);
  LeaguesManager::DAO()->CollectSeasonReward(Events::LEAGUES_SEASON_REWARD);
  auto* screen = LeaguesUIMainManager::Instance();
  CoinsEffectsManager::Instance()->PlayEffect(
      coinStartPos, screen ? screen->collectCoinsPos.Get() : nullptr, true, 2.5f);
  // Leaves time for the coin effect before the section changes.
  CallLater("NextPhase", 2.25f);
}

void LeaguesUISeasonRewards::NextPhase() {
  // With no members to honour, the window closes without showing the second section.
  if (LeaguesManager::DAO()->SeasonMvpMembers.All().empty()) return SetActive(false);
  section_seasonRewards->SetActive(false);
  section_seasonMVPs->SetActive(true);
}

void LeaguesUISeasonRewards::OnBackKey() {
  // In the reward section the back key collects instead of closing, so the reward isn't skipped.
  // While NextPhase is pending it does nothing, as the button is already used.
  section_seasonMVPs->IsOn() ? SetActive(false) : OnCollectClicked();
}

// By its button, or by a tap on a member, whose profile follows.
void LeaguesUISeasonRewards::OnClosed() {
  // The new season's window follows only when no reward is left waiting; an amount above zero
  // holds it back.
  if (LeaguesManager::DAO()->SeasonRewardAmount.IsZero()) {
    CanvasWindowManager::Instance()->ShowCanvasMonolith<LeaguesUINewSeasonWindow>(128);
  }
}

// Also when the scene is left.
void LeaguesUISeasonRewards::OnDisabled() {
  // A pending NextPhase must not run on a window that has been closed.
  CancelCalls();
  // Runs however the window was closed, even if the second section was never reached.
  if (LeaguesManager::DAO()) LeaguesManager::DAO()->CollectMvpPerk();
}
