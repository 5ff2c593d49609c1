#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/Racetrack/RacetrackPopup.h"
#include "game/machines/progress/RacetrackSlotMachine.h"
#include "game/player/OwedCoins.h"
#include "game/player/Player.h"
#include "runtime/scene/Scenes.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

TEST(RacetrackRace, AutospinWaitsAtTheFinishAndThePotIsPaidOnce) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(20);
  ASSERT_TRUE(game.EnterMachine("Racetrack") && game.CloseWindows());
  auto& race = static_cast<RacetrackSlotMachine&>(PlayedMachine());
  auto runToTheEnd = [&](int& position, const char* picture) {
    position = race.totalSteps - 1;
    SlotsEngine::Instance()->debug.debugForceLoss = true;
    SlotsEngine::Instance()->PlayerToggleAutospinButton(true);
    EXPECT_TRUE(game.WaitUntil([] { return !Scenes::FindAll<RacetrackPopup>().empty(); }));
    EXPECT_FALSE(game.WaitUntil([&] { return position < race.totalSteps; }, 4));
    SlotsEngine::Instance()->PlayerToggleAutospinButton(false);
    TakePicture(picture);
  };

  race.prize = 1'234'567'890'123;
  runToTheEnd(race.playerPosition, "Racetrack-won");
  const Decimal pot = race.prize, before = Player::Instance().credits();
  constexpr OwedCoins kOwed("racetrack_prize_owed");
  EXPECT_EQ(kOwed.Amount(), pot);  // should the game end here
  ASSERT_TRUE(game.Tap("Won/Collect"));
  EXPECT_EQ(Player::Instance().credits(), before + pot);
  EXPECT_EQ(kOwed.Amount(), 0);

  ASSERT_TRUE(game.CloseWindows());
  race.playerWins = false;
  race.playerPosition = 0;
  runToTheEnd(race.opponentPosition, "Racetrack-lost");
  EXPECT_EQ(kOwed.Amount(), 0);
  EXPECT_EQ(game.Complaints(), "");
}
