/*
 * Feeds symbol counts straight into ActuateResults and SetMultiplier, without a spin, and checks
 * the spins gained, the new total and the multiplier.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"
#include "machines/AuroraWolves/RerudUveSlotMachine.h"

TEST(RerudUveSlotMachine, CollectsSymbolsForSpinsAndAMultiplier) {
  struct Machine : RerudUveSlotMachine {
    Machine() { Init(MachineType::RerudUve); }
    using RerudUveSlotMachine::ActuateResults;
    using RerudUveSlotMachine::SetMultiplier;
  } machine;
  machine.spinType = SpinType::FREESPIN;
  // Three symbols on top of 2 make 5, for two spins and a multiplier of 2. At 13 the total is
  // full: five more add nothing and gain no spins.
  static constexpr struct {
    int collected, landed, gained, after, multiplier;
  } kCases[] = {{2, 3, 2, 5, 2}, {7, 5, 2, 12, 3}, {12, 1, 2, 13, 3}, {13, 5, 0, 13, 3}};
  for (const auto& c : kCases) {
    machine.accumulatedFreespinSymbols = c.collected;
    machine.numFreespinSymbols = c.landed;
    machine.freespinsGained = 0;
    machine.ActuateResults();
    machine.SetMultiplier();
    EXPECT_EQ(machine.freespinsGained, c.gained) << c.collected;
    EXPECT_EQ(machine.accumulatedFreespinSymbols, c.after) << c.collected;
    EXPECT_EQ(machine.creditWinningsMult, c.multiplier) << c.collected;
  }
}
