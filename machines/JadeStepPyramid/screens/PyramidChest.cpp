// Jade Step Pyramid. The stone chest holds a prize, the free spins and their multiplier.
#include "game/presentation/chest/ChestPickerUI.h"
#include "machines/JadeStepPyramid/PyramidSlotMachine.h"

FILL_SLOTS {
  ChestPickerUI::Prizes.Add([](const MachineFront& machine, ChestPrize& prize) {
    auto* pyramid = dynamic_cast<const PyramidSlotMachine*>(&machine);
    if (!pyramid) return false;
    prize = {pyramid->freegamePrize, pyramid->freegameMult};
    return true;
  });
}
