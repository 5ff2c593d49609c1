/*
 * Compares one machine's sampled return, hit rate and free spins with recorded figures, to the
 * last printed digit.
 */
#include <gtest/gtest.h>

#include "tests/game/machines/SampledReturn.h"

TEST(WaysOneSlotMachine, ReturnsWhatItDid) {
  EXPECT_EQ(SampledReturn(MachineType::WaysOne), "return 0.9606, hits 0.4142, free spins 31830");
}
