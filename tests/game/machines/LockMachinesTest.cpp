/*
 * Drives the machines that lock symbols through fixed stops or windows and checks what stays on
 * the board, how many spins follow and when the locks are released. A spin is drawn and then
 * settled, and the next draw takes whatever token the previous one left, so the steps of a test
 * depend on one another. Most expectations come in pairs: locks hold while spins remain, and are
 * gone after the last.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "game/machines/locks/RurirOvizuSlotMachine.h"
#include "machines/BlueWallGeckos/ZiraderSlotMachine.h"
#include "machines/GiraffeWaterhole/VazidSlotMachine.h"
#include "machines/NinthInningDiamond/BrellwakeSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

namespace {

// Plays one whole spin at the given stops, one for each reel. Settling is what sets locks and
// hands out respins, so no draw may follow another without it.
template <class Machine>
void PlayAt(StoppedAt<Machine>& machine, std::vector<int> stops) {
  machine.Draw(std::move(stops));
  machine.Settle();
}

}  // namespace

TEST(LockMachines, GiraffesAndWildsLockAndOnlyTheLastRespinPays) {
  for (SpinType type : {SpinType::NORMAL, SpinType::FREESPIN}) {
    StoppedAt<VazidSlotMachine> machine(MachineType::Vazid);
    machine->InsertToken(type, 1, 1);
    PlayAt(machine, {3, 0, 0, 0, 0});  // a giraffe at the foot of every other reel
    EXPECT_EQ(machine->finalCreditPayout, 0);
    EXPECT_TRUE(machine->fullWinningLines.empty());
    EXPECT_EQ(machine->symbolsLocked.Count(), 8);
    // A paid spin is continued by a respin, a free spin by another free spin.
    EXPECT_EQ(machine->NextToken(), type == SpinType::NORMAL ? SpinType::RESPIN : type);
    PlayAt(machine, {20, 17, 10, 10, 15});
    EXPECT_EQ(machine->finalCreditPayout, 0);
    EXPECT_TRUE(machine->symbolsLocked.Has(1, 0)) << "the wild";
    PlayAt(machine, {20, 7, 10, 10, 15});
    // Stop 7 does not bring this wild; it was locked by the spin before.
    EXPECT_EQ(machine->slotResults[1][0].ToText(), "wi");
    EXPECT_GE(machine->finalCreditPayout, 100);
    // Locks left over here would leak into the next paid spin.
    EXPECT_FALSE(machine->symbolsLocked.Any() || machine->reelsLocked[0]);
    EXPECT_TRUE(machine->tokens.empty());
  }
}

TEST(LockMachines, TheDiamondHasALineForEveryWay) {
  StoppedAt<BrellwakeSlotMachine> machine(MachineType::Brellwake);
  // The reels show 2, 3, 4, 3 and 2 rows, and 2 * 3 * 4 * 3 * 2 = 144.
  ASSERT_EQ(machine->numberOfLines(), 144);
  EXPECT_EQ(machine->lineStrings[1], (Line{0, 0, 0, 0, 1}));
  EXPECT_EQ(machine->lineStrings[143], (Line{1, 2, 3, 2, 1}));
  EXPECT_EQ(machine->PlayPriceForBetLevel(1), 50);
}

TEST(LockMachines, AStreakStartsOnTheLastReelButInFreeSpinsOnTheFirst) {
  StoppedAt<BrellwakeSlotMachine> machine(MachineType::Brellwake);
  // In a paid spin the first reel cannot start a streak.
  PlayAt(machine, {10, 0, 0, 0, 0});
  EXPECT_TRUE(machine->tokens.empty());
  PlayAt(machine, {0, 2, 0, 0, 8});  // a wild lies just below the second reel's board
  EXPECT_EQ(machine->GetTokenCount(SpinType::RESPIN), 2);
  EXPECT_FALSE(machine->symbolsLocked.Any());
  PlayAt(machine, {0, 5, 0, 0, 0});
  PlayAt(machine, {0, 0, 0, 0, 0});
  // The wild landed one spin earlier and stayed through the final respin, although that one
  // stopped at 0.
  EXPECT_EQ(machine->slotResults[1][0].ToText(), "wi");
  EXPECT_EQ(machine->slotResults[4][1].ToText(), "10");
  EXPECT_FALSE(machine->symbolsLocked.Any() || machine->reelsLocked[4]);

  machine->InsertToken(SpinType::FREESPIN, 1, 1);
  // The first free spin gains two more. The same stop on the following spins does not extend the
  // streak.
  for (int left : {2, 1, 0}) {
    PlayAt(machine, {8, 0, 0, 0, 0});
    EXPECT_EQ(machine->freeGameRespins, left);
    EXPECT_EQ(machine.FreeSpins(), left);
  }
}

TEST(LockMachines, TheTwinsRespinForTheirWildsUnlessFreeSpinsAreWon) {
  const struct {
    MachineType type;
    const char* grid;
    int respins, freeSpins;
  } cases[] = {
      {MachineType::RurirOvizu, "02 wi 03 wi 04/02 05 03 05 04/02 06 03 06 04", 1, 0},
      {MachineType::RurirOvizu, "02 wi 03 wi 04/bo bo bo bo bo/02 06 03 06 04", 0, 14},
      {MachineType::DazirAdoved, "02 wi 03 wi 04/02 wi 03 wi 04/02 wi 03 06 04", 0, 0},
      {MachineType::DazirAdoved, "02 wi 03 wi 04/02 wi 03 wi 04/02 wi 03 wi 04", 1, 0},
  };
  for (const auto& [type, grid, respins, freeSpins] : cases) {
    SCOPED_TRACE(grid);
    StoppedAt<RurirOvizuSlotMachine> machine(type);
    machine.Play(grid);
    EXPECT_EQ(machine->GetTokenCount(SpinType::RESPIN), respins);
    EXPECT_EQ(machine.FreeSpins(), freeSpins);
    EXPECT_EQ(machine->isAnyReelExpanding, type == MachineType::DazirAdoved && respins > 0);
    if (respins == 0) continue;
    PlayAt(machine, {4, 30, 3, 30, 5});
    EXPECT_EQ(machine->slotResults[0][0].ToText(), "10") << "in place of the bonus symbol";
    EXPECT_EQ(machine->slotResults[1][0].ToText(), "wi");
    EXPECT_TRUE(machine->tokens.empty());
  }
}

TEST(LockMachines, TwoWildReelsStayForThreeFreeSpinsAndNoLonger) {
  StoppedAt<RurirOvizuSlotMachine> machine(MachineType::RurirOvizu);
  machine->InsertToken(SpinType::FREESPIN, 1, 1);
  // The one free spin earns three more. Both wild reels land again each time, yet the count goes
  // on down, and the six locked cells are freed with the last spin.
  for (int left : {3, 2, 1, 0}) {
    PlayAt(machine, {0, 4, 0, 4, 0});
    EXPECT_EQ(machine.FreeSpins(), left);
    EXPECT_EQ(machine->freeGameRespin, left > 0);
    EXPECT_EQ(machine->symbolsLocked.Count(), left > 0 ? 6 : 0);
  }
}

TEST(LockMachines, GeckosStickForFiveSpinsOrUntilTheyPay) {
  StoppedAt<ZiraderSlotMachine> machine(MachineType::Zirader);
  const std::vector<int> none = {0, 0, 0, 0, 0};
  PlayAt(machine, {2, 0, 0, 0, 0});
  // Checked before each spin without geckos: 5 after the landing, 1 before the last, and then the
  // cell is free.
  for (int left = 5; left > 0; --left) {
    EXPECT_EQ(machine->spinsTilUnlock, left);
    EXPECT_EQ(machine->symbolsLocked.Count(), 1);
    PlayAt(machine, none);
  }
  EXPECT_FALSE(machine->symbolsLocked.Any());

  PlayAt(machine, {5, 5, 0, 0, 0});
  // The second spin adds to those locked by the first. Payment ends the hold at once, with spins
  // still left on the counter.
  PlayAt(machine, {0, 0, 5, 0, 0});
  EXPECT_EQ(machine->minigameHitCreditValue, 5 * 50) << "for twelve";
  EXPECT_EQ(machine->spinsTilUnlock, 0);
  EXPECT_FALSE(machine->symbolsLocked.Any() || machine->minigameFeatureTriggered);
}
