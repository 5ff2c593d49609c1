#include <gtest/gtest.h>

#include <filesystem>

#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/CompanyDevices.h"
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/goals/daily/SlotsDailyGoalsHelper.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/staff/StaffPage.h"
#include "game/store/StoreViewUI.h"
#include "runtime/Preferences.h"
#include "runtime/input/Keys.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class DailyGoals : public testing::Test {
 protected:
  DailyGoals() { SystemClock::Freeze(SystemClock::ToUtc(DateTime(2026, 12, 14, 23, 30))); }
  ~DailyGoals() override {
    game.reset();
    std::filesystem::remove(save);
    SystemClock::Thaw();
    DailyGoalsManager::opensWindows = false;
  }

  void Begin(int level, const std::string& server = "http://127.0.0.1:1") {
    game.reset();
    game.emplace(WholeGame::Options{server, save});
    ASSERT_TRUE(game->EnterLobby() && game->CloseWindows());
    game->SetLevel(level);
    Goals().remainTime();
  }
  void Restart(int level) {
    ChallengeTracker::Instance()->storeData();
    Preferences::Flush();
    Begin(level);
  }
  static DailyGoalsManager& Goals() { return *DailyGoalsManager::Instance(); }
  static Decimal Purse() { return Player::Instance().credits(); }
  static void FinishGoal() {
    Goals().QAHACKCompleteARandomGoal();
    ASSERT_TRUE(Goals().CollectReward(Goals().CurrentGoal()->challengeId));
  }
  bool TapSoon(const char* name) {
    game->Wait(1);
    return game->WaitUntil([&] { return game->Tap(name); }, 8);
  }
  void Look(const char* name) {
    game->Wait(1.5f);
    TakePicture(Str("Goals-", name));
  }

  std::string save = Str(testing::TempDir(), "daily_goals_", getpid(), ".save");
  std::optional<WholeGame> game;
};

TEST_F(DailyGoals, WhoRestoresHisProgressHearsOfNoUnlocking) {
  DailyGoalsManager::opensWindows = true;
  Begin(30);
  NotificationCenter::PostNotification(nullptr, kTrustingServerData);
  NotificationCenter::PostNotification(nullptr, kLevelUp);
  EXPECT_FALSE(game->WaitUntil([&] { return game->Find("DailyGoalsUnlockedPopup"); }, 5));
}

TEST_F(DailyGoals, APlayerUnlocksThemSpinsCollectsOnceAndIsLedToTheNextMachine) {
  DailyGoalsManager::opensWindows = true;
  Begin(1);
  ASSERT_TRUE(game->Tap("OpenDailyGoals"));
  Look("Locked");
  EXPECT_TRUE(game->Find("FeatureLockedPopup"));
  ASSERT_TRUE(game->CloseWindows() && game->EnterMachine("Knight") && game->CloseWindows());
  game->SetLevel(2);
  NotificationCenter::PostNotification(nullptr, kLevelUp);
  game->Wait(1);
  Look("Unlocked");
  ASSERT_TRUE(TapSoon("DailyGoalsUnlockedPopup/Buttons/First"));
  ASSERT_TRUE(TapSoon("Tabs/Gold"));
  Look("Fresh");
  EXPECT_EQ(game->Read("Gold/Tip/Words"), "COMPLETE SILVER TO\nUNLOCK GOLD");
  EXPECT_EQ(game->Read("DailyGoalsPopup/Content/Left"), "04:30:00");
  EXPECT_EQ(game->Read("Goal2/Description"), "Unlock by completing previous missions");
  ASSERT_TRUE(game->CloseWindows() && game->Spin());

  const GoalInfo first = *Goals().CurrentGoal();
  EXPECT_EQ(DailyGoalsManager::TaskOf(first)->progress, 1);
  for (int i = 0; i < 40; ++i) ChallengeTracker::Spun("Knight", "NORMAL", false);
  Look("Toast");
  ASSERT_TRUE(game->WaitUntil([&] { return game->Find("DailyGoalsPopup"); }, 30));
  Look("Ready");
  const Decimal before = Purse();
  ASSERT_TRUE(TapSoon("Goal1/Collect"));
  Look("Collect");
  ASSERT_TRUE(game->Tap("DailyGoalsRewardCollectPopup/Buttons/First"));
  game->Press("Escape");
  game->Wait(3);
  EXPECT_EQ(Purse(), before + first.currentReward);
  EXPECT_EQ(first.currentReward, 50'000 + first.goalValue * 2'500);

  const GoalInfo second = *Goals().CurrentGoal();
  EXPECT_EQ(DailyGoalsManager::TaskOf(second)->progress, 0);  // what came before doesn't count
  ASSERT_TRUE(game->EnterLobby() && game->CloseWindows());
  Look("Lobby");
  ASSERT_TRUE(game->Tap("OpenDailyGoals"));
  Look("Second");
  ASSERT_TRUE(game->Tap("Goal2/Action"));
  ASSERT_TRUE(game->WaitUntil(WholeGame::InMachine) && game->WaitForTheCurtain());
  EXPECT_EQ(LevelManager::currentLevelName(), second.Machine());
  EXPECT_EQ(game->Complaints(), "");
}

