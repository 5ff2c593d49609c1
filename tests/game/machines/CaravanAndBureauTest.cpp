/*
 * Checks two machines, above all how bought enhanced spins last through visits, bet changes, stops
 * and kills until they are played. Rules that need no screen run on a bare machine, with
 * CaravanDevice keeping its stored texts in a map and PlayEdited changing the grid between draw
 * and stop. What the engine does by itself is tested in a WholeGame, by tapping buttons and
 * waiting. Several of those waits are expected to fail, which shows that the engine stayed at
 * rest.
 */
#include <gtest/gtest.h>

#include <map>

#include "game/engine/controller/ChosenPrice.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "machines/CipherWheelBureau/VuzuriZevazuSlotMachine.h"
#include "machines/SilkCaravanStop/UpfrontRespinJackpotSlotMachine.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "runtime/widgets/Button.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/PlayUntilKilled.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// The stored texts outlive the machine, so calling Open again acts like a restart: the new machine
// knows only what the last one stored.
struct CaravanDevice : MachineHost {
  std::map<std::string, std::string, std::less<>> stored;

  Decimal getBet(int) const override { return 100; }
  std::string GetText(std::string_view key, std::string_view fallback) const override {
    auto found = stored.find(key);
    return found == stored.end() ? std::string(fallback) : found->second;
  }
  void SetText(std::string_view key, std::string_view value) override {
    stored[std::string(key)] = value;
  }
  // Each call destroys the machine opened before, so references from earlier calls must not be
  // used afterwards. The cast is unchecked and relies on the type given to CreateMachine.
  UpfrontRespinJackpotSlotMachine& Open() {
    machine = SlotMachine::CreateMachine(MachineType::UpfrontRespinJackpot, this);
    return static_cast<UpfrontRespinJackpotSlotMachine&>(*machine);
  }
  std::unique_ptr<SlotMachine> machine;
};

// The next spin that is queued, with a grid that `edit` may change.
void PlayEdited(SlotMachine& machine, const std::function<void()>& edit) {
  machine.RunMachineReelsSpinning();
  edit();
  // The edit came after the draw, so the results have to be tallied again before the stop and the
  // payout use them. A token must already be queued when this function is called.
  machine.RetallyAfterMod();
  machine.RunMachineReelsStopped();
  machine.RunMachinePayout();
}

// Locked cells are skipped, so symbols held for respins stay in place.
void FillFreeCells(SlotMachine& machine, Symbol symbol) {
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.numberOfRows; ++row) {
      if (!machine.symbolsLocked.Has(reel, row)) machine.SetSymbol(reel, row, symbol);
    }
  }
}

TEST(SilkCaravan, ReadsStoredSpinsAndDropsDamagedOnes) {
  // Only a list of exactly two readable numbers is accepted, and a count of 99 is refused as well.
  // A comma serves as the decimal point, so "1,5" gives a bet of 1.5.
  const struct {
    const char* text;
    int spins;
    Decimal bet;
  } kCases[] = {{R"(["3","1000"])", 3, 1000}, {R"(["3","1,5"])", 3, 1.5_d},
                {R"(["3"])", 0, 0},           {R"(["3","1","1"])", 0, 0},
                {R"(["x","1"])", 0, 0},       {R"(["3","x"])", 0, 0},
                {R"(["99","1"])", 0, 0},      {"rubbish", 0, 0}};
  for (const auto& [text, spins, bet] : kCases) {
    CaravanDevice device;
    device.stored["uf_es_save"] = text;
    auto& machine = device.Open();
    EXPECT_EQ(machine.enhancedSpinsRemaining, spins) << text;
    EXPECT_EQ(machine.enhancedSpinsBetLevel, bet) << text;
    // A refused text is also cleared from the store, while an accepted one stays.
    EXPECT_EQ(device.stored["uf_es_save"].empty(), spins == 0) << text;
  }
}

