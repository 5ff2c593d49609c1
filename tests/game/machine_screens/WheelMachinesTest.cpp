// Pinwheel Kite Hill and Bayou Paddle Wheels: what a seeded return and a played feature don't show.
#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "core/Random.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/player/Game.h"
#include "game/presentation/freespins/FreeSpinStartBar.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/presentation/minigames/MiniGameManager.h"
#include "machines/BayouPaddleWheels/MossaloonSlotMachine.h"
#include "machines/BayouPaddleWheels/screens/MossaloonScrollers.h"
#include "machines/PinwheelKiteHill/BoostedBonusSlotMachine.h"
#include "runtime/scene/Scenes.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// A host in memory with one saved text for every key. It lists the claimed pools in order, and
// each pool has a value of its own, 1000 plus its number, so that a payout tells which pool it
// came from. It must outlive the machine made with it.
struct WheelsHost : MachineHost {
  std::string saved = "[]";
  DebugSwitches switches;
  std::vector<JackpotPool> claimed;

  const DebugSwitches& Debug() const override { return switches; }
  std::string GetText(std::string_view, std::string_view) const override { return saved; }
  void SetText(std::string_view, std::string_view value) override { saved = value; }
  std::optional<Decimal> PoolValue(JackpotPool pool) const override {
    return 1000 + static_cast<int>(pool);
  }
  std::optional<Decimal> ClaimPool(JackpotPool pool) override {
    claimed.push_back(pool);
    return PoolValue(pool);
  }
};

// `edit` changes the drawn grid, as a staff switch does.
void SpinOnce(SlotMachine& machine, SpinType type, const Decimal& betLevel,
              const std::function<void()>& edit = {}) {
  // Features of an earlier spin may have left tokens, which would be played in place of this one.
  machine.tokens.clear();
  machine.InsertToken(type, betLevel, 1);
  machine.RunMachineReelsSpinning();
  if (edit) {
    edit();
    // The tally was made for the drawn grid and has to follow the edit before the reels stop.
    machine.RetallyAfterMod();
  }
  machine.RunMachineReelsStopped();
  machine.RunMachinePayout();
}

std::unique_ptr<SlotMachine> KitesWithoutBonus(WheelsHost& host, const char* saved) {
  // The text and the switches are set before the machine is made, so that it finds them from the
  // start.
  host.saved = saved;
  host.switches.debugForceFixed = true;
  host.switches.debugReelStops = {0, 0, 0, 0, 0};
  return SlotMachine::CreateMachine(MachineType::BoostedBonus, &host);
}

TEST(WheelMachines, KitesKeepWholeRecordsAndSamplingLeavesThemAlone) {
  // An empty list, broken text, a record cut short and one with an entry that is no number. A
  // record has six entries, and none of these may be used in part.
  for (const char* damaged : {"[]", "{", R"(["1","35","600"])", R"(["1","35","x","1","1","1"])"}) {
    WheelsHost host;
    auto machine = KitesWithoutBonus(host, damaged);
    machine->sampling = true;
    for (int i = 0; i < 200; ++i) machine->SampleRound(1);
    machine->sampling = false;
    // Sampling must not write, not even to replace a damaged text; the first real spin does that.
    EXPECT_EQ(host.saved, damaged);
    SpinOnce(*machine, SpinType::NORMAL, 1);
    // Bet 1 with one spin, then the four pools. They start at 600, 1000, 2200 and 6000, and the
    // spin adds 0.200 to each.
    EXPECT_EQ(host.saved, R"(["1","1","600.200","1000.200","2200.200","6000.200"])") << damaged;
  }
}

TEST(WheelMachines, KitesBoostEachBetByItsOwnPaidSpins) {
  WheelsHost host;
  // Bet 2 begins with 69 paid spins. The free spin and the spin at bet 1 must not add to them, so
  // the next paid spin at bet 2 still takes set 6, and the one after it, with 70 behind it, takes
  // set 7.
  auto machine = KitesWithoutBonus(host, R"(["2","69","1","1","1","1"])");
  const struct {
    SpinType type;
    int bet, set;
  } spins[] = {{SpinType::FREESPIN, 2, 8},
               {SpinType::NORMAL, 1, 0},
               {SpinType::NORMAL, 2, 6},
               {SpinType::NORMAL, 2, 7}};
  for (const auto& spin : spins) {
    SpinOnce(*machine, spin.type, spin.bet);
    EXPECT_EQ(machine->currentReelData, spin.set);
  }
  // Reaching the bonus ends the boost, so the next spin at this bet is back on set 0.
  SpinOnce(*machine, SpinType::NORMAL, 2, [&] { machine->AddFreespinScatter(); });
  SpinOnce(*machine, SpinType::NORMAL, 2);
  EXPECT_EQ(machine->currentReelData, 0);
}

