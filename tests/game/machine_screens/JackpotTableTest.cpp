#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/JackpotTable.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/PlayerScore.h"
#include "tests/game/whole/WholeGame.h"

namespace {

TEST(JackpotTable, ShowsAWonPoolOnlyToABetThatQualifies) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(30);
  ASSERT_TRUE(game.EnterMachine("ThreeReelJackpot"));
  game.CloseWindows();
  PlayerScore::SetCredits(1000000000);
  SlotsEngine& engine = *SlotsEngine::Instance();
  engine.debug.debugForceFixed = true;
  engine.debug.debugReelStops = {5, 6, 0};  // five diamonds
  auto* table = game.Find("SixPools")->Get<JackpotTable>();
  Object* won = table->Owner()->FindBelow("Won");
  auto spin = [&] {
    game.Tap("Controls/Spin");
    game.Wait(20);
    return game.CloseWindows() && game.WaitUntil([&] { return engine.IsIdle(); });
  };

  for (int tier : {3, 4}) {
    SCOPED_TRACE(tier);
    engine.SetBetLevel(Economy::getBet(tier), false);
    ASSERT_TRUE(spin());
    const bool qualifies = tier == 4;
    EXPECT_EQ(table->GroupOf(9)->bgDarkener->IsActive(), !qualifies);
    EXPECT_EQ(table->logotDarkener->IsActive(), !qualifies);
    EXPECT_EQ(table->GroupOf(5)->highlighter->IsActive(), qualifies);
    EXPECT_EQ(won->IsActive(), qualifies);
  }
  EXPECT_EQ(won->Get<JackpotPayoutGroup>()->GetPayout(),
            FormatNumber(PlayedMachine().minigameHitCreditValue, Game::numberFormatInt));

  engine.debug.debugReelStops = {0, 9, 17};
  ASSERT_TRUE(spin());
  EXPECT_FALSE(won->IsActive());
  EXPECT_FALSE(table->GroupOf(5)->highlighter->IsActive());
}

}  // namespace