TEST(SilkCaravan, NeitherAKillNorTheSamplerUsesUpABoughtSpin) {
  CaravanDevice device;
  device.stored["uf_es_save"] = R"(["3","1"])";
  const auto before = device.stored;
  auto& machine = device.Open();
  machine.sampling = true;
  for (int i = 0; i < 20; ++i) machine.SampleRound(1000);
  machine.sampling = false;
  EXPECT_EQ(device.stored, before);
  EXPECT_EQ(machine.enhancedSpinsRemaining, 3);

  machine.InsertToken(SpinType::NORMAL, 1, 1);
  machine.RunMachineReelsSpinning();
  EXPECT_TRUE(machine.isEnhanced);
  // The spin has been drawn but not paid. A machine opened at this moment, as after a kill, must
  // still find all three.
  EXPECT_EQ(device.Open().enhancedSpinsRemaining, 3);
}

TEST(SilkCaravan, ASpinGivenAtAnotherBetIsNotEnhanced) {
  CaravanDevice device;
  device.stored["uf_es_save"] = R"(["3","1"])";
  auto& machine = device.Open();
  // The stored spins were bought at a bet of 1, so this spin at 500 must leave their count alone.
  machine.InsertToken(SpinType::NORMAL, 500, 1);
  machine.RunMachineReelsSpinning();
  EXPECT_FALSE(machine.isEnhanced);
  EXPECT_EQ(machine.enhancedSpinsRemaining, 3);
}

TEST(SilkCaravan, TheOuterRowsStartRespinsOnlyInEnhancedSpins) {
  for (int bought : {0, 1}) {
    CaravanDevice device;
    auto& machine = device.Open();
    machine.enhancedSpinsRemaining = bought;
    machine.enhancedSpinsBetLevel = 1;
    machine.InsertToken(SpinType::NORMAL, 1, 1);
    PlayEdited(machine, [&] {
      FillFreeCells(machine, "02");
      // Six symbols go to rows 0 and 4 of reels 0 to 2: i = 3, for example, gives reel 1, row 4.
      for (int i = 0; i < 6; ++i) machine.SetSymbol(i / 2, i % 2 * 4, "mg");
    });
    // Multiplying by bought covers both rounds: nothing starts without an enhanced spin, and with
    // one there are three respins and six locked cells.
    EXPECT_EQ(machine.GetTokenCount(SpinType::RESPIN), 3 * bought);
    EXPECT_EQ(machine.symbolsLocked.Count(), 6 * bought);
  }
}

TEST(SilkCaravan, PoolsAreFedFromFiftyTimesTheLaddersBet) {
  // A bet of 124 adds nothing and 125 adds 15. The pool is read after the draw, so it must be fed
  // before the spin stops.
  for (auto [bet, gathered] : {std::pair{124, 0}, {125, 15}}) {
    CaravanDevice device;
    auto& machine = device.Open();
    machine.InsertToken(SpinType::NORMAL, bet, 1);
    machine.RunMachineReelsSpinning();
    EXPECT_EQ(machine.jackpots.GetJackpotValue(0, 0), gathered);
  }
}

static bool EntersTheCaravanRich(WholeGame& game) {
  if (!game.EnterLobby()) return false;
  game.SetLevel(25);
  // The balance is large enough to keep prices out of the way. The test about short coins sets its
  // own.
  PlayerScore::SetCredits(1'000'000'000'000);
  return game.EnterMachine("UpfrontRespinJackpot") && game.CloseWindows();
}

