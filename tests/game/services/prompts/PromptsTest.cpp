#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Player.h"
#include "game/player/SettingsManager.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/services/progress/SaveGameManager.h"
#include "game/services/prompts/EmailCollectionPopUp.h"
#include "game/services/prompts/ReviewPromptManager.h"
#include "game/services/support/EmailSupport.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/input/Keys.h"
#include "runtime/scene/Frame.h"
#include "tests/game/tracking/TrackedEvents.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class RatingTest : public testing::Test {
 protected:
  void SetUp() override {
    game.SetLevel(6);
    ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  }
  void TapAndWait(std::string_view button, float seconds = 0.6f) {
    ASSERT_TRUE(game.Tap(game.Find("ReviewPromptWindow")->FindBelow(button))) << button;
    game.Wait(seconds);
  }
  void Rate(int stars) {
    ReviewPromptManager::OpenReviewPromptWindow(ReviewPromptEntryPoint::Bonus_Menu);
    game.Wait(1);
    TapAndWait(Str("Star", stars));
    TakePicture("stars");
    TapAndWait("Submit", 1);
  }
  WholeGame game;
  TrackedEvents events;
};

TEST_F(RatingTest, FiveStarsFromTheLobbysCardPayOnceAndTheCardGoes) {
  Decimal before = Player::Instance().credits();
  TakePicture("card");
  ASSERT_TRUE(game.Tap("2_ReviewPromptMachineButton/Card"));
  game.Wait(1);
  TapAndWait("Submit");  // not without a star
  EXPECT_EQ(events.count["Review Prompt"], 0);
  TapAndWait("Star5");
  TapAndWait("Submit", 1);
  TakePicture("share");
  EXPECT_EQ(events.last["Review Prompt"],
            Json::Parse(R"({"Num Times Shown": 1, "Rating": 4, "Source": "Carousel"})"));
  TapAndWait("ToStore", 2);
  TakePicture("reward");
  TapAndWait("Collect", 0.2f);
  TapAndWait("Collect", 3);
  EXPECT_EQ(Player::Instance().credits(), before + 10'000'000);
  EXPECT_FALSE(game.Find("ReviewPromptWindow") || game.Find("2_ReviewPromptMachineButton"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(RatingTest, ARewardThatWasNotCollectedIsPaidAllTheSame) {
  Decimal before = Player::Instance().credits();
  Rate(5);
  TapAndWait("ToStore", 2);
  Frame::Quit();
  EXPECT_EQ(Player::Instance().credits(), before);
  for (int starts = 0; starts < 2; ++starts) {
    NotificationCenter::PostNotification(nullptr, kLobbyLoadingComplete);
  }
  EXPECT_EQ(Player::Instance().credits(), before + 10'000'000);
}

TEST_F(RatingTest, FewerStarsPayNothingAndEachRatingHasItsOwnQuietDays) {
  Decimal before = Player::Instance().credits();
  SystemClock::Freeze(SystemClock::UtcNow());
  for (auto [stars, days] : {std::pair{1, 21}, {2, 18}, {3, 15}, {4, 12}}) {
    Rate(stars);
    TakePicture(Str("after-", stars));
    if (stars <= 2) TapAndWait("Send", 1.6f);
    TapAndWait("Continue");
    SystemClock::Advance(TimeSpan::Days(days));
    EXPECT_FALSE(ReviewPromptManager::ReadyToCollect()) << stars;
    SystemClock::Advance(TimeSpan::Seconds(1));
    EXPECT_TRUE(ReviewPromptManager::ReadyToCollect()) << stars;
  }
  EXPECT_EQ(Player::Instance().credits(), before);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(RatingTest, ABigWinAsksOutsideFeaturesAndNotForAWeekAfterADismissal) {
  BigWinSlots::TryShowForcedReviewPrompt.Restore();
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  auto asks = [&] {
    BigWinSlots::TryShowForcedReviewPrompt();
    game.Wait(5.5f);  // the coins fly first
    return game.Find("ReviewPromptWindow") != nullptr;
  };
  PlayedMachine().spinType = SpinType::FREESPIN;
  EXPECT_FALSE(asks());
  PlayedMachine().spinType = SpinType::NORMAL;
  for (SpinType won : {SpinType::FREESPIN, SpinType::RESPIN}) {
    PlayedMachine().InsertToken(won, 1, 1);
    EXPECT_FALSE(ReviewPromptManager::ShouldShowForcedReviewPopup());
    PlayedMachine().tokens.clear();
  }
  PlayedMachine().minigameFeatureTriggered = true;
  EXPECT_FALSE(asks());
  PlayedMachine().minigameFeatureTriggered = false;
  ASSERT_TRUE(asks());
  TapAndWait("Close");
  EXPECT_EQ(events.last["Review Prompt"]["Rating"], -1);
  EXPECT_FALSE(asks());
  EXPECT_TRUE(ReviewPromptManager::ReadyToCollect());
  SystemClock::Advance(TimeSpan::Days(6.9));
  EXPECT_FALSE(asks());
  SystemClock::Advance(TimeSpan::Days(0.2));
  Player::Instance().isTroll = true;
  EXPECT_FALSE(asks());
  Player::Instance().isTroll = false;
  EXPECT_TRUE(asks());
}

TEST_F(RatingTest, AnAutospinThatNobodyWatchesGoesOnWithoutAnAnswer) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  game.Wait(2);  // since the last touch
  ButtonAutoSpin::Instance()->StartAutoSpin();
  ReviewPromptManager::OpenReviewPromptWindow(ReviewPromptEntryPoint::Big_Win);
  game.Wait(1);
  EXPECT_TRUE(game.Find("ReviewPromptWindow"));
  TakePicture("autospin");
  game.Wait(5);
  EXPECT_FALSE(game.Find("ReviewPromptWindow"));
  EXPECT_TRUE(ButtonAutoSpin::Instance()->autoSpinActive());
}

TEST(Prompts, TheAdviceToSaveWaitsForTheEndOfPlay) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(SaveGameManager::LEVELUP_ADVICE);
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  // Without a server its window gives way to a message.
  auto advises = [&] { return game.Find("SaveProgressPopUp") || game.Find("UpdateAppPrompt"); };
  SlotsEngine::Instance()->AddOverlay("a feature");
  SaveGameManager::Instance()->showSaveProgressAdvice();
  game.Wait(SaveGameManager::DELAY_ADVICE + 2);
  EXPECT_FALSE(advises());
  SlotsEngine::Instance()->RemoveOverlay("a feature");
  game.Wait(1);
  EXPECT_TRUE(advises());
}

TEST(Prompts, OnlyAWellFormedAddressIsTaken) {
  for (const char* good : {"a@b.c", "Ann.O'Hara+x@Mail-1.Example.ORG", "{`}@1.2"}) {
    EXPECT_TRUE(EmailCollectionPopUp::isValidEmail(good)) << good;
  }
  for (const char* bad : {"", "@b.c", "a@", "a@b", "a@.b.c", "a@b.c.", "a.@b.c", "a..b@c.d",
                          "a@-b.c", "a@b-.c", "a b@c.d", "a@b@c.d", "a@b_c.d", "ä@b.c"}) {
    EXPECT_FALSE(EmailCollectionPopUp::isValidEmail(bad)) << bad;
  }

  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  ConnectionlessPopupManager::EnableWindow<EmailCollectionPopUp>(128, true);
  game.Wait(1);
  ASSERT_TRUE(game.Tap("EmailCollectionPopUp/Buttons/First"));
  game.Wait(0.5f);
  TakePicture("refused");
  EXPECT_TRUE(game.Find("Content/Error"));
  ASSERT_TRUE(game.Tap("Content/Address"));
  Keys::Type("ann@example.org");
  game.Step(3);
  EXPECT_FALSE(game.Find("Content/Error"));
  ASSERT_TRUE(game.Tap("EmailCollectionPopUp/Buttons/First"));
  EXPECT_EQ(Player::Instance().email, "ann@example.org");
  EXPECT_FALSE(game.Find("EmailCollectionPopUp"));

  ConnectionlessPopupManager::EnableWindow("NotificationsUpsellPopup", 1, true);
  game.Wait(1.5f);
  EXPECT_EQ(game.Read("Entice/Action/Label"), "NOTIFICATIONS ENABLED");
  EXPECT_FALSE(game.Find("NotificationsUpsell/Face"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST(Prompts, RecentBuyersMayWriteToTheStaff) {
  WholeGame game;
  Player& player = Player::Instance();
  EXPECT_FALSE(SettingsManager::CanShowContactUsBtn());
  player.total_purchased = 1.99f;
  for (int days : {0, 29, 30}) {
    player.last_purchase = DateTimeCheat::UtcNow() - TimeSpan::Days(days);
    EXPECT_EQ(SettingsManager::CanShowContactUsBtn(), days < 30) << days;
  }
  EXPECT_TRUE(Contains(EmailSupport::Compose("a&b", "1+1 is"),
                       "?subject=%5BSkarnholt%5D%20a%26b&body=1%2B1%20is%0D%0A"));
}

}  // namespace
