#include <gtest/gtest.h>

#include "tests/game/machines/SampledReturn.h"

TEST(PlainSlotMachines, ReturnWhatTheyDid) {
  EXPECT_EQ(SampledReturn(MachineType::Age1), "return 0.8916, hits 0.3807, free spins 11260");
  EXPECT_EQ(SampledReturn(MachineType::Age2), "return 0.9003, hits 0.2935, free spins 15480");
  EXPECT_EQ(SampledReturn(MachineType::Age4), "return 0.9013, hits 0.3887, free spins 17810");
}
