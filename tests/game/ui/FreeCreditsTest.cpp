// The house's free credits, from their button to the empty purse that leads there.
#include <gtest/gtest.h>

#include "core/DateTime.h"
#include "game/player/BonusCollect.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/ui/hud/BonusCreditCheckOffManager.h"
#include "game/ui/text/CountdownTimerLabel.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/app/Stage.h"
#include "runtime/widgets/Label.h"

namespace {

class FreeCreditsTest : public testing::Test {
 protected:
  FreeCreditsTest() {
    SystemClock::Freeze(DateTime(2030, 5, 1));
    Player::Instance().Load();
    Economy::periodicCreditBonus = 1000;
  }
  ~FreeCreditsTest() override {
    Economy::setLevel(1, true);
    SystemClock::Thaw();
  }
  static void Pass(TimeSpan time) { SystemClock::Freeze(SystemClock::UtcNow() + time); }

  Stage stage_;
};

TEST_F(FreeCreditsTest, AFullRowOfBonusesLeadsToTheMegaBonus) {
  Decimal balance = Player::Instance().credits();
  stage_.Make("hud/FreeCredits");
  stage_.Step(2);
  for (int i = 1; i <= 5; ++i) {
    ASSERT_TRUE(stage_.Tap("Collect")) << i;
    stage_.Wait(3);
    EXPECT_EQ(stage_.Read("Caption"), i == 5 ? "MEGA BONUS" : "BONUS COINS");
    EXPECT_FALSE(stage_.Tap("Collect"));
    EXPECT_FALSE(BonusCollect::Collect());
    Pass(TimeSpan::Hours(4));
    EXPECT_FALSE(BonusCollect::CanCollect());  // the moment itself is too early
    Pass(TimeSpan::Seconds(1));
    stage_.Wait(1.1f);
  }
  EXPECT_EQ(Player::Instance().credits(), balance + 5000);
  EXPECT_EQ(stage_.Read("Amount"), "3,000");
  ASSERT_TRUE(stage_.Tap("Collect"));
  stage_.Wait(3);
  EXPECT_EQ(Player::Instance().credits(), balance + 8000);
  EXPECT_EQ(stage_.Read("Caption"), "BONUS COINS");
  EXPECT_EQ(BonusCreditCheckOffManager::CurrentBonusLevel, 0);

  Player::Instance().Load();
  EXPECT_EQ(Player::Instance().credits(), balance + 8000);
  EXPECT_FALSE(BonusCollect::CanCollect());
}

TEST_F(FreeCreditsTest, AnEmptyPurseIsFilledOnTheSpot) {
  Player::Instance().SetCredits(0);
  stage_.Make("windows/WindowLayers");
  ConnectionlessPopupManager::EnableWindow("OutOfCreditsMessage", 1, true);
  stage_.Wait(6);  // it stays until the player has collected
  ASSERT_TRUE(stage_.Tap("OutOfCreditsMessage/FreeCredits/Collect"));
  stage_.Wait(4);
  EXPECT_EQ(Player::Instance().credits(), 1000);
  EXPECT_EQ(stage_.Find("OutOfCreditsMessage"), nullptr);

  ConnectionlessPopupManager::EnableWindow("OutOfCreditsMessage", 1, true);
  stage_.Wait(1);
  EXPECT_TRUE(stage_.Read("Wait/Time").starts_with("3:59:5"));
  stage_.Wait(5);
  EXPECT_EQ(stage_.Find("OutOfCreditsMessage"), nullptr);
}

TEST_F(FreeCreditsTest, ACountdownStopsAtItsEndAndGoesOnAfterAPause) {
  Object* object = stage_.Make("hud/BonusMark");
  auto* label = object->Add<Label>();
  auto* countdown = object->Add<CountdownTimerLabel>();
  countdown->SetTime(-3);
  EXPECT_EQ(label->Text(), "0:00:02");
  stage_.Wait(1.1f);
  countdown->PauseTimer();
  stage_.Wait(2);
  EXPECT_EQ(label->Text(), "0:00:01");
  countdown->ResumeTimer();
  EXPECT_EQ(label->Text(), "0:00:00");
  stage_.Wait(3);
  countdown->ResumeTimer();
  EXPECT_EQ(countdown->GetTimeLeft(), 0);
  countdown->SetTime(-25 * 3600);
  EXPECT_EQ(label->Text(), "0:59:59");  // the clock shows the hours of the day
}

}  // namespace
