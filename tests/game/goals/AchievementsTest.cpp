/*
 * Plays through the ladder of achievement ranks in a whole running game, from the first card to
 * the last. Tests push the ladder on through ChallengeTracker, through its manager or through a
 * profile response, then compare the level index with what the card, the flyout and the banner
 * show. Two tests start several games in turn on one save file to see what a restart keeps; each
 * game must be gone before the next one opens that file.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SocialNotices.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/goals/achievements/AchievementFlyout.h"
#include "game/goals/achievements/AchievementLevelingManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Object.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

AchievementLevelingManager& RankLadder() { return *AchievementLevelingManager::Instance(); }

// Completes one level per pass, with two steps in between for the game to follow. The start index
// is read once, so from 4 to 51 it makes 47 passes; at or above the wanted level it does nothing.
void ClimbRanksTo(WholeGame& game, int level) {
  for (int i = RankLadder().CurrentLevelIndex(); i < level; ++i) {
    RankLadder().CompleteLevel(false);
    game.Step(2);
  }
}

TEST(Achievements, PlayTurnsUpBetterCardsUntilTheAceOfSpades) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  EXPECT_EQ(game.Read("AchievementCard/Card/Rank"), "2");
  game.SetLevel(5);
  ChallengeTracker::Won(2'000'000);
  ChallengeTracker::CreditBalance(11'000'000);
  ChallengeTracker::LeveledUp(5);
  // Several levels are finished by the calls above, and the wait gives the ladder time to go
  // through them one after another, up to index 4.
  game.Wait(12);  // what was done before a level began counts for it
  EXPECT_EQ(RankLadder().CurrentLevelIndex(), 4);
  EXPECT_EQ(game.Read("AchievementCard/Card/Rank"), "3");

  ASSERT_TRUE(game.CloseWindows() && game.Tap("AchievementCard"));
  game.Wait(1);
  TakePicture("Achievements-Flyout");
  EXPECT_EQ(game.Read("Plate1/Description"), "Reach Player Level 6");
  EXPECT_FALSE(game.Find("Plate3"));
  game.Press("Escape");
  EXPECT_FALSE(game.Find("AchievementFlyout"));

  // Index 0 reads "2", index 4 reads "3" and index 51 reads "A", which fits four steps to a rank:
  // 51 / 4 is 12, the thirteenth rank. At the top no tasks are left, hence "0/0", and the card no
  // longer opens the flyout.
  ClimbRanksTo(game, 51);
  game.Wait(2);
  EXPECT_EQ(game.Read("AchievementCard/Card/Rank"), "A");
  EXPECT_EQ(RankLadder().GetProgress(), "0/0");
  game.Tap("AchievementCard");
  EXPECT_FALSE(game.Find("AchievementFlyout"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST(Achievements, TheFlyoutStandsAloneOrUnderAnyCardAndATaskHasItsBanner) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  ClimbRanksTo(game, 44);
  RankLadder().CompleteTask(RankLadder().LevelInProgress().tasks.back().TaskType);
  EXPECT_TRUE(RankLadder().LevelInProgress().tasks.back().completed);

  // Without a card to hang from, the flyout has a Close button of its own; under a card, as below,
  // it has none.
  AchievementLevelUIHandler::Instance()->ShowFlyout(nullptr, FlyoutPoint::Banner);
  game.Wait(1);
  TakePicture("Achievements-Alone");
  ASSERT_TRUE(game.Tap("AchievementFlyout/Content/Close"));
  game.Wait(1);
  AchievementLevelUIHandler::Instance()->ShowFlyout(game.Find("AchievementCard"),
                                                    FlyoutPoint::Profile);
  game.Wait(1);
  TakePicture("Achievements-Profile");
  EXPECT_FALSE(game.Find("AchievementFlyout/Content/Close"));
  game.Press("Escape");

  // A copy, taken after the last task was completed. The banner gets it under "incomplete", so it
  // shows the task's number and no tick.
  const AchievementTask next = RankLadder().LevelInProgress().tasks.front();
  Object* banner = game.Make("toasts/AchievementLevelBanner");
  banner->SetActive(true);
  const Notification reminder{nullptr, "achievement", {{"incomplete", next}}};
  banner->Call("Setup", &reminder);
  game.Wait(1);
  TakePicture("Achievements-Banner");
  EXPECT_EQ(game.Read("AchievementLevelBanner/Index"), "1.");
  EXPECT_FALSE(game.Find("AchievementLevelBanner/Tick"));
}

TEST(Achievements, TheProfileRaisesTheLevelButNotRightAfterAReset) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  // Static, so that the replacement below can read it without a capture. The ladder takes the
  // level up while the notification is being posted, which is why after can return the index at
  // once.
  static int onProfile;
  AchievementSocialSlots::LevelOfMyProfile.Replace([] { return std::optional(onProfile); });
  auto after = [](int level) {
    onProfile = level;
    NotificationCenter::PostNotification(nullptr, kProfileResponse, {{"success", true}});
    return RankLadder().CurrentLevelIndex();
  };
  EXPECT_EQ(after(7), 7);
  // A lower level on the profile takes nothing away. After a reset the first response is passed
  // over, so 7 leaves the index at 0; the next one counts again, and 900 is held to the last
  // index, 51.
  EXPECT_EQ(after(5), 7);
  RankLadder().ResetLevel();
  EXPECT_EQ(after(7), 0);
  EXPECT_EQ(after(900), 51);
  AchievementSocialSlots::LevelOfMyProfile.Restore();
}

TEST(Achievements, NoRankAsksForAHousePrizeThatTheServerHasSwitchedOff) {
  const std::string save = Str(testing::TempDir(), "house_", getpid(), ".save");
  for (const bool isOn : {true, false, true}) {
    WholeGame game{{.save = save}};
    ASSERT_TRUE(game.EnterLobby());
    // The count must be exactly one or none, as isOn converts to 1 or 0.
    EXPECT_EQ(std::ranges::count(RankLadder().GetDefinitionForIndex(24).tasks,
                                 ChallengeType::RecordHousePrizeLevel, &AchievementTask::TaskType),
              isOn);
    // Written after the check, this is meant for the next start: a run with the prize on switches
    // it off for the one after it, and the other way round. The first run has no save and finds it
    // on.
    Preferences::Set("gameplay", isOn ? R"({"hp_e": false})" : R"({"hp_e": true})");
    Preferences::Flush();
  }
  std::filesystem::remove(save);
}

TEST(Achievements, ARestartKeepsWhatIsDoneAndDropsWhatIsDamaged) {
  const std::string save = Str(testing::TempDir(), "achievements_", getpid(), ".save");
  // The first run starts fresh at "0/1", climbs to index 9 and leaves one of two tasks done. The
  // second finds "1/2" and damages the stored tasks. The third is still at index 9, but its tasks
  // begin anew at "0/2".
  for (const char* expected : {"0/1", "1/2", "0/2"}) {
    WholeGame game{{.save = save}};
    ASSERT_TRUE(game.EnterLobby());
    EXPECT_EQ(RankLadder().GetProgress(), expected);
    if (RankLadder().CurrentLevelIndex() == 0) {
      ClimbRanksTo(game, 9);
      RankLadder().CompleteLevel(true);
    } else {
      EXPECT_EQ(RankLadder().CurrentLevelIndex(), 9);
      Preferences::Set("abl_current_level", R"({"tasks": ["{"]})");
    }
    Preferences::Flush();
  }
  std::filesystem::remove(save);
}

}  // namespace
