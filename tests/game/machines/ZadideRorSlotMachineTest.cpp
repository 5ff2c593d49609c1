/*
 * Checks the free spin multiplier as the reels start: twofold for spins 1 to 5, threefold from the
 * sixth.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"
#include "machines/FireflyHollow/ZadideRorSlotMachine.h"

TEST(ZadideRorSlotMachine, MultipliesMoreEveryFiveFreeSpins) {
  auto created = SlotMachine::CreateMachine(MachineType::ZadideRor);
  auto& machine = static_cast<ZadideRorSlotMachine&>(*created);
  // The limit is reached with the sixth spin, so the eleventh shows that the next step of five
  // does not pass it.
  machine.freespinMaxMult = 3;
  machine.InsertToken(SpinType::FREESPIN, 1, 11);
  for (int spin = 1; spin <= 11; ++spin) {
    machine.RunMachineReelsSpinning();
    EXPECT_EQ(machine.freespinNumber, spin);
    EXPECT_EQ(machine.creditWinningsMult, spin <= 5 ? 2 : 3);
  }
}
