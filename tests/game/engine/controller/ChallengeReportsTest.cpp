#include <gtest/gtest.h>

#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/SlotsEngine.h"
#include "tests/game/whole/WholeGame.h"

TEST(ChallengeGameTest, TheGameReportsWhereThePlayerStandsAndEachSpin) {
  using enum ChallengeType;
  WholeGame game;
  ChallengeTracker* tracker = ChallengeTracker::Instance();
  std::vector<int> tasks;
  for (ChallengeType type : {RecordPlayerLevel, PaidSpins, PlayNewMachine})
    tasks.push_back(tracker->addChallenge(type, kChallengeTaskComplete, 5));
  ASSERT_TRUE(game.EnterMachine("Stacked"));
  SlotsEngine::Instance()->debug.debugForceLoss = true;  // a feature would wait for the player
  ASSERT_TRUE(game.Spin());
  game.Wait(0.2f);
  for (int id : tasks) EXPECT_EQ(tracker->getChallenge(id)->progress.ToText(), "1") << id;
}
