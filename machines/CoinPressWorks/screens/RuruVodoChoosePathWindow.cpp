#include "machines/CoinPressWorks/screens/RuruVodoChoosePathWindow.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/controls/ControlBars.h"
#include "game/ui/controls/OnOffSwitcher.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(RuruVodoChooseItem, Component)
REGISTER_COMPONENT(RuruVodoChoosePathWindow, Component)

void RuruVodoChooseItem::Describe(ClassTable<RuruVodoChooseItem>& t) {
  using Item = RuruVodoChooseItem;
  t.Field("wildColumns", &Item::wildColumns).Field("levelBallSwitchers", &Item::levelBallSwitchers);
  t.Field("rewardLabel", &Item::rewardLabel).Field("spinCountLabel", &Item::spinCountLabel);
  t.Field("goBtn", &Item::goBtn).Field("tipBtn", &Item::tipBtn);
  t.Field("tips", &Item::tips).Field("tipsLabel", &Item::tipsLabel);
  t.Call("ShowTip", &Item::ShowTip);
}

void RuruVodoChooseItem::Setup(const RuruVodoSlotMachine::Offer& offer, int collected) {
  for (int i = 0; i < std::ssize(wildColumns); ++i) {
    wildColumns[i]->SetActive(i + 1 == offer.wildStacks);
  }
  for (int i = 0; i < std::ssize(levelBallSwitchers); ++i) {
    levelBallSwitchers[i]->defaultOn = i <= offer.completed;  // it may wake after this
    levelBallSwitchers[i]->Setup(i <= offer.completed);
  }
  rewardLabel->SetText(FormatNumber(offer.cost, Game::numberFormatInt));
  spinCountLabel->SetText(Format(Localization::Get("x_spins_upper"), {offer.spins}));
  const int needed = offer.cost - collected;
  goBtn->SetUsable(needed <= 0);
  tipBtn->SetActive(needed > 0);
  if (needed <= 0) tips->SetActive(false);
  tipsLabel->SetText(Format(Localization::Get("not_enough_currency"), {needed}));
}

void RuruVodoChoosePathWindow::Describe(ClassTable<RuruVodoChoosePathWindow>& t) {
  using Window = RuruVodoChoosePathWindow;
  t.Field("chooseItem_one", &Window::chooseItem_one);
  t.Field("chooseItem_two", &Window::chooseItem_two);
  t.Field("collectedLabel", &Window::collectedLabel);
}

RuruVodoSlotMachine& RuruVodoChoosePathWindow::machine() {
  return dynamic_cast<RuruVodoSlotMachine&>(PlayedMachine());
}

void RuruVodoChoosePathWindow::OnCreated() {
  auto offer = [this](RuruVodoChooseItem* item, RuruVodoSlotMachine::Path path) {
    item->goBtn->onClick.Add(this, [this, path] {
      if (!starting_.IsRunning()) starting_ = Start(StartFreeSpin(path));
    });
  };
  offer(chooseItem_one, RuruVodoSlotMachine::Path::Low);
  offer(chooseItem_two, RuruVodoSlotMachine::Path::High);
}

// It may open in mid-spin, before the stickers of that spin count.
void RuruVodoChoosePathWindow::OnFrame() {
  if (collected_ != machine().collectedCurrency()) Refresh();
}

void RuruVodoChoosePathWindow::Refresh() {
  collected_ = machine().collectedCurrency();
  collectedLabel->SetText(FormatNumber(collected_, Game::numberFormatInt));
  chooseItem_one->Setup(machine().NextOffer(RuruVodoSlotMachine::Path::Low), collected_);
  chooseItem_two->Setup(machine().NextOffer(RuruVodoSlotMachine::Path::High), collected_);
}

// Nothing is spent before the spins can start.
Routine RuruVodoChoosePathWindow::StartFreeSpin(RuruVodoSlotMachine::Path path) {
  co_await Until([] { return SlotsEngine::Instance()->IsIdle(); });
  if (!machine().ActivateFeature(path)) co_return;
  ChallengeTracker::FreeSpinsEarned(machine().GetTokenCount(SpinType::FREESPIN));
  ControlBars::HideAndLock();
  FreeSpinUI::Instance()->OnStartFreeSpinPressed();
  SetActive(false);
}
