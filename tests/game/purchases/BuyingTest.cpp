#include <gtest/gtest.h>

#include "game/player/Player.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/whole/WholeGame.h"

TEST(Buying, APackIsGranted) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(PurchaseProxy::Purchase("id_credits3"));
  game.Wait(1);
  game.Save("/tmp/till/sheet.png");
  ASSERT_TRUE(Till::Confirm(game));
  EXPECT_GE(Player::Instance().credits() - before, 120000000);
  EXPECT_EQ(game.Complaints(), "");
}
