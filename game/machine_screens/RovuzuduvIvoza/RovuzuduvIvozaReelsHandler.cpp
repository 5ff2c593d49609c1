#include "game/engine/machine/SlotMachine.h"
#include "game/reels/view/MachineReelsHandler.h"

// Its wheel pays out by itself.
class RovuzuduvIvozaReelsHandler : public MachineReelsHandler {
  bool ShouldShowCoins() override { return machine.minigameHitCreditValue.Sign() <= 0; }
};
REGISTER_REELS_HANDLER(RovuzuduvIvoza, RovuzuduvIvozaReelsHandler)
