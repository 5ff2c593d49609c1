/*
 * Checks the ways win on a fixed window when the wild's size comes from a wheel.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "machines/OlivePottersYard/DedurUzezAdevSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

TEST(DedurUzezAdevSlotMachine, AWildCountsForAsManyCellsAsTheWheelSays) {
  StoppedAt<DedurUzezAdevSlotMachine> machine(MachineType::DedurUzezAdev);
  machine.Play("08 wi 08/05 08 08/06 05 07");
  const int wheel = machine->GetWildValues()[machine->wildIndex];
  // Reel one holds one 08, reel three two; a wheel of 3 pays 4 * 2 * 30 = 240.
  EXPECT_EQ(machine->finalCreditPayout, (1 + wheel) * 2 * 30);
}
