#include "game/engine/machine/SlotMachine.h"
#include "game/reels/view/MachineReelsHandler.h"

// The symbol of its free spins stands out while the reels turn.
class VaveVirizReelsHandler : public MachineReelsHandler {
  float BlurStretch(std::string_view symbol) const override { return symbol == "bo" ? 1.43f : 1; }
};
REGISTER_REELS_HANDLER(VaveViriz, VaveVirizReelsHandler)
