// Blazing Pepper Bazaar
#include "game/engine/machine/MachineFront.h"
#include "game/reels/view/MachineReelsHandler.h"

// Its own fanfare is for many peppers.
class DuvudidIrarezReelsHandler : public MachineReelsHandler {
  bool HasOwnBigWinSound() const override { return machine.numScatterSymbols > 3; }
};
REGISTER_REELS_HANDLER(DuvudidIrarez, DuvudidIrarezReelsHandler)
