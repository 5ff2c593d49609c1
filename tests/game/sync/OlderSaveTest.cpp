#include <gtest/gtest.h>

#include "game/sync/OlderSave.h"
#include "runtime/Preferences.h"
#include "tests/game/player/PlayerTest.h"

namespace {

using OlderSaveTest = PlayerTest;

TEST_F(OlderSaveTest, PaysOnceWhatAKillHadCutOff) {
  Player& player = Player::Instance();
  player.SetCredits(1000);
  Preferences::Set("claimed_jackpot", "5000");
  Preferences::Set("claimed_pools", "300");
  OlderSave::PayJackpots();
  EXPECT_EQ(player.credits(), 6300);
  OlderSave::PayJackpots();
  EXPECT_EQ(player.credits(), 6300);
}

}  // namespace
