/*
 * Plays two machines in a complete running game and checks what their screens show around free
 * spins. Outcomes are forced through the engine's debug fields, the game is driven by taps, and
 * the tests wait on the game's own state rather than on fixed times wherever a moment matters.
 * Pictures are taken on the way, and each game ends with a check that it has no complaints. The
 * respin test also replaces two static hooks, which outlive a single game and so have to be put
 * back.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <optional>

#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "machines/CoconutCatapult/screens/ZuvivivaReelEffect.h"
#include "machines/LongFuseCircus/VidavezoSlotMachine.h"
#include "machines/LongFuseCircus/screens/FuseEffects.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Gives up at the first step that fails, so a caller can assert on the one result. The credits are
// set before the machine is entered, so that they are in place when its screens first come up.
bool SitDownAt(WholeGame& game, const std::string& machine) {
  if (!game.EnterLobby()) return false;
  game.SetLevel(25);
  PlayerScore::SetCredits(1'000'000'000);
  return game.EnterMachine(machine) && game.CloseWindows();
}

TEST(CoversAndFuse, CoversOpenInFreeSpinsAndCloseAfterTheLastWin) {
  WholeGame game;
  ASSERT_TRUE(SitDownAt(game, "Zuviviva"));
  // The reference goes to a member of the handler, not to the temporary list, so it stays good for
  // as long as the handler lives. Later counts therefore see the covers as they are at that
  // moment.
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
  // Three covers are open from the start, so the next to open is the fourth, at index 4 - 1 = 3,
  // and then the fifth, at index 4.
  for (int reels : {4, 5}) {
    ASSERT_TRUE(game.WaitUntil([&] { return open() == reels; }, 60));
    const ZuvivivaReelEffect& cover = *covers[reels - 1];
    game.Wait(1.5f);
    TakePicture("Covers-opening-" + std::to_string(reels));
    ASSERT_TRUE(game.WaitUntil([&] { return !cover.IsOpening(); }));
    TakePicture("Covers-open-" + std::to_string(reels));
    EXPECT_TRUE(cover.veil->IsActive());  // its old symbols are no part of this spin
    // The veil has to outlast the opening and then go by itself, or the new reel would stay hidden
    // in the spins that follow.
    EXPECT_TRUE(game.WaitUntil([&] { return !cover.veil->IsActive(); }, 30));
  }
  // Fewer than five open covers are wrong as long as the free spins have not ended. It is asked
  // right after the wait below returns, before any more game time passes, because a later look
  // could find the status at Ended and miss the early closing.
  auto isClosedEarly = [&] {
    return open() < 5 && FreeSpinSlots::Status() != FreeSpinStatus::Ended;
  };
  ASSERT_TRUE(game.WaitUntil([&] { return open() < 5; }, 400));
  EXPECT_FALSE(isClosedEarly());
  EXPECT_EQ(open(), 3);
  EXPECT_EQ(game.Complaints(), "");
}

// Holds both respin hooks at true for its lifetime. The destructor puts them back even when a
// failed ASSERT leaves the test early, so that no later test inherits the offer.
struct RespinOnOffer {
  RespinOnOffer() {
    FreeSpinResultSlots::IsRespinOffered.Replace([] { return true; });
    FreeSpinResultSlots::IsRespinSaleActive.Replace([] { return true; });
  }
  ~RespinOnOffer() {
    FreeSpinResultSlots::IsRespinOffered.Restore();
    FreeSpinResultSlots::IsRespinSaleActive.Restore();
  }
};

TEST(CoversAndFuse, ASetThatIsPlayedAgainPaysInPlaceOfTheFirst) {
  const RespinOnOffer offer;
  for (std::string name : {"Zuviviva", "Vidavezo"}) {
    SCOPED_TRACE(name);
    WholeGame game;
    ASSERT_TRUE(SitDownAt(game, name));
    auto reaches = [&](FreeSpinStatus status) {
      return game.WaitUntil([&] { return FreeSpinSlots::Status() == status; }, 400);
    };
    SlotsEngine::Instance()->debug.debugForceFreespin = true;
    ASSERT_TRUE(game.Tap("Controls/Spin"));
    // Filled in the first pass only, so both passes are measured against the same balance.
    std::optional<Decimal> before;
    // The first pass ends with a tap on Respin, which leads back to the waiting start window, and
    // the second ends with Continue, which leaves the free spins.
    for (std::string button : {"Respin", "Continue"}) {
      ASSERT_TRUE(reaches(FreeSpinStatus::WaitingForUserToStartFreespins));
      // Drops the forced result once the free spins are won, so that the spins of the set itself
      // fall freely.
      SlotsEngine::Instance()->debug = {};
      game.Wait(2);
      TakePicture(name + "-" + button + "-1");
      if (!before) before = Player::Instance().credits();
      // In the second pass this shows that the first payout was taken back. With 1000 before and a
      // first set of 300, the balance goes to 1300, has to be 1000 again here, and ends at 1500
      // after a second set of 500, not at 1800.
      EXPECT_EQ(Player::Instance().credits(), *before);
      ASSERT_TRUE(game.Tap("StartBar/Content/Start"));
      game.Wait(0.8f);
      TakePicture(name + "-" + button + "-2");
      game.Wait(1);
      TakePicture(name + "-" + button + "-3");
      game.Wait(2.5f);
      TakePicture(name + "-" + button + "-4");
      ASSERT_TRUE(reaches(FreeSpinStatus::Ended));
      game.Wait(5);
      TakePicture(name + "-" + button + "-5");
      EXPECT_EQ(Player::Instance().credits(), *before + PlayedMachine().totalFreespinPayout);
      ASSERT_TRUE(game.Tap(button));
    }
    game.Wait(4);
    TakePicture(name + "-after");
    EXPECT_FALSE(PlayedMachine().symbolsLocked.Any());
    EXPECT_TRUE(game.CloseWindows() && game.Spin());
    EXPECT_EQ(game.Complaints(), "");
  }
}

TEST(CoversAndFuse, EveryLookOfTheMeterTravelsExplodesAndReturns) {
  for (std::string look :
       {"DidedezoReruv", "ZazUraved", "Brisaline", "ZeruziVaradi", "VuvuvOziv"}) {
    SCOPED_TRACE(look);
    WholeGame game;
    ASSERT_TRUE(SitDownAt(game, "Vidavezo"));
    Object* old = Scenes::FindAll<DidedezoReruvFuseEffect>().at(0)->Owner();
    // The new meter is hung under the parent of the old one, so it has to be made while the old
    // one still exists to name that parent.
    auto* meter = Template::Make("machines/LongFuseCircus/meters/" + look, old->Parent())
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
    // The place is checked as a share of the starting place, so one check serves every look,
    // wherever its thumb begins.
    EXPECT_NEAR(meter->thumb->Position().x, 0.04f * start, 0.5f);  // half of its way
    TakePicture("Fuse-" + look);

    // Clears the fixed stops first, so that they do not compete with the forced free spins.
    engine.debug = {};
    engine.debug.debugForceFreespin = true;
    ASSERT_TRUE(game.Tap("Controls/Spin"));
    // The explosion is found by a class name built from the look, so each look has to bring its
    // own.
    auto explodes = [&] { return Scenes::FindClass(look + "Explosion") != nullptr; };
    ASSERT_TRUE(game.WaitUntil(explodes, 60));
    game.Wait(1.5f);
    TakePicture("Explosion-" + look);
    EXPECT_TRUE(game.WaitUntil([&] { return !explodes(); }));
    // Calls the handler directly instead of playing the whole set, and the thumb has to be back
    // exactly where it began.
    meter->Call("OnFreeSpinsEnd");
    EXPECT_EQ(meter->thumb->Position().x, start);
    EXPECT_EQ(game.Complaints(), "");
  }
}

}  // namespace
