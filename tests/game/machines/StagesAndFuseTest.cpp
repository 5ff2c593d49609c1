/*
 * Plays two machines whose free spins carry state from spin to spin: one opens reels and lines in
 * stages, the other fills a fuse and then plays at the average bet. StoppedMachine fixes the
 * stops, and Draw and Settle are separate so that a test can change the grid or plant symbols in
 * between.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/engine/machine/MachineType.h"
#include "machines/CoconutCatapult/ZuvivivaSlotMachine.h"
#include "machines/LongFuseCircus/VidavezoSlotMachine.h"

namespace {

// A machine whose reels stop where the test says.
template <class Machine>
struct StoppedMachine : MachineHost {
  // The machine is given this object as its host, so the object must stay where it is; a copy
  // would hold a machine that still points to the first one.
  explicit StoppedMachine(MachineType type) { machine.Init(type, this); }
  const DebugSwitches& Debug() const override { return debug; }

  // The next queued spin, or else a paid one.
  void Draw(std::vector<int> stops, const Decimal& bet = 1) {
    debug.debugForceFixed = true;
    debug.debugReelStops = std::move(stops);
    if (machine.tokens.empty()) machine.InsertToken(SpinType::NORMAL, bet, 1);
    machine.RunMachineReelsSpinning();
  }
  void Settle() {
    machine.RunMachineReelsStopped();
    machine.RunMachinePayout();
  }
  void Spin(std::vector<int> stops, const Decimal& bet = 1) {
    Draw(std::move(stops), bet);
    Settle();
  }
  int FreeSpins() const { return machine.GetTokenCount(SpinType::FREESPIN); }

  DebugSwitches debug;
  Machine machine;
};

TEST(ZuvivivaStages, OpenReelsAndLinesButAddNoSpins) {
  StoppedMachine<ZuvivivaSlotMachine> game(MachineType::Zuviviva);
  ZuvivivaSlotMachine& machine = game.machine;
  // The first spin is the paid one and brings 15 free spins. Scatters planted in each later spin
  // raise the stage instead, so the count just falls by the spin used.
  const struct {
    int stage, lines, lineOfTens, freeSpinsAfter;
  } spins[] = {{0, 5, 15, 15}, {1, 5, 15, 14}, {2, 10, 100, 13}, {3, 20, 1000, 12}};
  for (const auto& spin : spins) {
    game.Draw({0, 0, 0, 0, 0});
    EXPECT_EQ(machine.cannonSets, spin.stage);
    EXPECT_EQ(machine.numberOfLines(), spin.lines);
    // The price stays at 5 lines although up to 20 are open.
    EXPECT_EQ(machine.PlayPriceForBetLevel(1), 5);
    for (int reel = 0; reel < 5; ++reel) {
      for (int row = 0; row < 3; ++row) machine.SetSymbol(reel, row, "10");
    }
    machine.RetallyAfterMod();
    EXPECT_EQ(std::ranges::count(machine.lineCreditValues, spin.lineOfTens), spin.lines);
    machine.AddFreespinScatter();
    machine.RetallyAfterMod();
    game.Settle();
    EXPECT_EQ(game.FreeSpins(), spin.freeSpinsAfter);
  }
  while (game.FreeSpins() > 0) game.Spin({});
  EXPECT_EQ(machine.cannonSets, 0);

  // The second retry must not add to the first: the stage is 1 and the spins are 15, not 30.
  for (int again = 0; again < 2; ++again) machine.RetryFreespins();
  EXPECT_EQ(machine.cannonSets, 1);
  EXPECT_EQ(game.FreeSpins(), 15);
}

TEST(ZuvivivaStages, KeepJackpotSymbolsOnTheOpenReels) {
  StoppedMachine<ZuvivivaSlotMachine> game(MachineType::Zuviviva);
  game.debug.debugForceJackpot = true;
  game.Draw({});
  game.machine.RunJackpotSystem();
  // Before any stage is reached only the first three reels are open, so a jackpot symbol on the
  // other two could not be seen.
  for (int reel = 0; reel < 5; ++reel) {
    EXPECT_EQ(game.machine.HasSymbolInReel("js", reel), reel < 3);
  }
}

const std::vector<int> kNoBonus{0, 0, 0, 0, 0}, kTwoBonuses{0, 10, 20, 0, 0},
    kThreeBonuses{0, 10, 20, 11, 0};

TEST(VidavezoFuse, PlaysItsFreeSpinsAtTheAverageBetWithLockedWilds) {
  StoppedMachine<VidavezoSlotMachine> game(MachineType::Vidavezo);
  VidavezoSlotMachine& machine = game.machine;
  // Two bonuses a spin bring the fuse to 50. With the spin after the loop, 13 bets of 100 and 13
  // of 300 average 200, the level checked below.
  for (int spin = 0; spin < 25; ++spin) game.Spin(kTwoBonuses, spin < 13 ? 100 : 300);
  EXPECT_EQ(machine.fuseProgress, 50);
  // 50 and 3 would be 53, but the fuse stops at 52.
  game.Spin(kThreeBonuses, 300);  // one more than the fuse takes
  EXPECT_TRUE(machine.freespinFeatureTriggered);
  EXPECT_EQ(machine.wildsToAdd, 6);

  // The second round is the retry, which must bring back the same fuse, locks and six spins. The
  // retry after that gives nothing.
  for (int set = 0; set < 2; ++set) {
    // Copied now, because the locks are gone once the last free spin is settled.
    const CellSet locked = machine.symbolsLocked;
    EXPECT_EQ(locked.Count(), 3);
    EXPECT_EQ(game.FreeSpins(), 6);
    while (game.FreeSpins() > 0) {
      EXPECT_EQ(machine.fuseProgress, 52);
      game.Spin({});
      EXPECT_EQ(machine.spinBetLevel, 200);
      CellSet wilds = locked;
      wilds |= machine.wildsAdded;
      EXPECT_EQ(machine.GetResultsSymbolCount("wi"), wilds.Count());
    }
    EXPECT_EQ(machine.fuseProgress, 0);
    EXPECT_FALSE(machine.symbolsLocked.Any());
    machine.RetryFreespins();
  }
  EXPECT_EQ(game.FreeSpins(), 0);
}

TEST(VidavezoFuse, IsNeverBurntDownByANearMiss) {
  // A near miss takes the fuse from 10 to 14 but never past 51, one short of the 52 that set off
  // the free spins.
  for (auto [before, after] : {std::pair{10, 14}, {49, 51}, {51, 51}}) {
    StoppedMachine<VidavezoSlotMachine> game(MachineType::Vidavezo);
    game.machine.fuseProgress = before;
    game.Draw(kNoBonus);
    game.machine.SetFreespinNearMiss();
    game.Settle();
    EXPECT_EQ(game.machine.fuseProgress, after);
  }
}

}  // namespace
