/*
 * Picks up stored bonuses on two machines and checks that they are played on, paid and then
 * forgotten. The fixture writes a record into the preferences after the lobby and before the
 * machine is entered, so that the machine comes up in the middle of a bonus. From there the tests
 * tap through the screens and compare labels, balance and token counts with the machine's own
 * fields. Each test has a game of its own, and its complaints are checked when the test is torn
 * down.
 */
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "machines/CoinPressWorks/RuruVodoSlotMachine.h"
#include "machines/CrabPotHarbour/VeziRidorSlotMachine.h"
#include "runtime/Preferences.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

struct HarbourAndMint : testing::Test {
  // Returns void because the ASSERT macros need that. The record has to be stored before the
  // machine is entered, since it is on entering that a bonus is taken up again. The round sum of
  // credits is the base for the balances expected later.
  void Enter(const char* machine, const char* key, const char* stored) {
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(25);
    PlayerScore::SetCredits(10'000'000'000);
    Preferences::Set(key, stored);
    ASSERT_TRUE(game.EnterMachine(machine));
  }
  void TearDown() override { EXPECT_EQ(game.Complaints(), ""); }

  // The extra second passes whether or not the object came, and gives a screen that has just
  // appeared time to settle before it is tapped or photographed.
  bool Sees(const char* name, float seconds = 15) {
    const bool isThere = game.WaitUntil([&] { return game.Find(name) != nullptr; }, seconds);
    game.Wait(1);
    return isThere;
  }
  // Asks for both conditions at the same moment, since an idle engine alone does not show that the
  // free spin windows are done.
  bool ComesToRest() {
    return game.WaitUntil(
        [] {
          return SlotsEngine::Instance()->IsIdle() &&
                 FreeSpinUI::Instance()->status() == FreeSpinStatus::Disabled;
        },
        15);
  }

  WholeGame game;
};

}  // namespace

TEST_F(HarbourAndMint, AChoiceThatWasLeftOpenLeadsToTheTrapsAndIsPaidOnce) {
  Enter("VeziRidor", "ve_ri_bonus", R"(["1000"])");
  auto& machine = static_cast<VeziRidorSlotMachine&>(PlayedMachine());
  // Read while the choice is still open, so the difference at the end is the bonus win and nothing
  // else.
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(Sees("Fishing"));
  TakePicture("Harbour-choice");
  ASSERT_TRUE(game.Tap("Fishing") && Sees("Bristol"));
  TakePicture("Harbour-map");
  ASSERT_TRUE(game.Tap("Bristol") && Sees("Cover"));
  EXPECT_EQ(game.Read("Cover/Picks"), Str(machine.prizePicks, " PICKS WON"));
  TakePicture("Harbour-picks");
  ASSERT_TRUE(Sees("Trap 1"));
  // Goes on until the picks are spent, taking a new trap each time round.
  for (int trap = 1; machine.prizePicks > 0; ++trap) {
    const bool hadWheel = machine.wheelResultIndex >= 0;
    // Without the wheel, traps 1 to 11 start with 2 picks, so one is left after the tap and the
    // loop goes on. Trap 12 starts with 1, which leaves 0 and ends the loop before a trap 13 is
    // looked for.
    if (!hadWheel) machine.prizePicks = trap < 12 ? 2 : 1;  // until it has been found
    const int picks = machine.prizePicks;
    ASSERT_TRUE(game.Tap(Str("Trap ", trap)));
    // A second tap on the same trap must not cost another pick, which is why the count below may
    // fall by one only.
    game.Tap(Str("Trap ", trap));
    ASSERT_EQ(machine.prizePicks, picks - 1);
    game.Wait(2);
    TakePicture("Harbour-traps");
    // Goes past this point only for the trap that has just brought the wheel, which is why
    // hadWheel was read before the tap.
    if (hadWheel || machine.wheelResultIndex < 0) continue;
    game.Wait(3);
    TakePicture("Harbour-wheel");
    ASSERT_TRUE(game.Tap("Ride/Start"));
    // The wheel has to be gone before the next trap is tapped.
    ASSERT_TRUE(game.WaitUntil([&] { return !game.Find("VeziRidorPickGameWheel"); }, 30));
    game.Wait(1);
  }
  ASSERT_TRUE(Sees("Catch"));
  TakePicture("Harbour-catch");
  ASSERT_TRUE(ComesToRest());
  // The win is bounded from below only, at 200,000. The next check ties the balance to the exact
  // amount, so paying it twice or not at all would fail.
  EXPECT_GE(machine.freespinHitCreditValue, 5 * 40000);
  EXPECT_EQ(Player::Instance().credits(), before + machine.freespinHitCreditValue);
  EXPECT_EQ(Preferences::GetText("ve_ri_bonus"), "");
  EXPECT_EQ(machine.tracking.NumBonusPickGame, 1);
  EXPECT_TRUE(game.CloseWindows() && game.Spin());
}

