/*
 * Compares one machine's sampled return, hit rate and free spins with recorded figures, to the
 * last printed digit.
 */
#include <gtest/gtest.h>

#include "tests/game/machines/SampledReturn.h"

TEST(VaveVirizSlotMachine, ReturnsWhatItDid) {
  EXPECT_EQ(SampledReturn(MachineType::VaveViriz), "return 0.9606, hits 0.4749, free spins 6248");
}
