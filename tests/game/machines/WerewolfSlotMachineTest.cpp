/*
 * Follows a streak from the spin that locks the bet to the one that ends it, in two editions that
 * pay differently, and checks how the reels slow down before it. The same grid of three "bo" does
 * a different thing at each stage, so the order of the plays is the test.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "game/machines/progress/WerewolfSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

namespace {

constexpr const char* kThreeMoons = "02 05 bo bo bo/03 06 08 08 08/04 07 09 09 09";
constexpr const char* kPairsOnTop = "02 02 10 10 10/03 06 08 08 08/04 07 09 09 09";

TEST(WerewolfSlotMachine, TriggersLockThenStartThenEndTheStreak) {
  const struct {
    MachineType type;
    int single, pair;
  } editions[] = {{MachineType::Duzozuda, 1, 2}, {MachineType::Zurevizi2, 2, 3}};
  for (auto [type, single, pair] : editions) {
    StoppedAt<WerewolfSlotMachine> machine(type);
    machine.Play(kThreeMoons);
    EXPECT_TRUE(machine->locksBet && !machine->hotStreak && machine->tokens.empty());
    machine.Play(kThreeMoons);
    EXPECT_EQ(machine->finalCreditPayout, 0);
    ASSERT_EQ(machine->GetTokenCount(SpinType::RESPIN), 1);

    machine.Play(kPairsOnTop);  // three lines begin with the two top cells
    EXPECT_EQ(machine->currentReelData, 1);
    // Of the 25 lines, three start with a pair and 22 with a single symbol: 22 * 1 + 3 * 2 = 28 in
    // the first edition, 22 * 2 + 3 * 3 = 53 in the second.
    EXPECT_EQ(machine->finalCreditPayout, 22 * single + 3 * pair);
    machine.Play(kThreeMoons);
    // The spin that ends the streak still pays 25 singles on top of the 22 before.
    EXPECT_EQ(machine->totalFreespinPayout, 47 * single + 3 * pair);
    EXPECT_TRUE(!machine->locksBet && !machine->hotStreak && machine->tokens.empty());

    machine->RetryFreespins();
    machine.Play(kThreeMoons);
    EXPECT_EQ(machine->totalFreespinPayout, 25 * single);
    machine->RetryFreespins();
    EXPECT_TRUE(machine->tokens.empty()) << "once a streak";
  }
}

TEST(WerewolfSlotMachine, EachMoonSlowsTheNextReel) {
  const struct {
    const char* rows;
    // Each "bo" adds 5 to the plain 1, counted from the third reel and only while no reel has
    // missed: two in a row give the fifth reel 1 + 2 * 5 = 11, but one after a gap gives it
    // nothing.
    float fourth, fifth;
  } cases[] = {{"02 05 08 bo bo/03 06 08 08 08/04 07 09 09 09", 1, 1},
               {"02 05 bo 08 bo/03 06 08 08 08/04 07 09 09 09", 6, 1},
               {kThreeMoons, 6, 11}};
  for (auto [rows, fourth, fifth] : cases) {
    StoppedAt<> machine(MachineType::Duzozuda);
    machine.Show(rows);
    EXPECT_EQ(machine->reelSpinModifiers[3].timeMultiplier, fourth) << rows;
    EXPECT_EQ(machine->reelSpinModifiers[4].timeMultiplier, fifth) << rows;
  }
}

}  // namespace
