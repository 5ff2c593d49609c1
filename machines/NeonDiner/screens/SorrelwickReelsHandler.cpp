// Neon Diner
#include "game/engine/machine/MachineFront.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"

// A wild above or below the line is no event.
class SorrelwickReelsHandler : public MachineReelsHandler {
  void OnReelLanded(Reel& reel, std::string& heard) override {
    if (heard == "wi" && !machine.IsWild(machine.GetSymbol(reel.reelNumber, 1))) heard.clear();
  }
};
REGISTER_REELS_HANDLER(Sorrelwick, SorrelwickReelsHandler)
