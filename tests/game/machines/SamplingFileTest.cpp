/*
 * Samples 500 rounds into a string stream and checks the shape of the table.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <sstream>

#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"

TEST(SamplingFileTest, TakesALineForEachPaidSpin) {
  auto machine = SlotMachine::CreateMachine(MachineType::Age1);
  // The test keeps its own shared pointer to read from, since the machine has let go of its one
  // once PrintSampling returns.
  auto file = std::make_shared<std::ostringstream>();
  machine->samplingFile = file;
  machine->sampling = true;
  for (int round = 0; round < 500; ++round) machine->SampleRound(1);
  machine->PrintSampling();
  std::string text = file->str();
  EXPECT_TRUE(text.starts_with("reel 1,reel 2,reel 3,reel 4,reel 5,payout\n"));
  EXPECT_EQ(std::ranges::count(text, '\n'), 501);
  EXPECT_EQ(std::ranges::count(text, ','), 5 * 501);
  EXPECT_FALSE(machine->samplingFile);
}
