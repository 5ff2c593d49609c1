/*
 * Checks the jackpot displays of several machines in a whole game, from the pool table and the
 * bursting meter to the respins that fill a larger window. Wins are forced with fixed reel stops,
 * or brought in as a stored record before the machine is entered. The tests then compare lit
 * groups, labels and balance with the machine's own amounts. They also follow how long a display
 * stays, as a win has to remain readable and still be cleared by a later spin.
 */
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/JackpotTable.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/BalloonCanyonDawn/ZarArururoridSlotMachine.h"
#include "machines/BulgingPinataYard/screens/MustHitByJackpotMeter.h"
#include "runtime/Preferences.h"
#include "runtime/widgets/Label.h"
#include "tests/game/whole/Pictures.h"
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
  // Waits out the win before closing its windows, and reports success only once the engine is
  // idle, so that the next bet can be set.
  auto spin = [&] {
    game.Tap("Controls/Spin");
    game.Wait(20);
    return game.CloseWindows() && game.WaitUntil([&] { return engine.IsIdle(); });
  };

  // The same stops at two bets. At tier 3 the table is darkened and shows no win, at tier 4 it
  // lights the group and opens the won panel.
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
  // Still the win of tier 4, the last one played in the loop.
  EXPECT_EQ(won->Get<JackpotPayoutGroup>()->GetPayout(),
            FormatNumber(PlayedMachine().minigameHitCreditValue, Game::numberFormatInt));

  // Stops without a pool, after which nothing of the last win may stay lit.
  engine.debug.debugReelStops = {0, 9, 17};
  ASSERT_TRUE(spin());
  EXPECT_FALSE(won->IsActive());
  EXPECT_FALSE(table->GroupOf(5)->highlighter->IsActive());

  // Autospin lets it grow to be read, and then goes on.
  engine.debug.debugReelStops = {5, 6, 0};
  engine.PlayerToggleAutospinButton(true);
  ASSERT_TRUE(game.WaitUntil([&] { return won->IsActive(); }, 40));
  game.Wait(1);
  EXPECT_TRUE(won->IsActive());
  // The panel was still up after one second, and within three more the next spin has to begin
  // without any tap.
  EXPECT_TRUE(game.WaitUntil([&] { return engine.HasState(SlotsEngineState::SPINNING); }, 3));
}

TEST(JackpotTable, AStoredPinataThatIsFullBurstsOnTheNextSpin) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  // Bet 1,000 on each of 25 lines; it holds 20 bets, and must hit by 20.14.
  Preferences::Set("mhb_jp_save", std::string_view(R"(["1000", "503500", "500000"])"));
  ASSERT_TRUE(game.EnterMachine("MustHitByJackpot") && game.CloseWindows());
  // The same bet level as in the record's first entry, so that the stored amounts are the ones in
  // play.
  SlotsEngine::Instance()->SetBetLevel(1000, false);
  const MustHitByJackpotMeter& meter = *MustHitByJackpotMeter::Instance;

  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([&] { return meter.bursting->IsActive(); }, 30));
  game.Wait(0.6f);
  TakePicture("MustHitByJackpot-Burst");
  // The prize is the limit of 20.14 bets: 20.14 x 25,000 = 503,500.
  EXPECT_EQ(meter.prizeLabel->Text(), "503,500");
  game.Wait(30);
  EXPECT_FALSE(meter.bursting->IsActive());
  // After the burst the meter starts again at 8 bets of 25,000, not at zero.
  EXPECT_EQ(game.Read("Meter/Board/Value"), "200,000");
}