TEST_F(DailyGoals, ANewPlayersDayIsTheFirstSetAndEndsAfterNine) {
  Begin(6);
  std::string day;
  while (!Goals().AllTiersCollected()) {
    day += Goals().CurrentGoal()->identifier.substr(5) + " ";
    if (Goals().CurrentGoal()->identifier == "goal_bet_above_num") {
      EXPECT_EQ(Goals().CurrentGoal()->goalValue, Economy::bets.back()) << "none can bet more";
    }
    FinishGoal();
  }
  EXPECT_EQ(day,
            "spin_num_times spin_num_times_on_machine big_win_above_num "
            "spin_num_times spin_num_times_on_machine bet_above_num "
            "spin_num_times win_above_num win_above_num ");
  EXPECT_FALSE(Goals().IsRewardReadyToCollect());
  game->Resize(1024, 768);
  ASSERT_TRUE(TapSoon("OpenDailyGoals"));
  Look("AllDone");
  EXPECT_TRUE(game->Find("AllDone"));
}

TEST_F(DailyGoals, TheStaffReachTheNextTierAtAPress) {
  Begin(20);
  FinishGoal();
  for (const int tier : {1, 2, 2}) {
    Goals().QAHACKCompleteATier();
    EXPECT_EQ(Goals().GetCurrentTier(), tier);
    EXPECT_EQ(Goals().GetCurrentGoalIndexInTier(), 0);
  }
  EXPECT_TRUE(Goals().AllTiersCollected());
}

TEST_F(DailyGoals, LaterDaysRepeatNoKindInATierAndAskForNothingThatNeedsAServer) {
  Begin(20);
  for (int day = 0; day < 40; ++day) {
    Goals().QAHACKNewDay();
    EXPECT_FALSE(Goals().GetCurrentGoals()[1]->firstGoal);
    while (!Goals().AllTiersCollected()) {
      const auto& goals = Goals().GetCurrentGoals();
      EXPECT_NE(goals[0]->identifier, "daily_goals_join_a_club");
      EXPECT_NE(goals[1]->identifier, "goal_sub_corbelltide_youtube");
      if (Goals().GetCurrentTier() < 2) {
        EXPECT_NE(goals[1]->identifier, goals[2]->identifier);
      }
      FinishGoal();
    }
  }
}

TEST_F(DailyGoals, NameOnlyMachinesThatCanBePlayedAtOnce) {
  Begin(20);
  for (int i = 0; i < 500; ++i) {
    const std::string machine = SlotsDailyGoalsHelper::getParameter("machine");
    EXPECT_FALSE(LobbySlots::IsAdventureLocked(machine));
    EXPECT_NE(machine, "GildmoorJackpot");  // whose spins take videos
  }
}

