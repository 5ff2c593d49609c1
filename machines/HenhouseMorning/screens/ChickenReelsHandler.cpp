// Henhouse Morning
#include "game/machine_screens/base/PrizeChoice.h"
#include "game/presentation/chest/ChestPickerUI.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "machines/HenhouseMorning/ChickenSlotMachine.h"

// Opens the chest for a bonus prize.
class ChickenReelsHandler : public MachineReelsHandler {
  Routine PostspinAnimsAfterTallySymbols() override {
    // The awaited choice holds up what follows the tally until the player is done.
    if (chicken_.bonusPrizeTriggered) co_await LetPlayerChoosePrize(machine.spinType);
  }

  const ChickenSlotMachine& chicken_ = dynamic_cast<ChickenSlotMachine&>(machine);

  bool OpensChest() const override { return false; }  // it has its time
};
REGISTER_REELS_HANDLER(Chicken, ChickenReelsHandler)

FILL_SLOTS {
  ChestPickerUI::Prizes.Add([](const MachineFront& machine, ChestPrize& prize) {
    // The machine may be of another kind: the pointer cast then gives null, where a reference cast
    // like that of chicken_ would throw, and prize stays as it was.
    auto* chicken = dynamic_cast<const ChickenSlotMachine*>(&machine);
    if (!chicken) return false;
    prize = {chicken->bonusPrize};
    return true;
  });
}