TEST(WheelMachines, KitesPayWhatTheWedgeSaysAtAnyBet) {
  // A fixed seed makes the 200 wheel results the same in each run.
  Random::Rules().Seed(88);
  WheelsHost host;
  auto made = KitesWithoutBonus(host, "[]");
  auto& machine = static_cast<BoostedBonusSlotMachine&>(*made);
  const Decimal bet = 0.1_d;  // 4 in all: no prize in credits passes 50
  // Prizes by wedge index: 8, 10 and 12 times the 4 credits of the spin. The pools start at a
  // tenth of their values for bet 1, so 600 becomes 60.
  const std::map<int, int> credits{{1, 32}, {5, 40}, {9, 48}},
      starts{{0, 60}, {1, 100}, {2, 220}, {3, 600}};
  for (int i = 0; i < 200; ++i) {
    SpinOnce(machine, SpinType::NORMAL, bet, [&] { machine.AddFreespinScatter(); });
    if (auto prize = credits.find(machine.bonusWheelRolledIndex); prize != credits.end()) {
      EXPECT_EQ(machine.freespinHitCreditValue, prize->second);
      EXPECT_TRUE(machine.tokens.empty());
    } else if (machine.minigameFeatureTriggered) {
      const auto won = machine.jackpotWheelWedges[machine.jackpotWheelRolledIndex];
      // The won pool has grown above its start by the shares of the spins, and is back at the
      // start once it is paid.
      EXPECT_GT(machine.minigameHitCreditValue, starts.at(static_cast<int>(won)));
      EXPECT_EQ(machine.GetJackpotWinnings(won), starts.at(static_cast<int>(won)));
    }
  }
}

TEST(WheelMachines, BellsCountOnAnUnbrokenRunOfReels) {
  auto made = SlotMachine::CreateMachine(MachineType::Mossaloon);
  auto& machine = static_cast<MossaloonSlotMachine&>(*made);
  // Counting stops at the first reel without a bell, and a run of two reels counts for nothing. In
  // the second case the four bells on the last reel lie beyond the gap, so only three count.
  const struct {
    PerReel<int> bells;
    SpinType type;
    int counted, bets;
  } cases[] = {{{1, 1, 0, 1, 0}, SpinType::NORMAL, 0, 0},
               {{1, 1, 1, 0, 4}, SpinType::NORMAL, 3, 1},
               {{4, 4, 2, 0, 0}, SpinType::FREESPIN, 10, 2},
               {{4, 4, 4, 4, 4}, SpinType::NORMAL, 20, 10}};
  for (const auto& one : cases) {
    SpinOnce(machine, one.type, 1, [&] {
      for (int cell = 0; cell < 20; ++cell) {
        // Cells run down each reel in turn: cell 9 is row 1 of reel 2. The bells fill a reel from
        // row 0.
        machine.SetSymbol(cell / 4, cell % 4,
                          cell % 4 < one.bells[cell / 4] ? Symbol("bo") : Symbol("01"));
      }
    });
    int counted = 0, spins = 0;
    for (const auto& reel : machine.fgSymbolValues) {
      // Each counted bell carries its own number of free spins, and their sum must be what was
      // awarded.
      for (int value : reel) counted += value > 0, spins += value;
    }
    EXPECT_EQ(counted, one.counted);
    EXPECT_EQ(machine.GetTokenCount(SpinType::FREESPIN), spins);
    EXPECT_EQ(machine.freespinHitCreditValue, 100 * one.bets);
    // Bells in a free spin still add spins and pay, but don't count as a new trigger.
    EXPECT_EQ(machine.freespinFeatureTriggered, counted > 0 && one.type == SpinType::NORMAL);
  }
}

TEST(WheelMachines, PaddleWheelsClaimThePoolTheyPayButNotWhileSampled) {
  WheelsHost host;
  auto machine = SlotMachine::CreateMachine(MachineType::Mossaloon, &host);
  machine->sampling = true;
  for (int i = 0; i < 3000; ++i) machine->SampleRound(1);
  machine->sampling = false;
  for (std::size_t spins = 1; spins < 50; ++spins) {
    SpinOnce(*machine, SpinType::NORMAL, 1, [&] { machine->AddFeature3(); });
    // The count starts at one, so a claim made during the 3000 sampled rounds would already fail
    // here.
    ASSERT_EQ(host.claimed.size(), spins);
    EXPECT_EQ(machine->jackpotCreditValue, host.PoolValue(host.claimed.back()));
  }
}

