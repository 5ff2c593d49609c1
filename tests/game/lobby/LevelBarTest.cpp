#include <gtest/gtest.h>

#include <regex>

#include "game/lobby/bars/GameControlUI.h"
#include "game/lobby/bars/PlayerExperienceBar.h"
#include "game/player/AchievementsManager.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/ui/slide_ins/LevelupFrictionless.h"
#include "runtime/Resources.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Widget.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

TEST(LevelBarTest, APaidSpinSendsAStarAndTheBarCountsUp) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  GameControlUI* controls = GameControlUI::Instance();
  PlayerExperienceBar* bar = controls->playerExpBar;
  EXPECT_TRUE(bar->playerLevelUpFrictionless<LevelupFrictionless>());
  EXPECT_EQ(bar->slider->Value(), 0);
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("ExperienceStar"); }, 1));
  Player::Instance().SetExperience(Economy::xpNeeded * 0.6_d);
  game.Wait(0.4f);
  TakePicture("star");
  game.Wait(0.9f);
  EXPECT_GT(bar->slider->Value(), 0.1f);
  EXPECT_LT(bar->slider->Value(), 0.5f);
  controls->ShowNotCreditsMaxBetPrompt();
  PlayerScore::SetNewBetAvailable();
  game.Wait(0.3f);
  TakePicture("counting");
  EXPECT_TRUE(game.Find("MaxBetSlideUp") && game.Find("NewBet"));
  game.Wait(1);
  EXPECT_EQ(game.Read("Experience/Text"), "60%");
  EXPECT_FALSE(game.Find("ExperienceStar"));

  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("Knight"));
  EXPECT_FALSE(PlayerScore::NewBetIsAvailable);
  EXPECT_EQ(game.Complaints(), "");
}

TEST(LevelBarTest, ItTeasesAtTheHalfAndShimmersNearTheEnd) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  PlayerExperienceBar* bar = GameControlUI::Instance()->playerExpBar;
  static std::vector<int> teased;
  LevelBarSlots::ShowNextRewardTeaser.Replace([](int level) { teased.push_back(level); });
  for (const Decimal& part : {0.45_d, 0.55_d, 0.85_d}) {
    EXPECT_FALSE(game.Find("Experience/Shimmer"));
    Player::Instance().SetExperience(Economy::xpNeeded * part);
    bar->Refresh();
  }
  LevelBarSlots::ShowNextRewardTeaser.Restore();
  EXPECT_EQ(teased, std::vector{2});
  const Rect shimmer = Widget::Bounds(game.Find("Experience/Shimmer"), game.Find("Experience"));
  EXPECT_NEAR(shimmer.x, -90, 0.5);
  EXPECT_NEAR(shimmer.width, 180 * 0.85, 0.5);
}

TEST(BetTipTest, ItStaysUntilAWhileAfterTheLastChange) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  for (const char* button : {"BetControls/Plus", "BetControls/Minus"}) {
    ASSERT_TRUE(game.Tap(button));
    game.Wait(1.5f);
    EXPECT_EQ(game.Find("BetTip")->Get<Panel>()->Alpha(), 1);
  }
  EXPECT_EQ(game.Read("BetTip/Row/Lines"), "PLAYING 25 LINES");
  game.Wait(1);
  EXPECT_EQ(game.Find("BetTip")->Get<Panel>()->Alpha(), 0);
}

TEST(BetButtonsTest, ATapIsOneStepAndTheBestBetIsTheHighestThatIsPaidFor) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  Economy::setLevel(20, true);
  PlayerScore::SetCredits(1000000000);
  const std::string first = game.Read("BetControls/Bet");
  Template::MakeFromText(R"(<Object name="Best"><Button/><ButtonSetBestBet/></Object>)")
      ->Get<Button>()
      ->Click();
  const std::string best = game.Read("BetControls/Bet");
  EXPECT_NE(best, first);
  ASSERT_TRUE(game.Tap("BetControls/Minus"));
  EXPECT_NE(game.Read("BetControls/Bet"), best);
  ASSERT_TRUE(game.Tap("BetControls/Plus"));
  EXPECT_EQ(game.Read("BetControls/Bet"), best);
}

TEST(LevelBarTest, TheSeventhLevelIsAnAchievement) {
  WholeGame game;
  static std::string unlocked;
  AchievementsManager::TellPlatform.Replace([](const std::string& id) { unlocked += id; });
  game.SetLevel(5);
  for (const char* expected : {"", "slots_reach_level_7"}) {
    unlocked.clear();
    Player::Instance().SetExperience(Economy::xpNeeded);
    PlayerScore::CheckForLevelUp();
    EXPECT_EQ(unlocked, expected);
  }
  AchievementsManager::TellPlatform.Restore();
}

TEST(LevelBarTest, TheLobbysBarsComeBackHoweverSoonTheyAreAskedFor) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  Panel* bars = GameControlUIMenu::Instance()->mainMenuUIPanels.at(0);
  for (float away : {2.f, 0.2f}) {
    GameControlUI::HideMainMenuUI();
    game.Wait(away);
    EXPECT_EQ(bars->Alpha(), away > 1 ? 0 : 1);
    GameControlUI::ShowMainMenuUI();
    game.Wait(2);
    EXPECT_EQ(bars->Alpha(), 1);
  }
}

// Texts say "#currency", which is whatever the store calls it.
TEST(CurrencyTest, NoTextGivesItAnotherName) {
  auto check = [](const char* folder, const char* ending, const char* before) {
    const std::regex otherName(before + std::string(R"(\b(credits|chips)\b)"), std::regex::icase);
    for (const std::string& name : Resources::List(folder, ending)) {
      std::string file = folder + ("/" + name) + ending, text = *Resources::ReadText(file);
      std::smatch found;
      EXPECT_FALSE(std::regex_search(text, found, otherName)) << file << ": " << found.str();
    }
  };
  check("texts", ".txt", "=.*");
  check("templates", ".xml", R"( text="[^"]*)");
}

}  // namespace
