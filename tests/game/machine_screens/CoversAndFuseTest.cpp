#include <gtest/gtest.h>

#include <algorithm>

#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/Vidavezo/FuseEffects.h"
#include "game/machine_screens/Zuviviva/ZuvivivaReelEffect.h"
#include "game/machines/classics/VidavezoSlotMachine.h"
#include "game/player/PlayerScore.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

bool SitDownAt(WholeGame& game, const std::string& machine) {
  if (!game.EnterLobby()) return false;
  game.SetLevel(25);
  PlayerScore::SetCredits(1'000'000'000);
  return game.EnterMachine(machine) && game.CloseWindows();
}

TEST(CoversAndFuse, CoversOpenInFreeSpinsAndCloseAfterTheLastWin) {
  WholeGame game;
  ASSERT_TRUE(SitDownAt(game, "Zuviviva"));
  const auto& covers = Scenes::FindAll<ZuvivivaReelEffectHandler>().at(0)->zuvivivaReels;
  auto open = [&] { return std::ranges::count_if(covers, [](auto c) { return c->isRevealed; }); };
  EXPECT_EQ(open(), 3);

  SlotsEngine::Instance()->debug.debugForceFreespin = true;
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  auto reaches = [&](FreeSpinStatus status) {
    return game.WaitUntil([&] { return FreeSpinSlots::Status() == status; }, 400);
  };
  ASSERT_TRUE(reaches(FreeSpinStatus::WaitingForUserToStartFreespins));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("StartBar/Content/Start"));
  for (int reels : {4, 5}) ASSERT_TRUE(game.WaitUntil([&] { return open() == reels; }, 60));
  auto isClosedEarly = [&] {
    return open() < 5 && FreeSpinSlots::Status() != FreeSpinStatus::Ended;
  };
  ASSERT_TRUE(game.WaitUntil([&] { return open() < 5; }, 400));
  EXPECT_FALSE(isClosedEarly());
  EXPECT_EQ(open(), 3);
  EXPECT_EQ(game.Complaints(), "");
}

TEST(CoversAndFuse, EveryLookOfTheMeterTravelsExplodesAndReturns) {
  for (std::string look :
       {"DidedezoReruv", "ZazUraved", "Brisaline", "ZeruziVaradi", "VuvuvOziv"}) {
    SCOPED_TRACE(look);
    WholeGame game;
    ASSERT_TRUE(SitDownAt(game, "Vidavezo"));
    Object* old = Scenes::FindAll<DidedezoReruvFuseEffect>().at(0)->Owner();
    auto* meter = Template::Make("machines/Vidavezo/meters/" + look, old->Parent())
                      ->Get<DidedezoReruvFuseEffect>();
    old->DestroyNow();
    game.Wait(1);
    const float start = meter->thumb->Position().x;

    SlotsEngine& engine = *SlotsEngine::Instance();
    dynamic_cast<VidavezoSlotMachine&>(PlayedMachine()).fuseProgress = 24;
    engine.debug.debugForceFixed = true;
    engine.debug.debugReelStops = {0, 10, 20, 0, 0};  // two bonus symbols
    ASSERT_TRUE(game.Spin());
    game.Wait(2);
    EXPECT_NEAR(meter->thumb->Position().x, 0.04f * start, 0.5f);  // half of its way
    TakePicture("Fuse-" + look);

    engine.debug = {};
    engine.debug.debugForceFreespin = true;
    ASSERT_TRUE(game.Tap("Controls/Spin"));
    auto explodes = [&] { return Scenes::FindClass(look + "Explosion") != nullptr; };
    ASSERT_TRUE(game.WaitUntil(explodes, 60));
    game.Wait(1.5f);
    TakePicture("Explosion-" + look);
    EXPECT_TRUE(game.WaitUntil([&] { return !explodes(); }));
    meter->Call("OnFreeSpinsEnd");
    EXPECT_EQ(meter->thumb->Position().x, start);
    EXPECT_EQ(game.Complaints(), "");
  }
}

}  // namespace
