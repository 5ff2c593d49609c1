// One forced trigger only locks the bet, so the test of every machine never sees the streak.
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/jackpots/JackpotPanels.h"
#include "game/machines/progress/WerewolfSlotMachine.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/presentation/freespins/FreeSpinResults.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/scene/Scenes.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

TEST(HotStreak, RunsToItsResultAndCanBePlayedAgain) {
  for (const std::string name : {"Duzozuda", "Zurevizi2"}) {
    WholeGame game;
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(25);
    PlayerScore::SetCredits(1'000'000'000'000);
    ASSERT_TRUE(game.EnterMachine(name) && game.CloseWindows());
    SlotsEngine& engine = *SlotsEngine::Instance();
    auto& machine = dynamic_cast<WerewolfSlotMachine&>(PlayedMachine());
    FreeSpinResults& results = *FreeSpinUI::Instance()->freeSpinResults;
    const Object& jackpot = *Scenes::Find<UIJackpotInteractive>()->targetToDisable;
    auto wait = [&](float seconds) { game.WaitUntil([] { return false; }, seconds); };

    engine.debug.debugForceFixed = true;
    engine.debug.debugReelStops = {0, 1, 1, 0, 6};  // three "bo" in both sets of strips
    ASSERT_TRUE(game.Spin());
    EXPECT_TRUE(engine.betSelectionLocked && !machine.hotStreak);
    TakePicture(name + "-warming");

    Player::Instance().SetExperience(0);  // a new level would pay, too
    const Decimal before = Player::Instance().credits() - machine.currentPlayPrice();
    if (name == "Zurevizi2") {
      engine.PlayerToggleAutospinButton(true);  // it must wait for the result to be taken
    } else {
      ASSERT_TRUE(game.Tap("Controls/Spin"));
    }
    ASSERT_TRUE(game.WaitUntil([&] { return machine.hotStreak; }, 60));
    engine.debug.debugReelStops = {0, 1, 10, 10, 3};
    wait(0.8f);
    TakePicture(name + "-start");
    wait(12);
    TakePicture(name + "-streak");
    EXPECT_FALSE(jackpot.IsActive());
    engine.debug.debugReelStops = {0, 1, 1, 0, 6};
    ASSERT_TRUE(game.WaitUntil([&] { return results.IsActive(); }, 60));
    EXPECT_EQ(results.amount->targetValue, machine.totalFreespinPayout) << "with the last respin";
    EXPECT_EQ(Player::Instance().credits(), before + machine.totalFreespinPayout);
    EXPECT_EQ(game.Read("Balance/Number"), FormatNumber(Player::Instance().credits(), "#,##0"))
        << "each respin is paid at once, and the result waits for the last one's count";
    wait(3);
    TakePicture(name + "-result");
    engine.PlayerToggleAutospinButton(false);

    FreeSpinResultSlots::IsRespinSaleActive.Replace([] { return true; });
    results.OnRespinClick();
    FreeSpinResultSlots::IsRespinSaleActive.Restore();
    EXPECT_TRUE(engine.betSelectionLocked);
    ASSERT_TRUE(game.WaitUntil([&] { return results.IsActive(); }, 60));
    results.OnContinueClick();
    wait(5);
    EXPECT_EQ(Player::Instance().credits(), before + machine.totalFreespinPayout);
    EXPECT_TRUE(engine.IsIdle() && engine.GetOverlayCount() == 0 && !engine.betSelectionLocked);
    EXPECT_TRUE(jackpot.IsActive());
    EXPECT_TRUE(game.Spin());
    EXPECT_EQ(game.Complaints(), "");
  }
}

}  // namespace
