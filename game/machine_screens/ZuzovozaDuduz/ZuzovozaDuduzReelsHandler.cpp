#include "game/app/bus/NotificationCenter.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"

// In free spins each wild that lands is revealed to the panel of multipliers.
class ZuzovozaDuduzReelsHandler : public MachineReelsHandler {
  void OnReelLanded(Reel& reel, std::string&) override {
    if (machine.spinType != SpinType::FREESPIN) return;
    for (int row : RowsShowing(reel, SlotMachine::SYMBOL_WILD)) {
      WinBoxes::Instance()->Prehighlight(reel.reelNumber, row, {0, 0, 0, 0});
      NotificationCenter::PostNotification(reelsManager, "wildRevealed");
    }
  }
};
REGISTER_REELS_HANDLER(ZuzovozaDuduz, ZuzovozaDuduzReelsHandler)
