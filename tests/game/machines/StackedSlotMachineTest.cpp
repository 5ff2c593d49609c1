/*
 * Holds one machine to its seeded sample, free spins included.
 */
#include <gtest/gtest.h>

#include "tests/game/machines/SampledReturn.h"

TEST(StackedSlotMachine, ReturnsWhatItDid) {
  EXPECT_EQ(SampledReturn(MachineType::Stacked), "return 0.9101, hits 0.3731, free spins 12845");
}
