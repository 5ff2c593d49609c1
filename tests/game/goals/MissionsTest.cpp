#include <gtest/gtest.h>

#include "game/ads/BonusVideoController.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/AtRest.h"
#include "game/goals/missions/FtuxMissionsManager.h"
#include "game/goals/mystery_box/MysteryBoxController.h"
#include "game/goals/mystery_box/MysteryBoxMiniGame.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "runtime/scene/Scenes.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/PlayUntilKilled.h"
#include "tests/game/whole/WholeGame.h"

namespace {

Decimal Purse() { return Player::Instance().credits(); }

void RiseTo(WholeGame& game, int level) {
  game.SetLevel(level - 1);
  Player::Instance().SetExperience(Economy::xpNeeded);
  PlayerScore::CheckForLevelUp();
}

bool Opens(WholeGame& game, const char* window) {
  const bool opens = game.WaitUntil([&] { return game.Find(window); }, 15);
  game.Wait(1.5f);
  return opens;
}

class FirstMissions : public testing::Test {
 protected:
  static constexpr const char* kPopup = "FtuxMissionsRewardCollectPopup";
  static Decimal Reward(int mission) { return FtuxMissionsData::GoalSet()[mission].Reward; }
  static void FinishMission() {
    ChallengeTracker::Instance()->CompleteChallenge(
        FtuxMissionsManager::Instance()->CurrentMission->ChallengeId);
  }

  LocalServer server;
  WholeGame game{{.server = server.url}};
};

TEST_F(FirstMissions, FiveArePaidOnceEachAndThenTheBarIsGone) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  EXPECT_EQ(game.Read("MissionCard/Task"), "SPIN 5 TIMES");
  for (int spin = 0; spin < 4; ++spin) ChallengeTracker::Spun("Knight", "NORMAL", false);
  ButtonAutoSpin::Instance()->StartAutoSpin();
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find(kPopup); }, 180));
  EXPECT_FALSE(ButtonAutoSpin::Instance()->autoSpinActive());
  EXPECT_TRUE(game.WaitUntil(IsPlayAtRest, 0.5f));
  for (int mission = 0; mission < 5; ++mission) {
    if (mission > 0) {
      game.SetLevel(mission * 5 - 1);
      game.Wait(2);
      for (int repeat = 0; repeat < 2; ++repeat) ChallengeTracker::LeveledUp(mission * 5);
    }
    ASSERT_TRUE(Opens(game, kPopup)) << mission;
    EXPECT_EQ(FtuxMissionStatus::CompletedMissionsCount, mission + 1);
    const Decimal before = Purse();
    for (int repeat = 0; repeat < 2; ++repeat) game.Press("Escape");
    game.Wait(3);
    EXPECT_EQ(Purse() - before, Reward(mission));
    if (mission == 1) TakePicture("Missions-Bar");
  }
  ASSERT_TRUE(Opens(game, "FtuxMissionsCompletePopup"));
  EXPECT_FALSE(game.Find("MissionCard") || FtuxMissionsManager::IsFeatureAvailable());
  ASSERT_TRUE(game.Tap("FtuxMissionsCompletePopup/Buttons/First"));
  EXPECT_TRUE(Opens(game, "DailyGoalsPopup"));
}

TEST_F(FirstMissions, ThoseThatAPlayerHasOutgrownArePaidOneAfterTheOther) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  game.SetLevel(12);
  FinishMission();
  for (int mission = 0; mission < 3; ++mission) {
    ASSERT_TRUE(Opens(game, kPopup)) << mission;
    const Decimal before = Purse();
    ASSERT_TRUE(game.Tap("FtuxMissionsRewardCollectPopup/Close"));
    game.Wait(3);
    EXPECT_EQ(Purse() - before, Reward(mission));
  }
  EXPECT_FALSE(game.Find(kPopup));
  EXPECT_EQ(game.Read("MissionCard/Task"), "REACH LVL 15");
}

TEST_F(FirstMissions, AVideoDoublesOnceEvenForAnEmptyPurse) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  ASSERT_TRUE(game.WaitUntil(BonusVideoController::VideoReady, 15));
  Player::Instance().SetCredits(0);
  FinishMission();
  ASSERT_TRUE(Opens(game, kPopup) && game.Tap("Buttons/Second"));
  game.Wait(1);
  game.Press("Escape");
  ASSERT_TRUE(Opens(game, "FtuxMissionsBonusVideoIncompletePopup"));
  ASSERT_TRUE(game.WaitUntil(BonusVideoController::VideoReady, 15));
  ASSERT_TRUE(game.Tap("FtuxMissionsBonusVideoIncompletePopup/Buttons/First"));
  game.Wait(31);
  game.Press("Escape");
  ASSERT_TRUE(Opens(game, kPopup));
  ASSERT_TRUE(!game.Find("Buttons/Second") && game.Tap("Buttons/First"));
  game.Wait(3);
  EXPECT_FALSE(game.Find(kPopup));
  EXPECT_EQ(Purse(), Reward(0) * 2);
}