TEST_F(DailyGoals, TheirWindowClosesWithTheirDay) {
  Begin(20);
  ASSERT_TRUE(TapSoon("OpenDailyGoals"));
  for (const auto& [hours, isOpen] : {std::pair(4.4, true), {0.2, false}}) {  // from half past 11
    SystemClock::Advance(TimeSpan::Hours(hours));
    game->Wait(1);
    EXPECT_EQ(game->Find("DailyGoalsPopup") != nullptr, isOpen) << hours;
  }
}

TEST_F(DailyGoals, TheDayTurnsOnceTheRewardThatShowsIsCollected) {
  Begin(20);
  Goals().QAHACKCompleteARandomGoal();
  const Decimal before = Purse(), reward = Goals().GetReward();
  ASSERT_TRUE(TapSoon("OpenDailyGoals"));
  SystemClock::Advance(TimeSpan::Hours(4.6));
  game->Wait(2);
  ASSERT_TRUE(TapSoon("Goal1/Collect"));
  game->Wait(3);
  ASSERT_TRUE(game->Tap("DailyGoalsRewardCollectPopup/Buttons/First"));
  EXPECT_EQ(Purse(), before + reward);
  EXPECT_TRUE(Goals().RewardCollected(0, 0));
  game->Wait(5);
  EXPECT_FALSE(Goals().RewardCollected(0, 0));
  EXPECT_GT(Goals().remainTime(), TimeSpan::Hours(20));
}

TEST_F(DailyGoals, ARestartKeepsTheDayUnlessItHasLapsedOrIsDamaged) {
  Begin(20);
  for (int i = 0; i < 3; ++i) FinishGoal();
  ChallengeTracker::Spun("Knight", "NORMAL", false);
  const GoalInfo goal = *Goals().CurrentGoal();
  Restart(20);
  EXPECT_EQ(Goals().CurrentGoal()->getSerializableObject(), goal.getSerializableObject());
  EXPECT_EQ(DailyGoalsManager::TaskOf(goal)->progress, 1);

  SystemClock::Advance(TimeSpan::Hours(5));
  Restart(20);
  EXPECT_EQ(Goals().GetCurrentTier(), 0);
  EXPECT_FALSE(DailyGoalsManager::TaskOf(goal));

  FinishGoal();
  Preferences::Set("dg_dailyGoals_data2", R"({"dg_currentgoals": [7, {"goal_tier": []}]})");
  Restart(20);
  EXPECT_EQ(Goals().CurrentGoal()->tier, 1);
}

TEST_F(DailyGoals, AVideoWatchedToItsEndDoublesTheReward) {
  LocalServer server;
  Begin(26, server.url);
  ASSERT_TRUE(PlayUntil([] { return Goals().IsEligibleForVideo(); }));
  ASSERT_TRUE(game->CloseWindows());
  Goals().QAHACKCompleteARandomGoal();
  const Decimal doubled = Purse() + Goals().GetReward() * 2;
  ASSERT_TRUE(TapSoon("OpenDailyGoals") && TapSoon("Goal1/Collect"));
  Look("Offer");
  ASSERT_TRUE(game->Tap("DailyGoalsRewardCollectPopup/Buttons/Second"));
  game->Wait(1);
  game->Press("Escape");
  ASSERT_TRUE(game->WaitUntil(BonusVideoController::VideoReady, 15));
  Look("Interrupted");
  ASSERT_TRUE(TapSoon("DailyGoalsBonusVideoIncompletePopup/Buttons/First"));
  game->Wait(31);
  Look("Doubled");
  ASSERT_TRUE(TapSoon("DailyGoalsRewardCollectPopup/Buttons/First"));
  EXPECT_EQ(Purse(), doubled);
  game.reset();
}

