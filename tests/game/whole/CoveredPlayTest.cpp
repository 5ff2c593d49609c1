#include <gtest/gtest.h>

#include "core/ClassTable.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Player.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowSlots.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/app/AppLife.h"
#include "runtime/scene/Template.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Where no win comes between.
bool EnterLosingMachine(WholeGame& game) {
  if (!game.EnterLobby()) return false;
  game.SetLevel(30);
  if (!game.EnterMachine("Knight") || !game.CloseWindows()) return false;
  SlotsEngine::Instance()->debug.debugForceLoss = true;
  return true;
}

// Whether an autospin that starts now takes a bet.
bool AutospinBets(WholeGame& game) {
  SlotsEngine& engine = *SlotsEngine::Instance();
  const Decimal before = Player::Instance().properties.paid_spins;
  engine.PlayerToggleAutospinButton(true);
  game.Wait(0.15f);  // it asks again ten times a second
  engine.PlayerToggleAutospinButton(false);
  return Player::Instance().properties.paid_spins > before;
}

TEST(CoveredPlay, AutospinWaitsUntilThePlayerSeesTheReelsAgain) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  SlotsEngine& engine = *SlotsEngine::Instance();
  engine.debug.debugForceLoss = true;
  const Decimal& bets = Player::Instance().properties.paid_spins;

  engine.PlayerToggleAutospinButton(true);
  ASSERT_TRUE(game.WaitUntil([&] { return bets == 1; }));
  for (auto reason : {AppLife::Reason::Hidden, AppLife::Reason::Locked, AppLife::Reason::Left}) {
    const Decimal before = bets;
    AppLife::SetPaused(reason, true);
    game.Wait(20);
    EXPECT_EQ(bets, before);
    EXPECT_TRUE(engine.HasOnlyState(SlotsEngineState::AUTOSPIN));  // no overlay: the bet can change
    AppLife::SetPaused(reason, false);
    EXPECT_TRUE(game.WaitUntil([&] { return bets == before + 1; }, 1));
  }

  // What was won is played all the same.
  engine.machine()->InsertToken(SpinType::RESPIN, SlotsEngine::betLevelSelection, 1);
  AppLife::SetPaused(AppLife::Reason::Hidden, true);
  EXPECT_TRUE(game.WaitUntil([&] { return engine.machine()->NextToken() == SpinType::NONE; }, 20));
  AppLife::SetPaused(AppLife::Reason::Hidden, false);
}

// With all that it leads to, and with strips, behind which the next would wait.
void PutAwayWindows(WholeGame& game) {
  int frames = 0;
  do {
    AbstractWindowsManager::Instance()->ClearQueueAndDisableCurrentWindow();
    for (Object* window : WindowStack::FromTop()) window->SetActive(false);
    if (StoreViewUI::IsShowing()) StoreViewUI::Instance()->CloseStore();
    game.Step();
  } while (++frames < 120 && IsPlayCovered());
  SlotsEngine::Instance()->ClearOverlays();
}

using Look = std::function<void(const std::string& name, const Ref<Object>& window)>;

// Opens each window that covers the reels.
void LookAtEach(WholeGame& game, bool queued, bool duringAutospin, const Look& look) {
  for (const std::string& path : Template::List("windows")) {
    const std::string name = path.substr(path.rfind('/') + 1);
    if (!ClassInfo::Find(name)) continue;                 // a part of others
    if (name == "LeaguesUIProMembershipPopup") continue;  // it can't do without the league's data
    if (duringAutospin) ButtonAutoSpin::Instance()->StartAutoSpin();
    const Component* window = ConnectionlessPopupManager::EnableWindow(name, 128, queued);
    const Ref<Object> object = window ? window->Owner() : nullptr;
    game.Step(3);
    const bool isOpen = object && object->IsActive();
    if (isOpen && WindowStack::TakesTheScreen(object)) look(name, object);
    if (duringAutospin) ButtonAutoSpin::Instance()->CancelAutoSpin();
    PutAwayWindows(game);
    ASSERT_TRUE(WholeGame::InMachine()) << name;
    ASSERT_TRUE(game.WaitUntil(IsPlayAtRest, 20)) << name;
  }
}

