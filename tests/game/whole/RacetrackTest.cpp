/*
 * Takes a race to its finish twice, once won and once lost, and then lets the lobby pay a pot that
 * was left over. The position is set one step short of the end, and autospin does the rest.
 * UnpaidPrize shows what is owed meanwhile: the pot from the finish until it is collected, and
 * nothing after a loss.
 */
#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Player.h"
#include "game/player/UnpaidPrize.h"
#include "game/store/StoreViewUI.h"
#include "game/tracking/Events.h"
#include "machines/TortoiseCountyRace/RacetrackSlotMachine.h"
#include "machines/TortoiseCountyRace/screens/RacetrackPopup.h"
#include "runtime/scene/Scenes.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

TEST(RacetrackRace, AutospinWaitsAtTheFinishAndThePotIsPaidOnce) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(20);
  ASSERT_TRUE(game.EnterMachine("Racetrack") && game.CloseWindows());
  auto& race = static_cast<RacetrackSlotMachine&>(PlayedMachine());
  // Takes the position by reference, so it watches the machine's own field. Had autospin gone on
  // behind the popup, a new race would have put it below totalSteps within the second wait.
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
  // Read at the finish, not from the number set above, as the pot is the machine's to change
  // during the spin.
  const Decimal pot = race.prize, before = Player::Instance().credits();
  constexpr UnpaidPrize kOwed{Events::RACETRACK_WIN};
  EXPECT_EQ(kOwed.Amount(), pot);  // should the game end here
  ASSERT_TRUE(game.Tap("Won/Collect"));
  EXPECT_EQ(Player::Instance().credits(), before + pot);
  // Paid and no longer owed, or the next lobby would pay it again.
  EXPECT_EQ(kOwed.Amount(), 0);

  ASSERT_TRUE(game.CloseWindows());
  // Both must be reset for the second race: the player goes back to the start, so that only the
  // opponent is near the end.
  race.playerWins = false;
  race.playerPosition = 0;
  runToTheEnd(race.opponentPosition, "Racetrack-lost");
  EXPECT_EQ(kOwed.Amount(), 0);
  ASSERT_TRUE(game.Tap("Lost/Store"));
  EXPECT_TRUE(game.WaitUntil(StoreViewUI::IsShowing, 5));
  game.Step(60);
  TakePicture("Racetrack-store");
  game.Press("Escape");
  game.Step(120);
  ASSERT_TRUE(game.Tap("RacetrackPopup/Close"));  // it has waited behind the store
  game.Step(60);
  EXPECT_TRUE(game.Spin());
  EXPECT_EQ(game.Complaints(), "");
}

TEST(RacetrackRace, TheLobbyPaysAPotThatWasNeverCollected) {
  WholeGame game;
  RacetrackPopup::OwePrize(777);
  // Noted after the debt is made and before the lobby opens, so the difference is what the lobby
  // paid.
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_EQ(Player::Instance().credits(), before + 777);
}
