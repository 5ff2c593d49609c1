/*
 * Lists the event rewards that are still pending, shows their worth in credits and pays them
 * together at one press. Show copies the pending rewards into eventRewards, and the list, the
 * amount and the payment all work from that copy. A FrameSkipper keeps calling Show, so an open
 * window follows changes until isClicked stops it. After the press AfterCollect closes the window
 * with a delay, and OnDisabled makes it ready for its next use.
 */
#include "game/leagues/screens/events/LeaguesUIEventRewardsPopup.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/time/FrameSkipper.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/events/UIEventReward_grid_item.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/player/Player.h"
#include "game/tracking/Events.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"

REGISTER_COMPONENT(LeaguesUIEventRewardListView, UIListViewController)
REGISTER_COMPONENT(LeaguesUIEventRewardsPopup, Component)

// --- the list

void LeaguesUIEventRewardListView::ShowRewardsList(const LeagueEventRewards& rewards) {
  eventRewards = rewards;
  curr_total = static_cast<int>(rewards.size());
  // SetupGridItem reads eventRewards, so the new list is in place before the grid is rebuilt, and
  // building begun for an older list is stopped first.
  StopBuilding();
  UpdateMembersGrid();
}

void LeaguesUIEventRewardListView::SetupGridItem(int i) {
  // Rows past the end are switched off, not filled: with 3 rewards, rows 0 to 2 are set up and row
  // 3 is hidden.
  memberGridItems[i]->SetActive(i < std::ssize(eventRewards));
  if (i < std::ssize(eventRewards)) {
    memberGridItems[i]->Get<UIEventReward_grid_item>()->SetUpRewardItem(eventRewards[i]);
  }
}

// --- the window

void LeaguesUIEventRewardsPopup::Describe(ClassTable<LeaguesUIEventRewardsPopup>& t) {
  using P = LeaguesUIEventRewardsPopup;
  t.Field("CollectButton", &P::CollectButton).Field("coinStartpos", &P::coinStartpos);
  t.Field("listVewController", &P::listVewController);
  t.Call("OnCollectClicked", &P::OnCollectClicked).Call("AfterCollect", &P::AfterCollect);
}

void LeaguesUIEventRewardsPopup::OnCreated() {
  listVewController->OnToggleLoadingUI = [](bool) {};  // there at once
  auto* timer = Owner()->GetOrAdd<FrameSkipper>();
  timer->framesToSkip = 10;
  timer->updateLogic.Add(this, [this] {
    if (!isClicked) Show();
  });
}

// Adds up the coins first and converts the sum once. Stage -1 takes every reward; with rewards of
// stages 1, 1 and 3, asking for stage 1 adds the first two.
static Decimal CreditsOf(const LeagueEventRewards& rewards, int stage = -1) {
  Decimal coins;
  for (const LeagueEventReward& reward : rewards) {
    if (stage == -1 || reward.stage == stage) coins += reward.GetAmount();
  }
  return LeaguesEconomy::GetCreditsForCoinsMultiplier(coins);
}

void LeaguesUIEventRewardsPopup::Show() {
  const LeagueEventRewards& pending = LeaguesManager::EVENTS_API()->PendingRewards;
  if (pending.empty()) return;
  auto text = [](const LeagueEventReward& reward) { return reward.Encode().Write(); };
  const bool isOpen = Owner()->IsOn();
  // Compared in order by their encoded text, so that an open window isn't rebuilt at each call
  // while nothing has changed.
  if (isOpen && std::ranges::equal(pending, eventRewards, {}, text, text)) return;
  if (!isOpen) {
    WindowStack::Open(Owner(), WindowStack::Through::Nothing);
    if (auto* screen = LeaguesUIMainManager::Instance()) screen->ShowBank();
  }
  eventRewards = pending;
  listVewController->ShowRewardsList(eventRewards);
  Get<WindowFrame>()->SetAmount(CreditsOf(eventRewards));
}

// The rewards leave the list and the credits come in one write.
void LeaguesUIEventRewardsPopup::OnCollectClicked() {
  // A second press ends here. The flag also keeps the timer from calling Show, which could put
  // newer rewards into the window while it waits to close.
  if (std::exchange(isClicked, true)) return;
  CollectButton->SetUsable(false);
  CallLater("AfterCollect", 2.25f);
  Json totals = Json::MakeMap();
  for (int stage = 1; stage <= LeagueEvent::kStages; ++stage) {
    totals.Set(Str("Tier ", stage, " Total"), CreditsOf(eventRewards, stage));
  }
  const Decimal coins = LeaguesManager::EVENTS_API()->ConsumeAllPendingReward(eventRewards);
  Player::Instance().AddCredits(LeaguesEconomy::GetCreditsForCoinsMultiplier(coins),
                                Events::LEAGUES_EVENT_REWARD_TOTAL, totals);
  auto* screen = LeaguesUIMainManager::Instance();
  CoinsEffectsManager::Instance()->PlayEffect(
      coinStartpos, screen ? screen->collectCoinsPos.Get() : nullptr, true, 2.5f);
}

void LeaguesUIEventRewardsPopup::AfterCollect() { SetActive(false); }

void LeaguesUIEventRewardsPopup::OnDisabled() {
  CancelCall("AfterCollect");
  // Closed without collecting; what flies clears up by itself.
  auto* coins = CoinsEffectsManager::Instance();
  // After a collect the flag is still true, so the bank stays for the coins in flight. Clearing it
  // lets the timer call Show again and the next press count.
  if (!std::exchange(isClicked, false) && coins) coins->HideBank();
  CollectButton->SetUsable(true);
}