// What a player who was killed in a machine is given as the lobby next opens.
Decimal PaidAtTheStart(WholeGame& game) {
  const Decimal before = Purse();
  EXPECT_TRUE(game.WaitUntil(WholeGame::InLobby, 30) && game.WaitForTheCurtain());
  game.Wait(3);
  return Purse() - before;
}

TEST(FirstMissionsAfterAKill, TheRewardIsPaidOnceAndTheNextMissionStands) {
  LocalServer server;
  const WholeGame::Options options{server.url, Str(std::getenv("HOME"), "/missions-save")};
  PlayUntilKilled(
      options, [] { return FtuxMissionStatus::CompletedMissionsCount == 1; },
      [](WholeGame& game) {
        game.EnterMachine("Knight");
        for (int spin = 0; spin < 5; ++spin) ChallengeTracker::Spun("Knight", "NORMAL", false);
      });
  WholeGame game(options);
  EXPECT_EQ(PaidAtTheStart(game), FtuxMissionsData::GoalSet()[0].Reward);
  const Decimal before = Purse();
  const int staleTask = Preferences::GetInt("FtuxMissionTask");
  ASSERT_TRUE(game.EnterMachine("Knight"));
  EXPECT_EQ(game.Read("MissionCard/Task"), "REACH LVL 5");
  EXPECT_EQ(Purse(), before);
  EXPECT_TRUE(staleTask > 0 && !ChallengeTracker::Instance()->getChallenge(staleTask));
}

TEST(MysteryBoxAfterAKill, AnUntouchedBoxComesAgainAndABegunGamePaysItsCards) {
  const WholeGame::Options options{.save = Str(std::getenv("HOME"), "/box-save")};
  PlayUntilKilled(
      options, [] { return Player::Instance().level() == 7; },
      [](WholeGame& game) { RiseTo(game, 7); });
  PlayUntilKilled(
      options, [] { return Contains(Preferences::GetText("unpaid_prizes"), "MysteryBox"); },
      [](WholeGame& game) {
        game.CloseWindows();  // the back key opens the box and turns its cards
        for (int second = 0; second < 20; ++second) {
          game.Press("Escape");
          game.Wait(1);
        }
      });
  WholeGame game(options);
  const Decimal times = PaidAtTheStart(game) / MysteryBoxController::BaseRewardValue();
  EXPECT_TRUE(times >= 1 && times <= 7) << times.ToText();  // by its first card
  EXPECT_FALSE(Preferences::Has("MysteryBoxWaits"));
}

TEST(FirstMissionsOffline, ANewcomerLosesThemForGood) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight"));
  EXPECT_FALSE(game.Find("MissionCard"));
  EXPECT_TRUE(FtuxMissionStatus::AllMissionsRewarded && FtuxMissionStatus::CheckEligibility());
}

TEST(MysteryBox, RisingCardsMultiplyThePrizeWhichIsPaidOnce) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  const struct {
    int level;
    std::vector<int> picks;
    int multiplier;
  } games[] = {{7, {3, 5, 4}, 8}, {37, {7}, 7}, {67, {1, 2, 3, 4, 5, 6, 7}, 28}};
  for (const auto& [level, picks, multiplier] : games) {
    RiseTo(game, level);
    ASSERT_TRUE(Opens(game, "MysteryBoxProgressUpdate"));
    Player::Instance().SetLevel(level + 1);  // a further level doesn't lose the box
    ASSERT_TRUE(game.Tap("Anywhere") && Opens(game, "MysteryBoxMiniGame"));
    game.Wait(1.5f);
    EXPECT_EQ(game.Read("MysteryBoxMiniGame/Multi"), "0X");
    for (int value : picks) {
      ASSERT_TRUE(game.Tap(Scenes::Find<MysteryBoxMiniGame>()->myBoxCards[value - 1]->Owner()));
      game.Wait(0.8f);
    }
    if (level == 7) TakePicture("MysteryBox-Cards");
    ASSERT_TRUE(Opens(game, "MysteryBoxProgressUpdate"));
    TakePicture("MysteryBox-Prize");
    const Decimal before = Purse();
    ASSERT_TRUE(game.Tap("Anywhere") && game.Tap("Anywhere"));
    game.Wait(3.5f);
    EXPECT_EQ(Purse() - before, MysteryBoxController::BaseRewardValue() * multiplier);
    EXPECT_FALSE(game.Find("MysteryBoxProgressUpdate"));
    ASSERT_TRUE(game.CloseWindows());
  }

  RiseTo(game, 77);  // only fills a seven
  ASSERT_TRUE(Opens(game, "MysteryBoxProgressUpdate") && game.Tap("Anywhere"));
  game.Wait(4);
  EXPECT_FALSE(game.Find("MysteryBoxProgressUpdate") || game.Find("MysteryBoxMiniGame"));
}

}  // namespace
