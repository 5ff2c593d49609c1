/*
 * Drives the buttons and keys around a change of scene: switching machines, the count of lines or
 * ways at the paytable, and the back key. The requests are made at awkward moments, during a spin,
 * behind the curtain or with a key held down, and the level's name, the balance or the windows
 * show whether they were heeded.
 */
#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/InGameLoadLevel.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/player/Player.h"
#include "runtime/input/Keys.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

TEST(SceneButtons, AMachineIsSwitchedOnlyAtRestAndNothingSpinsBehindTheCurtain) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  game.Wait(0.4f);
  // The spin still runs after 0.4 seconds, so the request is dropped, not kept for later.
  InGameLoadLevel::LoadNewMachineFromMachine("Stacked");
  EXPECT_EQ(LevelManager::currentLevelName(), "Knight");

  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());  // whatever that spin won
  InGameLoadLevel::LoadNewMachineFromMachine("Stacked");
  game.Wait(0.5f);
  Decimal credits = Player::Instance().credits();
  InGameLoadLevel::LoadNewMachineFromMachine("Knight");  // too late
  // A spin would take its price, so an unchanged balance shows that the key did nothing behind the
  // curtain.
  game.Press("Space");
  game.Wait(0.5f);
  EXPECT_EQ(Player::Instance().credits(), credits);
  ASSERT_TRUE(game.WaitForTheCurtain() && game.CloseWindows());
  EXPECT_EQ(LevelManager::currentLevelName(), "Stacked");
  EXPECT_TRUE(game.Spin());
  EXPECT_EQ(game.Complaints(), "");
}

TEST(SceneButtons, ANewPlayerReadsTheLinesAtThePaytablesButton) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight"));
  EXPECT_TRUE(game.Read("Paytable/LineCount/LineWords").ends_with(" LINES"));
  TakePicture("Knight-Lines");
  // The words are for beginners: they are there at first and gone at level 2.
  game.SetLevel(2);
  game.Step(61);
  EXPECT_FALSE(game.Find("LineCount"));
}

TEST(SceneButtons, AMachineThatPaysByWaysCountsThoseThere) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("WaysOne"));
  EXPECT_EQ(game.Read("Paytable/LineCount/LineWords"), "243 WAYS");
}

TEST(SceneButtons, TheBackKeyThatLiftsAMachinesPageDoesNotAlsoAskWhetherToQuit) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  TransitionUI::ShowTransitionInfo("Knight");
  game.Wait(1);
  // Held for a whole second, so the same press is still down after the page has gone.
  Keys::Press("Escape");
  game.Wait(1);
  Keys::Release("Escape");
  game.Wait(0.5f);
  EXPECT_FALSE(game.Find("QuitConfirmPopup"));
  // Shows that a fresh press does ask, without which the check before it would prove little.
  game.Press("Escape");
  game.Wait(0.5f);
  EXPECT_TRUE(game.Find("QuitConfirmPopup"));
}

}  // namespace