TEST(CoveredPlay, WhatComesUnaskedLetsAWinBeSeenFirst) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows() && ForceWin(1, 2));
  auto* reels = ReelsManager::Instance();
  for (const bool isHurried : {false, true}) {
    ASSERT_TRUE(game.Tap("Controls/Spin"));
    bool isShown = false;
    reels->Start(ShowBetweenSpins([&] { isShown = true; }));
    ASSERT_TRUE(game.WaitUntil([&] { return WinBoxes::Instance()->darkened(); }, 20));
    game.Wait(0.8f);
    EXPECT_FALSE(isShown);
    if (isHurried) game.Tap("Controls/Spin");
    EXPECT_TRUE(game.WaitUntil([&] { return isShown; }, isHurried ? 0.1f : 5));
    game.Wait(3);
    EXPECT_TRUE(IsPlayAtRest());  // that tap was for what came
  }

  // The ribbon lets taps through, but a window would wait for it, and come amid their spin.
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  bool hasRibbon = true;
  reels->Start(ShowBetweenSpins([&] { hasRibbon = game.Find("FiveOfAKind"); }));
  ASSERT_TRUE(game.WaitUntil([&] { return WinBoxes::Instance()->darkened(); }, 20));
  ConnectionlessPopupManager::EnableWindow("FiveOfAKind", 4, true);
  EXPECT_TRUE(game.WaitUntil([&] { return !hasRibbon; }, 6));
}

TEST(CoveredPlay, NoWindowLetsAutospinBetBehindIt) {
  WholeGame game;
  ASSERT_TRUE(EnterLosingMachine(game));
  int opened = 0;
  for (bool queued : {true, false}) {
    LookAtEach(game, queued, false, [&](const std::string& name, const Ref<Object>& window) {
      const bool bets = AutospinBets(game);
      if (!window || !window->IsActive()) return;  // some close when they lack what they would tell
      ++opened;
      EXPECT_FALSE(bets) << name;
    });
  }
  EXPECT_GT(opened, 200);
  EXPECT_TRUE(AutospinBets(game));
}

TEST(CoveredPlay, NoBetSlipsBetweenTwoWindows) {
  WholeGame game;
  ASSERT_TRUE(EnterLosingMachine(game));
  auto open = [](const char* name) {
    return ConnectionlessPopupManager::EnableWindow(name, 128, true);
  };
  const Decimal& bets = Player::Instance().properties.paid_spins;
  const Decimal before = bets;
  for (int frames = 0; frames < 7; ++frames) {  // it asks again every sixth
    Component* first = open("PlayerLevelInfoPopup");
    game.Step(3);
    Component* second = open("MoreGamesPopup");
    SlotsEngine::Instance()->PlayerToggleAutospinButton(true);
    game.Step(20 + frames);
    first->SetActive(false);
    game.Step(10);
    EXPECT_TRUE(second->IsActive());
    SlotsEngine::Instance()->PlayerToggleAutospinButton(false);
    PutAwayWindows(game);
  }
  EXPECT_EQ(bets, before);
}

TEST(CoveredPlay, AnUnattendedAutospinGoesOnAfterEachWindowThatHasNothingToChoose) {
  WholeGame game;
  ASSERT_TRUE(EnterLosingMachine(game));
  Player::Instance().SetCredits(1'000'000'000'000);
  game.Wait(2);  // since the last tap
  int left = 0;
  LookAtEach(game, true, true, [&](const std::string& name, const Ref<Object>& window) {
    if (name == "LarkholmChallenge") return;  // it begins a run, whose windows come later
    const Component* patience = window->Get(ClassInfo::Find("AutoClose"));
    if (!patience || !patience->IsEnabled()) return;
    ++left;
    EXPECT_TRUE(game.WaitUntil([&] { return !window || !window->IsActive(); }, 20)) << name;
  });
  EXPECT_GT(left, 100);
}

TEST(CoveredPlay, AStripAboveTheReelsHoldsNoSpinAndNeverLiesOnTheStore) {
  WholeGame game;
  ASSERT_TRUE(EnterLosingMachine(game));
  auto tease = [] { ConnectionlessPopupManager::EnableWindow("SecretGiftTeaser", 128, true); };
  tease();
  game.Step(10);
  ASSERT_TRUE(game.Find("SecretGiftTeaser"));
  EXPECT_TRUE(game.Spin());
  ASSERT_TRUE(game.WaitUntil([&] { return !game.Find("SecretGiftTeaser"); }));

  tease();
  WindowSlots::ShowCreditsStore("");  // as from the window that came with the new level
  game.Wait(1);
  ASSERT_TRUE(StoreViewUI::IsShowing());
  EXPECT_FALSE(game.Find("SecretGiftTeaser"));
  StoreViewUI::Instance()->CloseStore();
  EXPECT_TRUE(game.WaitUntil([&] { return game.Find("SecretGiftTeaser") != nullptr; }));
}

}  // namespace
