/*
 * Holds one machine to its seeded sample, which has no free spins.
 */
#include <gtest/gtest.h>

#include "tests/game/machines/SampledReturn.h"

TEST(SorrelwickSlotMachine, ReturnsWhatItDid) {
  EXPECT_EQ(SampledReturn(MachineType::Sorrelwick), "return 0.9424, hits 0.1196, free spins 0");
}