TEST(SilkCaravan, BoughtSpinsKeepTheirBetOverAVisitAndPlayByThemselves) {
  WholeGame game;
  ASSERT_TRUE(EntersTheCaravanRich(game));
  SlotsEngine& engine = *SlotsEngine::Instance();
  // The machine is looked up on each call, because the test leaves it and enters again, after
  // which a kept reference could be dead.
  auto left = [&] {
    return dynamic_cast<SellsEnhancedSpins&>(*engine.machine()).enhancedSpinsRemaining;
  };
  engine.DecrementBet(false);
  // One step below the starting bet, while the spins are bought two steps below it. The two must
  // differ, so that the test can tell the bet of the bought spins from the player's own.
  const Decimal more = engine.betLevelSelection;
  engine.DecrementBet(false);
  const Decimal bet = engine.betLevelSelection, credits = Player::Instance().credits();
  ASSERT_TRUE(game.Tap("Activate"));
  // The purchase costs 140 times the bet and gives ten spins.
  EXPECT_EQ(credits - Player::Instance().credits(), bet * 140);
  EXPECT_EQ(left(), 10);

  ASSERT_TRUE(game.Tap("Home/Back"));
  // The condition never holds, so this just lets five seconds pass after leaving.
  game.WaitUntil([] { return false; }, 5);
  ChosenPrice::Remember(*engine.machine(), more);  // as he has played elsewhere
  ASSERT_TRUE(game.EnterMachine("UpfrontRespinJackpot") && game.CloseWindows());
  // Raising the bet must have no effect while bought spins are left, and the bet they were bought
  // at must count instead of the remembered one.
  engine.IncrementBet(true);
  EXPECT_EQ(engine.betLevelSelection, bet);

  auto isOver = [&] {
    Player::Instance().SetExperience(0);  // a new level would open its window
    return left() == 0 && engine.IsIdle();
  };
  // An open window can hold up the spins, so after each 20 seconds without an end the windows are
  // closed and the wait starts again, at most 30 times.
  for (int tries = 0; tries < 30 && !game.WaitUntil(isOver, 20); ++tries) game.CloseWindows();
  ASSERT_TRUE(isOver()) << left() << " left, " << EnumName(engine.state()) << ", "
                        << engine.GetOverlayName(0);
  // After the last bought spin the engine must not go on with ordinary ones at the player's cost.
  EXPECT_FALSE(game.WaitUntil([&] { return engine.HasState(SlotsEngineState::SPINNING); }, 5));
  EXPECT_TRUE(dynamic_cast<SellsEnhancedSpins&>(*engine.machine()).isEnhanced ||
              engine.machine()->spinType == SpinType::RESPIN);  // no eleventh was paid for
  EXPECT_FALSE(engine.betSelectionLocked);
  EXPECT_EQ(engine.betLevelSelection, more) << "his own counts again";
  EXPECT_TRUE(game.Find("Plus")->Get<Button>()->IsUsable());
  EXPECT_EQ(game.Complaints(), "");
}

TEST(SilkCaravan, ThePlayerCanStopBoughtSpinsAndGoOnByHand) {
  WholeGame game;
  ASSERT_TRUE(EntersTheCaravanRich(game));
  const SlotsEngine& engine = *SlotsEngine::Instance();
  const auto& seller = dynamic_cast<SellsEnhancedSpins&>(*engine.machine());
  ASSERT_TRUE(game.Tap("Activate"));
  ASSERT_TRUE(game.WaitUntil([&] { return seller.isEnhanced; }, 5));
  Game::StopAutoSpin();
  // Stopping lets the running spin finish. The count is read only after that, so that it no longer
  // changes by itself.
  ASSERT_TRUE(game.WaitUntil([&] { return engine.IsIdle(); }, 100));
  const int left = seller.enhancedSpinsRemaining;
  EXPECT_FALSE(game.WaitUntil([&] { return !engine.IsIdle(); }, 5));
  ASSERT_TRUE(game.EnterMachine("UpfrontRespinJackpot") && game.CloseWindows());
  EXPECT_FALSE(game.WaitUntil([&] { return !engine.IsIdle(); }, 5)) << "nor at the next visit";
  // Entering again may have replaced the machine, so the reference is fetched anew.
  const auto& again = dynamic_cast<SellsEnhancedSpins&>(*engine.machine());
  ASSERT_TRUE(game.Tap("Spin"));
  // The tap must use up one of the bought spins.
  EXPECT_TRUE(game.WaitUntil([&] { return again.enhancedSpinsRemaining == left - 1; }, 2));
  EXPECT_EQ(game.Complaints(), "");
}