TEST(WheelMachines, ANumberReelRestsOnItsNumber) {
  for (int number : MossaloonNumberReel::kNumbers) {
    MossaloonNumberReel reel{.destination = number};
    for (int frame = 0; frame < 500; ++frame) {
      // Full speed for 60 frames, slowing for the next 200, and then the order to stop, with 240
      // frames left to come to rest.
      reel.startslow = frame >= 60;
      reel.startStop = frame >= 260;
      reel.Step();
    }
    EXPECT_TRUE(reel.ActuralStoped);
    // The number before curNum, going round: for curNum 0 this is index 5.
    EXPECT_EQ(MossaloonNumberReel::kNumbers[(reel.curNum + 5) % 6],
              number);  // just below the middle
    EXPECT_GT(reel.height, MossaloonNumberReel::NUMBERSGAP * 8 / 10);
  }
}

TEST(WheelMachines, PaddleWheelsGoBeforeFreeSpinsWhoseShowComesAgainForMore) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  ASSERT_TRUE(game.EnterMachine("Mossaloon") && game.CloseWindows());
  SlotsEngine& engine = *SlotsEngine::Instance();
  auto& machine = static_cast<MossaloonSlotMachine&>(PlayedMachine());
  // Both features come from the same spin, so the order in which they are shown can be seen.
  engine.debug.debugForceFeature3 = engine.debug.debugForceFreespin = true;
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([] { return Scenes::Find<MachineMiniGame>() != nullptr; }, 30));
  // Cleared once the wheels are there, or the free spins would bring the features again.
  engine.debug = {};

  const Ref<MachineMiniGame> wheels = Scenes::Find<MachineMiniGame>();
  const Ref<FreeSpinStartBar> show = FreeSpinUI::Instance()->freeSpinStartBar;
  // Ends when the wheels are gone or the show appears, whichever is first; the show being off then
  // proves that it waited.
  ASSERT_TRUE(game.WaitUntil([&] { return !wheels->IsActive() || show->IsActive(); }, 60));
  EXPECT_FALSE(show->IsActive());
  // The disc has eight segments of 45 degrees, so a turn of 90 is segment 2. It must stop on the
  // jackpot that the machine has paid.
  const long segment =
      std::lround(wheels->Owner()->FindBelow("Inner")->FindBelow("Disc")->Turn().z / 45);
  EXPECT_EQ(machine.innerWheelValues[segment], machine.WonJackpot());

  ASSERT_TRUE(game.WaitUntil([&] { return machine.spinType == SpinType::FREESPIN; }, 90));
  // Plenty of free spins, so that they don't run out before the forced feature gives more.
  machine.InsertToken(SpinType::FREESPIN, machine.spinBetLevel, 30);
  engine.debug.debugForceFeature4 = true;
  ASSERT_TRUE(game.WaitUntil([&] { return show->IsActive() && machine.freespinsGained > 0; }, 200));
  // The count must stand still while the show is on, and change soon after it closes, which proves
  // that the free spins go on by themselves.
  const int left = machine.GetTokenCount(SpinType::FREESPIN);
  ASSERT_TRUE(game.WaitUntil([&] { return !show->IsActive(); }, 90));
  EXPECT_EQ(machine.GetTokenCount(SpinType::FREESPIN), left);
  EXPECT_TRUE(
      game.WaitUntil([&] { return machine.GetTokenCount(SpinType::FREESPIN) != left; }, 20));
  EXPECT_EQ(game.Complaints(), "");
}

// Some wedges bring no free spins, which would otherwise take autospin along.
TEST(WheelMachines, AutospinGoesOnAfterEveryPinwheel) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  ASSERT_TRUE(game.EnterMachine("BoostedBonus") && game.CloseWindows());
  auto& machine = static_cast<BoostedBonusSlotMachine&>(PlayedMachine());
  // Wedge 1 pays credits and brings no free spins, so wherever the wheel stops, autospin has to go
  // on by itself.
  std::ranges::fill(machine.bonusWheelWedges, machine.bonusWheelWedges[1]);
  for (auto& wedge : machine.bonusWheelWedges) wedge.value = 1;  // no big win
  SlotsEngine& engine = *SlotsEngine::Instance();
  engine.debug.debugForceFreespin = true;
  Game::StartAutoSpin();
  ASSERT_TRUE(game.WaitUntil([&] { return machine.freespinFeatureTriggered; }));
  engine.debug = {};
  // The flag goes down only when the machine moves on to another spin.
  EXPECT_TRUE(game.WaitUntil([&] { return !machine.freespinFeatureTriggered; }, 60));
}

}  // namespace
