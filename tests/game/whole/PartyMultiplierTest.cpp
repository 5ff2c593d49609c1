#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/presentation/freespins/FreeSpinsMultiplierLabel.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "tests/game/whole/WholeGame.h"

TEST(PartyScreen, AWinIsToldAfterItsMultiplier) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  ASSERT_TRUE(game.EnterMachine("ZuzovozaDuduz") && game.CloseWindows());
  SlotsEngine& engine = *SlotsEngine::Instance();
  const SlotMachine& machine = PlayedMachine();
  engine.debug.debugForceFixed = true;
  engine.debug.debugReelStops = {7, 2, 1, 1, 6};  // five cakes
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([&] { return game.Tap("Choice/Few"); }, 60));
  ASSERT_TRUE(game.WaitUntil(
      [] { return FreeSpinSlots::Status() == FreeSpinStatus::WaitingForUserToStartFreespins; },
      120));
  EXPECT_EQ(machine.GetTokenCount(SpinType::FREESPIN), 5);

  engine.debug.debugReelStops = {2, 6, 10, 12, 2};  // five wilds: two pairs and one more
  FreeSpinSlots::OnStartFreeSpinPressed();
  const auto isPaid = [&] {
    return machine.spinType == SpinType::FREESPIN && machine.totalFreespinPayout.Sign() > 0;
  };
  for (int tries = 0; tries < 10 && !game.WaitUntil(isPaid, 30); ++tries) game.CloseWindows();
  ASSERT_TRUE(isPaid());
  EXPECT_EQ(Scenes::Find<FreeSpinsMultiplierLabel>()->label->Text(),
            Str("x", machine.creditWinningsMult));
  EXPECT_EQ(game.Complaints(), "");
}