TEST(SilkCaravan, BoughtSpinsThatCostMoreThanThePlayerNowBetsWaitForHim) {
  for (const bool leavesInSpin : {false, true}) {
    SCOPED_TRACE(leavesInSpin);
    WholeGame game;
    ASSERT_TRUE(EntersTheCaravanRich(game));
    const SlotsEngine& engine = *SlotsEngine::Instance();
    ASSERT_TRUE(game.Tap("Activate"));
    // In the first round the condition is met at once and the player leaves before waiting for a
    // spin; in the second he leaves while one is running.
    ASSERT_TRUE(!leavesInSpin || game.WaitUntil([&] { return !engine.IsIdle(); }, 5));
    ASSERT_TRUE(game.Tap("Home/Back"));
    game.Wait(5);
    ChosenPrice::Remember(*engine.machine(), Economy::getBet(0));  // as he has played elsewhere
    ASSERT_TRUE(game.EnterMachine("UpfrontRespinJackpot") && game.CloseWindows());
    ASSERT_TRUE(game.WaitUntil([&] { return engine.IsIdle(); }, 60));  // what he hadn't seen
    const auto& seller = dynamic_cast<SellsEnhancedSpins&>(*engine.machine());
    // Read only once the engine is idle, as a spin cut off by leaving may be finished first.
    const int left = seller.enhancedSpinsRemaining;
    EXPECT_FALSE(game.WaitUntil([&] { return !engine.IsIdle(); }, 5));
    ASSERT_TRUE(game.Tap("Spin"));
    EXPECT_TRUE(game.WaitUntil([&] { return seller.enhancedSpinsRemaining == left - 1; }, 2));
  }
}

TEST(SilkCaravan, BoughtSpinsThatWereStoppedWaitForThePlayerAfterARestart) {
  // The killed run and the game after it share this save file, so the second can find what the
  // first left.
  const WholeGame::Options options{.save = Device::DataFolder() + "/save.db"};
  // The first function describes the state wanted for the kill: the stop has been stored and the
  // engine is at rest. The second one plays until that state is reached.
  PlayUntilKilled(
      options,
      [] {
        return Preferences::GetText("uf_es_save_stopped") == "1" &&
               SlotsEngine::Instance()->IsIdle();
      },
      [](WholeGame& game) {
        if (!EntersTheCaravanRich(game) || !game.Tap("Activate")) return;
        game.WaitUntil([] { return !SlotsEngine::Instance()->IsIdle(); }, 5);
        game.Wait(0.5f);
        Game::StopAutoSpin();
        game.WaitUntil([] { return SlotsEngine::Instance()->IsIdle(); }, 100);
        Player::Instance().SoftSave();
      });
  WholeGame game(options);
  ASSERT_TRUE(game.EnterMachine("UpfrontRespinJackpot") && game.CloseWindows());
  const SlotsEngine& engine = *SlotsEngine::Instance();
  // Without spins left, the quiet wait below would prove nothing.
  EXPECT_GT(dynamic_cast<SellsEnhancedSpins&>(*engine.machine()).enhancedSpinsRemaining, 0);
  EXPECT_FALSE(game.WaitUntil([&] { return !engine.IsIdle(); }, 6));
}

TEST(SilkCaravan, BoughtSpinsWaitForTheirBetWhileCoinsAreShort) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  PlayerScore::SetCredits(50'000'000);
  ASSERT_TRUE(game.EnterMachine("UpfrontRespinJackpot") && game.CloseWindows());
  SlotsEngine& engine = *SlotsEngine::Instance();
  const auto& seller = dynamic_cast<SellsEnhancedSpins&>(*engine.machine());
  const Decimal price = engine.machine()->currentPlayPrice();
  // After the purchase the player has one credit less than a spin costs, so the bought spins
  // cannot start although they are paid for.
  PlayerScore::SetCredits(seller.enhancedSpinsPrice() + price - 1);
  ASSERT_TRUE(game.Tap("Activate"));
  // The count must stay at ten for the whole wait.
  EXPECT_FALSE(game.WaitUntil([&] { return seller.enhancedSpinsRemaining != 10; }, 4));
  EXPECT_TRUE(engine.IsIdle());
  EXPECT_EQ(Player::Instance().credits(), price - 1);
  EXPECT_TRUE(game.Find("Minus")->Get<Button>()->IsUsable()) << "he can play on for less";

  // Exactly the price of one play is enough, and the tap must then start an enhanced spin.
  PlayerScore::SetCredits(price);
  ASSERT_TRUE(game.Tap("Spin"));
  EXPECT_TRUE(game.WaitUntil([&] { return seller.isEnhanced; }, 2));
  EXPECT_EQ(game.Complaints(), "");
}

