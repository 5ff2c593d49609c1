// Jade Step Pyramid. The stone chest holds a prize, the free spins and their multiplier.
#include "game/engine/machine/MachineType.h"
#include "game/presentation/chest/ChestPickerUI.h"
#include "machines/JadeStepPyramid/PyramidSlotMachine.h"

FILL_SLOTS {
  ChestPickerUI::Prizes.Add([](const MachineFront& machine, ChestPrize& prize) {
    if (machine.type != MachineType::Pyramid) return false;
    const auto& pyramid = dynamic_cast<const PyramidSlotMachine&>(machine);
    prize = {pyramid.freegamePrize, pyramid.freegameMult};
    return true;
  });
}
