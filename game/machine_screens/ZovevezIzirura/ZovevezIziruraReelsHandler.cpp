#include "game/app/bus/NotificationCenter.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"

// In free spins a wild bears a multiplier, and sounds like a prize.
class ZovevezIziruraReelsHandler : public MachineReelsHandler {
  void OnReelLanded(Reel& reel, std::string& heard) override {
    if (machine.spinType != SpinType::FREESPIN) return;
    for ([[maybe_unused]] int row : RowsShowing(reel, SlotMachine::SYMBOL_WILD)) {
      NotificationCenter::PostNotification(reelsManager, "ShowZovevezIziruraMultiplier",
                                           {{"reelNumber", reel.reelNumber}});
      heard = "mg";
    }
  }
};
REGISTER_REELS_HANDLER(ZovevezIzirura, ZovevezIziruraReelsHandler)
