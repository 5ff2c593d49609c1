/*
 * Holds three machines to the exact text of a seeded sample run, so a changed strip, pay or rule
 * shows up as a different string, and checks the table that sampled rounds write.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <sstream>

#include "game/engine/machine/SlotMachine.h"
#include "tests/game/machines/SampledReturn.h"

TEST(PlainSlotMachines, ReturnWhatTheyDid) {
  EXPECT_EQ(SampledReturn(MachineType::Age1), "return 0.8916, hits 0.3807, free spins 11260");
  EXPECT_EQ(SampledReturn(MachineType::Age2), "return 0.9003, hits 0.2935, free spins 15480");
  EXPECT_EQ(SampledReturn(MachineType::Age4), "return 0.9013, hits 0.3887, free spins 17810");
}

TEST(SamplingFileTest, TakesALineForEachPaidSpin) {
  auto machine = SlotMachine::CreateMachine(MachineType::Age1);
  auto file = std::make_shared<std::ostringstream>();
  machine->samplingFile = file;
  machine->sampling = true;
  for (int round = 0; round < 500; ++round) machine->SampleRound(1);
  machine->PrintSampling();
  std::string text = file->str();
  EXPECT_TRUE(text.starts_with("reel 1,reel 2,reel 3,reel 4,reel 5,payout\n"));
  // The header and 500 rounds make 501 lines, and six columns need five commas in each.
  EXPECT_EQ(std::ranges::count(text, '\n'), 501);
  EXPECT_EQ(std::ranges::count(text, ','), 5 * 501);
  EXPECT_FALSE(machine->samplingFile);
}