TEST(JackpotTable, RespinsThatWereCutShortArePlayedAndPaidAtTheNextVisit) {
  const struct {
    const char* machine;
    int rows, least;  // six symbols at a bet level of 1000
  } cases[] = {{"VideravEdorev", 3, 8 * 25000}, {"ZarArururorid", 5, 6 * 40000}};
  for (const auto& [name, rows, least] : cases) {
    SCOPED_TRACE(name);
    WholeGame game;
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(20);
    std::vector<Decimal> record{1000, 2};
    // Writes a pair for each cell after the two leading values. Cells 0, 2, 4, 6, 8 and 10 give 1
    // and 3, the others 0 and 0, which makes six locked cells and 32 values for 3 rows or 52 for
    // 5.
    for (int cell = 0; cell < 5 * rows; ++cell) {
      const int isLocked = cell < 12 && cell % 2 == 0;
      record.insert(record.end(), {isLocked, 3 * isLocked});
    }
    Preferences::Set(Str(name, "_respins"), LocalJackpots::WriteAmounts(record));
    // Read before the machine is entered, because the respins run on by themselves and could pay
    // before a later look.
    const Decimal before = Player::Instance().credits();
    ASSERT_TRUE(game.EnterMachine(name));
    game.Wait(1);
    TakePicture(Str(name, "-resumed"));
    ASSERT_TRUE(game.WaitUntil([] { return PlayedMachine().finalCreditPayout.Sign() > 0; }, 600));
    EXPECT_GE(PlayedMachine().finalCreditPayout, least);
    // Equality shows that the win was credited once, and the empty record below that a further
    // visit cannot pay it again.
    EXPECT_EQ(Player::Instance().credits(), before + PlayedMachine().finalCreditPayout);
    EXPECT_EQ(Preferences::GetText(Str(name, "_respins")), "");
    game.Wait(30);
    SlotsEngine::Instance()->debug.debugForceLoss = true;  // no window of a win comes between
    EXPECT_TRUE(game.CloseWindows() && game.Spin());
    EXPECT_EQ(game.Complaints(), "");
  }
}

TEST(JackpotTable, RespinsOpenTheWindowAndKeepAJackpotLitUntilTheNextPaidSpin) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(20);
  ASSERT_TRUE(game.EnterMachine("ZarArururorid") && game.CloseWindows());
  PlayerScore::SetCredits(1000000000);
  SlotsEngine& engine = *SlotsEngine::Instance();
  engine.SetBetLevel(Economy::getBet(4), false);
  auto& machine = dynamic_cast<ZarArururoridSlotMachine&>(PlayedMachine());
  Object* reels = ReelsManager::Instance()->Owner();
  Object* lit = reels->GetBelow<JackpotTable>()->GroupOf(machine.kUltimate)->highlighter;
  Object* counters = game.Find("MachineUI")->FindBelow("Shown");
  // Finds on each strip three neighbours that are all mg, or all something else, and sets the stop
  // one place before them. A run that begins at index 7 gives stop 6. The search starts at index
  // 1, so the stop cannot fall below 0.
  auto stopsWithBalloons = [&](bool wanted) {
    engine.debug.debugReelStops.clear();
    for (int reel = 0; reel < 5; ++reel) {
      const Strip& strip = machine.reelsData[reel];
      auto run = std::search_n(strip.begin() + 1, strip.end(), 3, wanted,
                               [](Symbol symbol, bool is) { return (symbol == "mg") == is; });
      engine.debug.debugReelStops.push_back(static_cast<int>(run - strip.begin()) - 1);
    }
  };

  engine.debug.debugForceFixed = engine.debug.debugForceFeature5 = true;
  stopsWithBalloons(true);
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([&] { return machine.spinType == SpinType::RESPIN; }, 120));
  game.Wait(1);
  // The reels shrink while the larger window is open, and have to be back at full scale in the
  // next paid spin.
  EXPECT_LT(reels->Scale().x, 0.7f);
  EXPECT_TRUE(lit->IsActive());
  EXPECT_EQ(counters->FindBelow("Count")->Get<Label>()->Text(), "2");
  EXPECT_EQ(counters->FindBelow("Amount")->Get<Label>()->Text(),
            FormatNumber(machine.jackpotRunningTotal, Game::numberFormatInt));

  ASSERT_TRUE(game.WaitUntil([&] { return machine.finalCreditPayout.Sign() > 0; }, 600));
  game.Wait(30);
  ASSERT_TRUE(game.CloseWindows());
  // The counters belong to the respins and go with them, but the won jackpot has to stay lit after
  // that.
  ASSERT_TRUE(game.WaitUntil([&] { return !counters->IsActive(); }));
  game.Wait(2);
  EXPECT_TRUE(lit->IsActive());
  // Stops without any balloon in the run, so that the paid spin cannot light the group again and
  // hide that it was cleared.
  stopsWithBalloons(false);
  ASSERT_TRUE(game.CloseWindows() && game.Tap("Controls/Spin"));
  game.Wait(2);
  EXPECT_FLOAT_EQ(reels->Scale().x, 1);
  EXPECT_FALSE(lit->IsActive());
}

}  // namespace
