/*
 * Fills a row of cards with the club's unfinished events, up to two offers and the finished
 * events, in that order. SetupUI runs when the view is enabled and at three notices; it takes
 * fresh lists through GetCurrentEventData and then has the grid rebuilt, which reads them back
 * card by card in SetupGridItem. The countdown runs apart from this, from a FrameSkipper.
 */
#include "game/leagues/screens/events/LeaguesUIEventsView.h"

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/screens/events/LeaguesUIEventGridItem.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/player/Game.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LeaguesUIEventsView, UIListViewController)

void LeaguesUIEventsView::Describe(ClassTable<LeaguesUIEventsView>& t) {
  using V = LeaguesUIEventsView;
  t.Field("new_events_text", &V::new_events_text);
  t.Field("new_events_timer_text", &V::new_events_timer_text);
  t.Field("weeks_points_text", &V::weeks_points_text);
  // AddObserver in OnCreated names the same three notices but no handler; the handlers are given
  // here, so the two lists belong together.
  t.Call(kMyGuildUpdate, &V::SetupUI).Call(kLeagueEventUpdate, &V::SetupUI);
  t.Call(kMyProfileUpdate, &V::SetupUI);
}

void LeaguesUIEventsView::OnCreated() {
  Owner()->GetOrAdd<FrameSkipper>()->updateLogic.Add(this, [this] { UpdateLogic(); });
  NotificationCenter::AddObserver(this, {kMyGuildUpdate, kLeagueEventUpdate, kMyProfileUpdate});
  // Only for the first cards: those that are filled anew show something all the while.
  OnToggleLoadingUI = [this](bool state) {
    // Hiding always goes through, while showing needs a grid that has no cards yet.
    auto* screen = LeaguesUIMainManager::Instance();
    if (screen && (!state || memberGridItems.empty())) screen->ToggleLoadingPopup(state);
  };
}

void LeaguesUIEventsView::SetupUI() {
  const GuildRef club = LeaguesManager::DAO() ? LeaguesManager::DAO()->MyGuild() : nullptr;
  // Without a club the texts and cards stay as they were.
  if (!club) return;
  weeks_points_text->SetText(FormatNumber(club->EventPoints, Game::numberFormatInt));
  new_events_text->SetText(Replace(Localization::Localize("new_events_upper"), "\n", " "));
  GetCurrentEventData();
  StopBuilding();  // it would go on with what it has begun with
  UpdateMembersGrid();
}

void LeaguesUIEventsView::GetCurrentEventData() {
  const LeaguesEventsController& events = *LeaguesManager::EVENTS_API();
  incomplete = events.GetSortedIncompleteEvents();
  complete = events.GetCompletedEvents();
  // The two flags are 0 or 1 because they are also added up as numbers of cards, here and in
  // SetupGridItem.
  showPurchaseInt = std::ssize(events.CurrentEvents) < events.ActiveEventMachinesCount;
  showLeagueProSubscriptionInt = LeaguesManager::isUsingLeaguesproSubscription() &&
                                 !LeaguesManager::DAO()->MyProfile()->isProMembershipActive;
  curr_total = static_cast<int>(incomplete.size() + complete.size()) + showPurchaseInt +
               showLeagueProSubscriptionInt;
}

void LeaguesUIEventsView::SetupGridItem(int i) {
  // With 3 unfinished events, both offers and 4 finished ones, cards 0 to 2 are unfinished, 3 is
  // the buy row, 4 the subscription and 5 to 8 are complete[0] to complete[3]. Card 9 would get no
  // event and no offer. The event pointers lead into this view's own lists, which the next SetupUI
  // replaces.
  auto* card = memberGridItems[i]->Get<LeaguesUIEventGridItem>();
  const int offers = static_cast<int>(incomplete.size());
  const int done = offers + showPurchaseInt + showLeagueProSubscriptionInt;
  const LeagueEvent* event = i < offers       ? &incomplete[i]
                             : i < done       ? nullptr
                             : i < curr_total ? &complete[i - done]
                                              : nullptr;
  const bool isOffer = i >= offers && i < done;
  const bool isBuyRow = isOffer && i < offers + showPurchaseInt;
  card->SetupUIFromEvent(event, isBuyRow, isOffer && !isBuyRow);
}

void LeaguesUIEventsView::UpdateLogic() {
  if (!LeaguesManager::Instance()) return;
  // Days are counted into the hours: 2 days, 3 hours, 4 minutes and 5 seconds give 51:04:05.
  const TimeSpan left = LeaguesManager::Instance()->GetEventsTimeRemaining();
  new_events_timer_text->SetText(
      Format("{0:00}:{1:00}:{2:00}",
             {static_cast<int>(left.TotalHours()), left.Minutes(), left.Seconds()}));
}