TEST_F(DailyGoals, ARewardShowsItselfBetweenTwoSpinsOfAnAutospin) {
  Begin(20);
  ASSERT_TRUE(game->EnterMachine("Knight") && game->CloseWindows() && ForceWin(0, 0.01_d));
  DailyGoalsManager::opensWindows = true;
  ButtonAutoSpin::Instance()->StartAutoSpin();
  game->Wait(1);
  Goals().QAHACKCompleteARandomGoal();
  EXPECT_TRUE(game->WaitUntil([&] { return game->Find("DailyGoalsPopup"); }, 8));
  EXPECT_TRUE(ButtonAutoSpin::Instance()->autoSpinActive());
}

TEST_F(DailyGoals, TheButtonGivesWayToFreeTimeInAMachine) {
  Begin(20);
  FreeTimeBonusManager::Instance()->SetFreeTimeReady(3, 1);
  game->Wait(1);
  EXPECT_TRUE(game->Find("OpenDailyGoals"));
  ASSERT_TRUE(game->EnterMachine("Knight") && game->CloseWindows() && ForceWin(0, 0.01_d));
  Look("FreeTime");
  EXPECT_FALSE(game->Find("OpenDailyGoals"));
  ASSERT_TRUE(game->Spin());
  EXPECT_TRUE(game->WaitUntil([&] { return game->Find("OpenDailyGoals"); }));
}

TEST_F(DailyGoals, TheirButtonsLeadWhereTheySay) {
  Begin(20);
  CompanyDevices::ReturnType(true);
  for (int day = 0; Goals().GetCurrentGoals()[1]->identifier != "goal_subscribe_by_email"; ++day) {
    ASSERT_LT(day, 200);
    for (const StaffOption& row : StaffPage::Find("DebugOptions_DailyGoals")->Options()) {
      if (row.label == "New Day") row.press();
    }
    for (int i = 0; i < 3; ++i) FinishGoal();
  }
  CompanyDevices::ReturnType(false);
  FinishGoal();
  Look("Email");
  ASSERT_TRUE(TapSoon("Goal2/Action") && TapSoon("EmailCollectionPopUp/Content/Address"));
  Keys::Type("ann@example.org");
  ASSERT_TRUE(TapSoon("EmailCollectionPopUp/Buttons/First"));
  game->Wait(1);
  EXPECT_TRUE(Goals().IsRewardReadyToCollect());

  ASSERT_TRUE(game->CloseWindows());
  SlotsDailyGoalsHelper::dispatchAction({.identifier = "goal_sub_corbelltide_youtube"});
  Look("Channel");
  EXPECT_NE(game->Find("NoConnectionPopup") != nullptr, Preferences::Has("SubscribeCorbelltide"));
  ASSERT_TRUE(game->CloseWindows());
  SlotsDailyGoalsHelper::dispatchAction({.identifier = "goal_post_tweet"});
  SlotsDailyGoalsHelper::dispatchAction({.identifier = "goal_earn_num_vip_points"});
  Look("Store");
  EXPECT_TRUE(StoreViewUI::IsShowing() || game->Find("NoConnectionPopup"));
}

TEST_F(DailyGoals, ReadAsTheirKindsDo) {
  Begin(1);
  const std::tuple<const char*, int, const char*> cases[] = {
      {"goal_place_num_in_tournament", 1, "Place 1st  in a Tournament"},
      {"goal_place_num_in_tournament", 12, "Place 12th or better in a Tournament"},
      {"goal_place_num_in_tournament", 23, "Place 23rd or better in a Tournament"},
      {"goal_reach_level", 1200, "Reach Level 1200"},
      {"goal_earn_num_vip_points", 1200, "Earn 1,200 VIP Points"},
      {"goal_spin_num_times_on_machine", 20, "Spin 20 times on Gone Away"},
      {"goal_collect_login_bonus", 1, "Collect Bonus Coins"}};
  for (auto [id, value, text] : cases) {
    GoalInfo goal{.identifier = id, .parameters = {{"machine", "GoneAway"}}, .goalValue = value};
    SlotsDailyGoalsHelper::UpdateGoal(goal);
    EXPECT_EQ(goal.description, text);
  }
}

}  // namespace