TEST_F(HarbourAndMint, ACatchThatWasCutShortIsPaidAtTheNextVisit) {
  Enter("VeziRidor", "ve_ri_bonus", R"(["1000", "0", "280000", "3", "4"])");
  ASSERT_TRUE(Sees("Catch") && ComesToRest());
  // The 10,000,000,000 credits set on entering plus the 280,000 in the record, paid without
  // another pick.
  EXPECT_EQ(Player::Instance().credits(), 10'000'280'000);
}

TEST_F(HarbourAndMint, FreeSpinsThatArePlayedAgainComeWithoutAChoice) {
  Enter("VeziRidor", "ve_ri_bonus", R"(["1000"])");
  ASSERT_TRUE(Sees("Sailing") && game.Tap("Sailing"));
  EXPECT_EQ(PlayedMachine().GetTokenCount(SpinType::FREESPIN), 15);
  ASSERT_TRUE(Sees("Results/Content", 900) && game.Tap("Continue"));
  game.Wait(4);
  ASSERT_TRUE(game.CloseWindows());
  // Starts the second set directly on the machine and then opens its window, without going through
  // a button of the results.
  PlayedMachine().RetryFreespins();
  FreeSpinUI::Instance()->ShowFreeSpinWindow();
  ASSERT_TRUE(Sees("Sailing"));
  // The same window offered both ways the first time. In a replay the free spins are the only one
  // left, again with 15 spins.
  EXPECT_FALSE(game.Find("Fishing"));
  ASSERT_TRUE(game.Tap("Sailing"));
  EXPECT_EQ(PlayedMachine().GetTokenCount(SpinType::FREESPIN), 15);
}

TEST_F(HarbourAndMint, FreeSpinsThatWereCutShortGoOnAtTheNextVisit) {
  // With a second entry in the record the choice counts as made, so the window offers the 2 spins
  // that remain.
  Enter("VeziRidor", "ve_ri_bonus", R"(["1000", "2"])");
  ASSERT_TRUE(Sees("Sailing"));
  TakePicture("Harbour-resumed");
  EXPECT_EQ(game.Read("Sailing/Title"), "2 FREE SPINS");
  ASSERT_TRUE(game.Tap("Sailing") && Sees("Results/Content", 900));
  EXPECT_EQ(Preferences::GetText("ve_ri_bonus"), "");
}

TEST_F(HarbourAndMint, CoinsAreRedeemedInMidSpinOnceTheReelsRest) {
  Enter("RuruVodo", "ru_vo_saveRuruVodo", R"(["2100", "21000000", "6", "2"])");
  ASSERT_TRUE(game.CloseWindows());
  auto& machine = static_cast<RuruVodoSlotMachine&>(PlayedMachine());
  SlotsEngine::Instance()->debug.debugForceLoss = true;  // no window of a win comes between
  ASSERT_TRUE(game.Spin());
  game.Wait(2);
  EXPECT_EQ(game.Read("Bucket/Count"), Str(machine.collectedCurrency()));
  ASSERT_TRUE(game.CloseWindows());

  ASSERT_TRUE(game.Tap("Controls/Spin"));
  // Only a tenth of a second into the spin, so that the tap on Redeem comes while the reels are
  // still turning.
  game.Wait(0.1f);
  ASSERT_TRUE(game.Tap("Redeem"));
  game.Wait(0.4f);
  ASSERT_TRUE(game.Tap("High/Missing") && game.Find("High/Tips"));
  TakePicture("Mint-paths");
  // The forced loss was needed for the paid spins only and is lifted before the free spins begin.
  SlotsEngine::Instance()->debug = {};
  ASSERT_TRUE(game.Tap("Low/Go"));
  ASSERT_TRUE(game.WaitUntil([&] { return machine.spinType == SpinType::FREESPIN; }));
  EXPECT_EQ(machine.GetTokenCount(SpinType::FREESPIN), 4);
  // The label has to follow the coins that the redeeming took away.
  EXPECT_EQ(game.Read("Bucket/Count"), Str(machine.collectedCurrency()));
  // The result of this tap is left unchecked, since what counts is that no paths open during free
  // spins.
  game.Tap("Redeem");
  EXPECT_FALSE(game.Find("Paths"));
  for (int look = 1; look <= 4; ++look) {
    game.Wait(2.5f);
    TakePicture(Str("Mint-free-", look));
  }

  ASSERT_TRUE(Sees("Results/Content", 300) && game.Tap("Continue"));
  game.Wait(4);
  ASSERT_TRUE(game.CloseWindows() && ComesToRest());
  // Shows that the refusal above was for the free spins only, and that Redeem works again once the
  // machine is at rest.
  EXPECT_TRUE(game.Tap("Redeem") && game.Find("Paths"));
}

TEST_F(HarbourAndMint, BoughtSpinsGoOnAtTheNextVisit) {
  Enter("RuruVodo", "ru_vo_saveRuruVodo_bought", R"(["4", "2", "1000"])");
  ASSERT_TRUE(Sees("StartBar/Content") && game.Tap("Content/Start"));
  ASSERT_TRUE(Sees("Results/Content", 300));
  // The spins are played at the bet stored in the record's last entry, and the record is gone by
  // the time the results show.
  EXPECT_EQ(PlayedMachine().spinBetLevel, 1000);
  EXPECT_EQ(Preferences::GetText("ru_vo_saveRuruVodo_bought"), "");
}
