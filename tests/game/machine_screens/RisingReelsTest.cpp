/*
 * Compares the reels on screen with the number of rows the machine plays, once on entering and
 * once after a free spin has made them taller.
 */
#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/player/PlayerScore.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/widgets/Panel.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Goes through all rows the machine can have, not just the played ones, so that a row left showing
// above them is found too. The win box must sit within one unit of its symbol's height.
void ExpectThePlayedRowsAlone() {
  const MachineFront& machine = PlayedMachine();
  for (Reel* reel : ReelsManager::Instance()->reels()) {
    for (int row = 0; row < machine.numberOfRows; ++row) {
      const Vec3 place = reel->GetSymbolPosition(row);
      EXPECT_EQ(reel->Get<Panel>()->IsVisible(place), row < machine.VisibleRows(reel->reelNumber));
      const Object* box =
          WinBoxes::Instance()->GetWinBoxHighlighter(reel->reelNumber, row)->Owner();
      EXPECT_NEAR(box->WorldPosition().y, place.y, 1);
    }
  }
}

}  // namespace

TEST(RisingReels, ShowThePlayedRowsWithTheirWinBoxes) {
  for (const char* name : {"VaveViriz", "ExpandingWays"}) {
    SCOPED_TRACE(name);
    WholeGame game;
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(25);
    PlayerScore::SetCredits(1'000'000'000'000);
    ASSERT_TRUE(game.EnterMachine(name) && game.CloseWindows());
    ExpectThePlayedRowsAlone();

    // Free spins are always taller.
    MachineFront& machine = PlayedMachine();
    const int low = machine.VisibleRows(2);
    machine.InsertToken(SpinType::FREESPIN, 1, 2);
    SlotsEngine::Instance()->PlayerPressSpinButton();
    ASSERT_TRUE(game.WaitUntil(
        [&] {
          // The spin type alone is not enough, as it is already set while the reels still turn and
          // change height.
          return machine.spinType == SpinType::FREESPIN &&
                 !SlotsEngine::Instance()->HasState(SlotsEngineState::SPINNING);
        },
        30));
    EXPECT_GT(machine.VisibleRows(2), low);
    ExpectThePlayedRowsAlone();
    EXPECT_EQ(game.Complaints(), "");
  }
}
