#include <gtest/gtest.h>

#include "game/app/config/GameNames.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/purchases/PurchaseModel.h"
#include "game/shelf/windows/SandmireIdolBonusReceipt.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "tests/game/whole/WholeGame.h"

TEST(IdolReceiptTest, InSandmireItPaysItsShareOnce) {
  using Receipt = SandmireIdolBonusReceipt;
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  PurchaseModel purchase;
  purchase.AddReward("credits", 1'000'000);
  purchase.vipAddedCredits = 200'000;
  Economy::idolPurchaseBonus = 0.25_d;
  Receipt::ProcessPurchase(purchase);
  auto own = std::exchange(GlobalGameNames::currentGame, GlobalGameNames::GameNames::Sandmire);
  EXPECT_FALSE(Receipt::ReceiptNeedsDisplaying());
  Receipt::ProcessPurchase(purchase);
  EXPECT_TRUE(Receipt::ReceiptNeedsDisplaying());
  GlobalGameNames::currentGame = own;
  Economy::idolPurchaseBonus = 0;

  const Decimal before = Player::Instance().credits();
  Receipt* receipt = ConnectionlessPopupManager::EnableWindow<Receipt>(128, true);
  game.Wait(2);
  ASSERT_TRUE(game.Tap("Buttons/First"));
  receipt->CollectClicked();
  EXPECT_EQ(Player::Instance().credits(), before + 300'000);
}
