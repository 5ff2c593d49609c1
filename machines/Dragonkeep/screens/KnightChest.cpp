// Dragonkeep's chest holds the multiplier of its free spins.
#include "game/engine/machine/MachineType.h"
#include "game/presentation/chest/ChestPickerUI.h"
#include "machines/Dragonkeep/KnightSlotMachine.h"

FILL_SLOTS {
  ChestPickerUI::Prizes.Add([](const MachineFront& machine, ChestPrize& prize) {
    if (machine.type != MachineType::Knight) return false;
    const auto& knight = dynamic_cast<const KnightSlotMachine&>(machine);
    prize = {knight.freegamePrize, knight.freegameMult};
    return true;
  });
}
