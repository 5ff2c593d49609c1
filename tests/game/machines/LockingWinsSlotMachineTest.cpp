/*
 * Compares sampled play with recorded figures, to reveal changes in the machine's results.
 */
#include <gtest/gtest.h>

#include "tests/game/machines/SampledReturn.h"

TEST(LockingWinsSlotMachine, ReturnsWhatItDid) {
  EXPECT_EQ(SampledReturn(MachineType::LockingWins),
            "return 0.9430, hits 0.4143, free spins 39564");
}
