// The Larkholm challenge, from its offer to its chests.
#include <gtest/gtest.h>

#include "game/goals/larkholm/LarkholmChallengeController.h"
#include "game/player/Player.h"
#include "runtime/Preferences.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class LarkholmTest : public testing::Test {
 protected:
  ~LarkholmTest() override { SystemClock::Thaw(); }

  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(8);
    ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
    SystemClock::Advance({});
  }
  bool Shows(const char* name) {
    if (!game.WaitUntil([&] { return game.Find(name); }, 15)) return false;
    game.Wait(1.5f);
    return true;
  }
  bool SpinAndLose() { return ForceWin(0, 0.01_d) && game.Spin(); }
  void Pass(int seconds) {
    game.Wait(0.5f);
    SystemClock::Advance(TimeSpan::Seconds(seconds));
    game.Wait(0.5f);
  }
  bool Begin() {
    Run().DebugLarkholmChallenge();
    return Shows("LarkholmChallengePrompt") && game.Tap("Buttons/First") &&
           Shows("LarkholmChallenge") && game.Tap("Buttons/First") && Shows("LarkholmHud") &&
           SpinAndLose();
  }
  static LarkholmChallengeController& Run() { return *LarkholmChallengeController::Instance(); }
  static Decimal Reward(int tier) { return Run().GetChallengeTier(tier).reward; }

  WholeGame game;
  Player& player = Player::Instance();
};

TEST_F(LarkholmTest, BoughtTimeDoublesTheChestInPlayAndTheChestsArePaidOnce) {
  ASSERT_TRUE(Begin());
  EXPECT_FALSE(game.Tap("BetControls/Plus"));
  Run().DebugCompleteCurrentTier();
  ASSERT_TRUE(game.Tap("LarkholmHud") && Shows("LarkholmChallenge"));
  Pass(100);  // behind a window
  ASSERT_TRUE(game.CloseWindows());
  Pass(59);
  EXPECT_EQ(Run().TimeLeft(), TimeSpan::Seconds(1));
  Pass(1);
  ASSERT_TRUE(Shows("LarkholmChallengeNoTime") && game.Tap("AddTime"));
  ASSERT_TRUE(Shows("LarkholmChallengeAddTime") && game.Tap("LarkholmChallengeAddTime/Info"));
  ASSERT_TRUE(Shows("LarkholmChallengeInfoWindow"));
  game.Press("Escape");
  game.Wait(1);
  ASSERT_TRUE(game.Tap("LarkholmChallengeAddTime/Buttons/First") && Till::Confirm(game));
  EXPECT_TRUE(Run().IsStarting());
  ASSERT_TRUE(game.CloseWindows() && SpinAndLose());
  Run().DebugCompleteCurrentTier();
  Pass(60);
  ASSERT_TRUE(Shows("LarkholmChallengeNoTime"));
  game.Press("Escape");
  const Decimal before = player.credits();
  ASSERT_TRUE(Shows("LarkholmChallengeSuccess") && game.Tap("Buttons/First"));
  Run().Collect();
  const Decimal won = Reward(0) + Reward(1) * 2;
  EXPECT_EQ(player.credits(), before + won);
  EXPECT_FALSE(Run().IsBetLocked());

  // They are the next one's head start.
  Run().Initialize();
  EXPECT_GT(Run().ProgressPercent(), 0);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(LarkholmTest, WinningsBringTheOfferWhichSilenceAcceptsAndTheCrossEnds) {
  Run().IncrementCredits(player.credits() * 3);
  game.Wait(1);
  EXPECT_FALSE(game.Find("LarkholmChallengePrompt"));
  Run().IncrementCredits(player.credits() * 8);
  ASSERT_TRUE(Shows("LarkholmChallengePrompt") && Shows("LarkholmChallenge"));
  game.Press("Escape");
  game.Wait(1);
  ASSERT_TRUE(SpinAndLose());
  game.Wait(1);
  EXPECT_FALSE(game.Find("LarkholmChallengePrompt"));
}

TEST_F(LarkholmTest, TheLastTierEndsItAndItsChestsAreKeptAgainstAKill) {
  ASSERT_TRUE(Begin());
  for (int i = 0; i < 5; ++i) Run().DebugCompleteCurrentTier();
  ASSERT_TRUE(game.Tap("Controls/Spin") && Shows("LarkholmChallengeSuccess"));
  const Json unpaid = Json::Parse(Preferences::GetText("unpaid_prizes"));
  EXPECT_EQ(unpaid["Larkholm"].AsText(), Run().GetTotalRewards().ToText());
}

}  // namespace