TEST(SilkCaravan, RespinsThatAKillCutOffArePlayedAndPaidAtTheNextVisit) {
  CaravanDevice device;
  auto& killed = device.Open();
  killed.InsertToken(SpinType::NORMAL, 1, 1);
  // The scatter starts respins that this machine never gets to play. Only what it has stored by
  // now is carried into the whole game.
  PlayEdited(killed, [&] { killed.AddMinigameScatter(); });

  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  // The texts must be in place before the machine is entered, which is when they are taken up.
  for (const auto& [key, text] : device.stored) Preferences::Set(key, text);
  ASSERT_TRUE(game.EnterMachine("UpfrontRespinJackpot") && game.CloseWindows());
  // The total at the time of the kill is only a lower bound, since the remaining respins can add
  // to it; hence the comparison with >=.
  const Decimal owed = Player::Instance().credits() + killed.RespinTotal();
  EXPECT_TRUE(game.WaitUntil([&] { return Player::Instance().credits() >= owed; }, 200));
  EXPECT_EQ(game.Complaints(), "");
}

TEST(CipherBureau, FreeSpinsThatComeWithRespinsWaitForTheirEnd) {
  auto machine = SlotMachine::CreateMachine(MachineType::VuzuriZevazu);
  machine->InsertToken(SpinType::NORMAL, 1, 1);
  PlayEdited(*machine, [&] {
    FillFreeCells(*machine, "02");
    machine->AddMinigameScatter();
    machine->AddFreespinScatter();
  });
  // Free spins are won along with the respins, but their count must stay at 0 before each of the
  // three and show only after the last.
  for (int respin = 0; respin < 3; ++respin) {
    EXPECT_EQ(machine->GetTokenCount(SpinType::FREESPIN), 0);
    ASSERT_EQ(machine->NextToken(), SpinType::RESPIN);
    PlayEdited(*machine, [&] { FillFreeCells(*machine, "02"); });
  }
  EXPECT_TRUE(machine->freespinFeatureTriggered);
  EXPECT_GE(machine->GetTokenCount(SpinType::FREESPIN), 4);
  EXPECT_FALSE(machine->symbolsLocked.Any());
}

TEST(CipherBureau, RespinsCostOneFreeSpinAndPayOnceWithoutItsMultiplier) {
  auto machine = SlotMachine::CreateMachine(MachineType::VuzuriZevazu);
  machine->InsertToken(SpinType::FREESPIN, 1, 5);
  // The four rounds are one free spin and the three respins it starts, so four of the five free
  // spins remain. The total is checked before each round and must stay 0 until the last has been
  // paid.
  for (int spin = 0; spin < 4; ++spin) {
    EXPECT_EQ(machine->totalFreespinPayout, 0);
    PlayEdited(*machine, [&] { FillFreeCells(*machine, "10"); });
  }
  EXPECT_EQ(machine->totalFreespinPayout, 50 * 100);
  EXPECT_EQ(machine->GetTokenCount(SpinType::FREESPIN), 4);
}

TEST(CipherBureau, TheDiscComesBeforeTheFreeSpinsThatItGives) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("CipherWheelBureau") && game.CloseWindows());
  ASSERT_TRUE(ForceWin(1, 9, SpinType::FREESPIN));
  // Either window ends the loop, so a wrong order shows up in the checks below instead of using up
  // all the taps.
  auto isOpen = [&] { return game.Find("StartBar") || game.Find("VuzuriZevazuBonusWheelPopup"); };
  for (int taps = 0; taps < 100 && !isOpen(); ++taps) {  // which end the count of the win at once
    game.Tap("Controls/Spin");
    game.WaitUntil(isOpen, 0.3f);
  }
  EXPECT_TRUE(game.Find("VuzuriZevazuBonusWheelPopup"));
  EXPECT_FALSE(game.Find("StartBar"));
}

}  // namespace
