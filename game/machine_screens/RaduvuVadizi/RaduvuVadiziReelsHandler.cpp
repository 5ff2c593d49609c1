#include "game/app/bus/NotificationCenter.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"

// In free spins a wild shows its multiplier as it lands.
class RaduvuVadiziReelsHandler : public MachineReelsHandler {
  void OnReelLanded(Reel& reel, std::string&) override {
    if (machine.spinType != SpinType::FREESPIN) return;
    for (int row : RowsShowing(reel, SlotMachine::SYMBOL_WILD)) {
      NotificationCenter::PostNotification(reelsManager, "ShowRaduvuVadiziMultiplier",
                                           {{"reel", reel.reelNumber}, {"row", row}});
    }
  }

  bool DropsCoinStacks() const override { return machine.freespinHitCreditValue.Sign() <= 0; }
};
REGISTER_REELS_HANDLER(RaduvuVadizi, RaduvuVadiziReelsHandler)
