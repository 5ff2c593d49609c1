#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/engine/controller/OwedSpins.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/jackpots/JackpotHelp.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "runtime/Preferences.h"
#include "runtime/draw/Art.h"
#include "runtime/widgets/Label.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

void Serve(const std::string& pools) {
  ProgressiveJackpot::requestResponse(Json::Parse(R"({"success": true, )" + pools + "}"));
}

ProgressiveJackpot& StandardPool() { return ProgressiveJackpot::Of(JackpotPool::Standard); }

std::string LabelText(Stage& stage, const char* path) {
  Object* label = stage.Find(path);
  return label ? label->Get<Label>()->Text() : "not shown";
}

}  // namespace

TEST(Jackpots, GrowByTicksAndStartOverAboveTheirLimit) {
  WholeGame game;
  ASSERT_TRUE(ProgressiveJackpot::IsInitialized());
  const Decimal pack = Game::base199CreditPackSize(), level = Game::getJackpotLevelMultiplier();
  EXPECT_GE(StandardPool().TotalValue(), pack * 10 * level);  // even before the first tick
  EXPECT_FALSE(ProgressiveJackpot::IsAvailableForTotalBet(pack / 4));
  EXPECT_TRUE(ProgressiveJackpot::IsAvailableForTotalBet(pack / 4 + 1));

  // A tick of one pack; the rate of 0 is refused, and the limit that is missing stays 15.
  Serve(Str(R"("inc_rate": 0, "standard": {"inc_min": 1, "inc_max": "1", "value": )",
            (pack * 12).ToText(), "}"));
  game.Wait(1);
  EXPECT_EQ(StandardPool().TotalValue(), pack * 15 * level);
  JackpotSlots::IsFiveTimesSaleActive.Replace([] { return true; });
  game.Wait(0.3f);
  EXPECT_EQ(StandardPool().TotalValue(), pack * 10 * level * 5);
  EXPECT_EQ(StandardPool().TotalText(), "(5x) " + FormatNumber(pack * 10 * level, "#,##0"));
  EXPECT_FALSE(ProgressiveJackpot::Of(JackpotPool::CL_Grand).TotalText().starts_with("("));
  JackpotSlots::IsFiveTimesSaleActive.Restore();
}

TEST(Jackpots, ComeBackFromTheDeviceAndOutliveADamagedRecord) {
  WholeGame game;
  ASSERT_TRUE(ProgressiveJackpot::IsInitialized());
  Serve(R"("standard": {}, "mega": {"value": 4000000001}, "mln_minor": {"value": "31000007"})");
  Preferences::Set("veltrane_cl_jackpots", R"({"maj_value": "much", "gra_)");
  ProgressiveJackpot::LoadJackpots();
  EXPECT_EQ(ProgressiveJackpot::Of(JackpotPool::Mega).TotalValue(),
            (4000000001 * Game::getJackpotLevelMultiplier()).Round());  // in whole coins
  EXPECT_EQ(ProgressiveJackpot::Of(JackpotPool::MLN_Minor).TotalValue(), 31000007);
  EXPECT_GE(ProgressiveJackpot::Of(JackpotPool::CL_Major).TotalValue(), 2500 * 25000);
}

