#include "game/engine/machine/SlotMachine.h"
#include "game/machine_screens/base/PrizeReelsHandler.h"
#include "game/machine_screens/base/StarBar.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/winboxes/WinBoxes.h"

// In free spins each symbol that is gathered sends a star to the bar.
class RerudUveReelsHandler : public PrizeReelsHandler {
  static StarBar* Bar() { return FreeSpinUI::Instance()->Panel<StarBar>(); }

  void OnReelSettled(Reel& reel) override {
    StarBar* bar = machine.spinType == SpinType::FREESPIN ? Bar() : nullptr;
    if (!bar) return;
    float flightTime = 0.5f;
    for (int row : RowsShowing(reel, SlotMachine::SYMBOL_FREESPIN)) {
      Object* star = bar->GetNextBonusStar(reel.reelNumber);
      if (!star) continue;
      WinBoxes::Instance()->CreateFlyingStarEffect({.reel = reel.reelNumber,
                                                    .row = row,
                                                    .target = star->WorldPosition(),
                                                    .receiver = bar->Owner(),
                                                    .flightTime = flightTime += 0.15f});
    }
  }

  // The bar tells of further spins.
  bool ShowsFreeSpinTrigger(bool isRetrigger) const override { return !isRetrigger || !Bar(); }
};
REGISTER_REELS_HANDLER(RerudUve, RerudUveReelsHandler)
