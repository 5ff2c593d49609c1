// Pixel Bolt Grid
#include "game/engine/machine/MachineFront.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"

// Lightning strikes before the reels spin again around locked symbols.
class ZirozezIroziReelsHandler : public MachineReelsHandler {
  Routine OnSpinEndedAfterWinLine() override {
    SpinType next = machine.NextToken();
    if (next == SpinType::RESPIN ||
        (next == SpinType::FREESPIN && reelsManager->HasLockedSymbols())) {
      co_await Seconds(1);
      reelsManager->reelFX()->Play("ReelFXTypeZirozezIroziLightning", 0);
      co_await Seconds(0.5f);
    } else if (machine.spinType == SpinType::FREESPIN && machine.freespinsGained > 0) {
      co_await Seconds(0.7f);
    }
  }

  // Lightning brings the multiplier, and a star the free spins.
  bool BringsMultiplier() const override { return true; }
  float BringsFreeSpinsAfter() const override { return 0.5f; }
};
REGISTER_REELS_HANDLER(ZirozezIrozi, ZirozezIroziReelsHandler)