TEST(Jackpots, WhatWasPaidAsTheGameStartedIsClaimedOnce) {
  WholeGame game;
  ASSERT_TRUE(ProgressiveJackpot::IsInitialized());
  Serve(R"("standard": {}, "cl_major": {"value": "9000000001"})");
  OwedSpins{.credits = 9'000'000'001, .texts = {}, .emptiedPools = {JackpotPool::CL_Major}}.Keep();
  const Decimal before = Player::Instance().credits();
  OwedSpins::Pay();
  OwedSpins::Pay();
  EXPECT_EQ(Player::Instance().credits(), before + 9'000'000'001);
  for (const bool isFull : {false, true}) {
    ProgressiveJackpot::LoadJackpots();
    EXPECT_EQ(ProgressiveJackpot::Of(JackpotPool::CL_Major).TotalValue() > 9'000'000'000, isFull);
  }
}

TEST(Jackpots, NoAnswerHoweverOddBreaksThem) {
  WholeGame game;
  ASSERT_TRUE(ProgressiveJackpot::IsInitialized());
  const Decimal unit = Game::base199CreditPackSize() * Game::getJackpotLevelMultiplier();
  for (const char* pools :
       {R"("standard": 3)", R"("success": false, "standard": {"max": 0, "default": 0})",
        R"("standard": {"value": -1, "max": "much", "default": [], "last_win_membership": 4})",
        R"("standard": {"value": "1e40", "inc_min": "9000000000000000000000000"}, "inc_rate": "x")",
        R"("standard": {"max": 9000000000000000000000000}, "mega": null, "inc_rate": 1e-9)"}) {
    SCOPED_TRACE(pools);
    Serve(pools);
    game.Wait(1);
    EXPECT_GE(StandardPool().TotalValue(), unit * 10);
    EXPECT_LE(StandardPool().TotalValue(), unit * 15);
  }
}

TEST(Jackpots, AnAnswerThatAClaimOvertookLeavesThePoolEmpty) {
  LocalServer server;
  WholeGame game({.server = server.url});
  ProgressiveJackpot& epic = ProgressiveJackpot::Of(JackpotPool::Epic);
  ASSERT_TRUE(game.EnterLobby());
  ASSERT_TRUE(
      PlayUntil([&] { return !epic.LastWinName.empty() && JackpotSlots::MyMemberId() != "0"; }));
  ProgressiveJackpot::SyncJackpots();
  epic.LastWinMemberId = "nobody";  // any answer that is taken changes it
  epic.ClaimJackpot();
  ASSERT_TRUE(PlayUntil([&] { return epic.LastWinMemberId != "nobody"; }));
  EXPECT_EQ(epic.LastWinMemberId, JackpotSlots::MyMemberId());
}

TEST(Jackpots, FromLevel13AMachineSuggestsABetThatCanWin) {
  WholeGame game;
  for (int level : {12, 13}) {
    ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
    game.SetLevel(level);
    ASSERT_TRUE(LevelManager::Instance()->SetCurrentLevel("Stacked", true));
    LevelManager::Instance()->StartTransitionToLevel();
    NotificationCenter::PostNotification(nullptr, kLevelLoadingSoon, std::nullopt);
    auto isPrompted = [&] {
      Art::Prepare({});  // the curtain waits for the pictures
      return game.Find("JackpotBetPrompt") != nullptr;
    };
    EXPECT_EQ(game.WaitUntil(isPrompted, 15), level == 13);
  }
}

TEST(Jackpots, LobbyAndMachinesTellOfEachOtherWinnerOnceAndInTurn) {
  JackpotSlots::MyMemberId.Replace([] { return std::string("7"); });
  auto won = [](const char* pool, const char* name, int id) {
    return Str('"', pool, R"(": {"last_win_value": 1234, "last_win_machine": "Reef", )",
               R"("last_win_membership": {"name": ")", name, R"(", "m_id": )", id, "}}");
  };
  for (int atMachine : {0, 1}) {
    WholeGame game;
    ASSERT_TRUE(atMachine ? game.EnterMachine("Stacked") : game.EnterLobby());
    ASSERT_TRUE(game.CloseWindows());
    for (int again = 0; again < 2; ++again)
      Serve(won("standard", "Ada", 1 + atMachine) + "," + won("mega", "Me", 7) + "," +
            won("epic", "Bo", 3 + atMachine));
    for (const char* shown : {"Ada on Reef", "Bo on Reef", "not shown"}) {
      game.Wait(2);
      EXPECT_EQ(LabelText(game, "Slide/Detail"), shown);
      game.Wait(5.5f);
    }
    EXPECT_EQ(game.Complaints(), "");
  }
  JackpotSlots::MyMemberId.Restore();
}

TEST(Jackpots, TheLobbysSignLeadsToTheirLevels) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  ASSERT_TRUE(game.Tap("JackpotMarquee"));
  game.Wait(1);
  for (int i = 0; i < 3; ++i) game.Tap("Content/Down");
  EXPECT_EQ(LabelText(game, "Left/Percent"), "+0%");
  EXPECT_EQ(ProgressiveJackpot::GetJackpotUIClickLobbyAndRest(), 1);
  EXPECT_EQ(game.Complaints(), "");
}

TEST(Jackpots, TheHelpShowsAsManySymbolsAsEachMachineAsksFor) {
  WholeGame game;
  for (const auto& [machine, symbols] : {std::pair{"Knight", 5}, {"Deza", 2}}) {
    ASSERT_TRUE(game.EnterMachine(machine) && game.CloseWindows());
    JackpotDisplayBook::Open();
    game.Wait(1);
    EXPECT_EQ(std::ranges::count_if(game.Find("Body/Line")->Children(), &Object::IsOn), symbols);
    ASSERT_TRUE(game.CloseWindows());
  }
}

TEST(Jackpots, OneThatIsWonIsPaidShownAndKnownToTheServer) {
  LocalServer server;
  WholeGame game({.server = server.url});
  game.SetLevel(25);
  PlayerScore::AddCredits(Game::base199CreditPackSize() * 10);
  ASSERT_TRUE(game.EnterMachine("Stacked") && game.CloseWindows());
  ProgressiveJackpot& mega = ProgressiveJackpot::Of(JackpotPool::Mega);
  ASSERT_TRUE(
      PlayUntil([&] { return !mega.LastWinName.empty() && JackpotSlots::MyMemberId() != "0"; }));
  SlotsEngine::Instance()->SetBetLevel(Economy::getBet(0), true);
  ASSERT_TRUE(game.CloseWindows() && game.Tap("Face/Cross"));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("Bet3"));
  game.Wait(1);
  EXPECT_FALSE(game.Find("Face/Cross"));

  SlotsEngine::Instance()->debug.debugForceJackpot = true;
  SlotsEngine::Instance()->debug.debugForceJackpotLevel = "MEGA";
  const Decimal before = Player::Instance().credits(), pool = mega.TotalValue();
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("JackPotWinEffectMega") != nullptr; }, 60));
  game.Wait(5.5f);
  const Decimal won = ProgressiveJackpot::ClaimedTotalValue;
  EXPECT_GE(won, pool);
  EXPECT_EQ(LabelText(game, "Sign/Amount"), FormatNumber(won, "#,##0"));
  EXPECT_GE(Player::Instance().credits(),
            before + won - SlotsEngine::Instance()->machine()->currentPlayPrice());
  game.Wait(1.5f);
  EXPECT_FALSE(game.Find("JackPotWinEffectMega"));
  EXPECT_TRUE(PlayUntil([&] { return mega.LastWinMemberId == JackpotSlots::MyMemberId(); }));
  EXPECT_EQ(mega.LastWinValue, won);
}
