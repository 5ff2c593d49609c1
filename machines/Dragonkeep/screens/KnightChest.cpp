// Dragonkeep's chest holds the multiplier of its free spins.
#include "game/presentation/chest/ChestPickerUI.h"
#include "machines/Dragonkeep/KnightSlotMachine.h"

FILL_SLOTS {
  ChestPickerUI::Prizes.Add([](const MachineFront& machine, ChestPrize& prize) {
    auto* knight = dynamic_cast<const KnightSlotMachine*>(&machine);
    if (!knight) return false;
    prize = {knight->freegamePrize, knight->freegameMult};
    return true;
  });
}
