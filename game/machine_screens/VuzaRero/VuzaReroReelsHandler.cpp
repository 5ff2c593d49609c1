#include "game/engine/machine/SlotMachine.h"
#include "game/reels/view/MachineReelsHandler.h"

// Its free spins have no start window.
class VuzaReroReelsHandler : public MachineReelsHandler {
  bool OpensFreeSpinStart() const override { return false; }
};
REGISTER_REELS_HANDLER(VuzaRero, VuzaReroReelsHandler)
