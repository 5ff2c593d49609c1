// The perk that hurries the bonus wheel, from its sale to its end.
#include "game/bonuses/wheel/BonusWheelManager.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/sales/SalesFixture.h"
#include "tests/game/whole/Pictures.h"

namespace {

using TwoHourPowerTest = SalesFixture;

TEST_F(TwoHourPowerTest, ItIsSoldAndShortensTheWheelsWaitForTwoDays) {
  auto wait = [] { return BonusWheelManager::GetTimeUntilNextBonusWheelSpin(); };
  auto takeTheFreeSpin = [&] {
    game->Wait(1);
    ASSERT_TRUE(BonusWheelManager::Instance()->FreeSpinAvailable());
    BonusWheelManager::Instance()->RemoveSpins(1);
  };
  ASSERT_TRUE(game->EnterLobby() && game->CloseWindows() &&
              SalesHandler::GameAllowsSale(TimedSale16_2hourPower));
  takeTheFreeSpin();
  EXPECT_GT(wait(), TimeSpan::Hours(3));
  ASSERT_TRUE(SaleWindowManager::Instance()->SetSaleAndShow(TimedSale16_2hourPower, false,
                                                            QConsts::Sales, 0));
  game->Wait(1.5f);
  ASSERT_TRUE(game->Tap("Buy") && Till::Confirm(*game));
  EXPECT_EQ(wait(), TimeSpan::Hours(2));

  Restart();
  ASSERT_TRUE(game->EnterLobby() && game->CloseWindows() && game->Find("Power2"));
  TakePicture("two-hour power");
  SystemClock::Advance(TimeSpan::Hours(2));
  takeTheFreeSpin();
  EXPECT_EQ(wait(), TimeSpan::Hours(2));
  SystemClock::Advance(TimeSpan::Hours(47));
  takeTheFreeSpin();
  EXPECT_EQ(wait(), TimeSpan::Hours(3)) << "the purchase's own power lasts a day longer";
  EXPECT_FALSE(game->Find("Power2"));
}

}  // namespace
