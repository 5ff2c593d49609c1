/*
 * Triggers the free spin feature by hand and checks that the multiplier dealt and the ones left
 * over are together 2, 3, 4 and 5.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"
#include "machines/Dragonkeep/KnightSlotMachine.h"

TEST(KnightSlotMachine, DealsAllFourMultipliersAtATrigger) {
  auto created = SlotMachine::CreateMachine(MachineType::Knight);
  auto& machine = static_cast<KnightSlotMachine&>(*created);
  for (int i = 0; i < 20; ++i) {
    machine.freespinFeatureTriggered = true;
    machine.RunMachineReelsStopped();
    // One bit per multiplier, so a repeated value would leave a gap.
    int all = 1 << machine.freegameMult;
    for (int other : machine.freegameOtherMults) all |= 1 << other;
    EXPECT_EQ(all, 0b111100);
  }
}
