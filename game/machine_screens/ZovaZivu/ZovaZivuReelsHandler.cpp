#include "game/engine/machine/SlotMachine.h"
#include "game/machine_screens/base/StarBar.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"

// A star that lands fills its reel's place in the bar, and turns wild.
class ZovaZivuReelsHandler : public MachineReelsHandler {
  static StarBar* Bar() { return FreeSpinUI::Instance()->Panel<StarBar>(); }

  void OnReelLanded(Reel& reel, std::string&) override {
    if (StarBar* bar = Bar()) bar->SpinFinished(reel.reelNumber);
  }

  void OnReelSettled(Reel& reel) override {
    float flightTime = 0.5f;
    for (int row : RowsShowing(reel, SlotMachine::SYMBOL_FREESPIN)) {
      StarBar* bar = Bar();
      flightTime += 0.15f;
      if (Object* star = bar ? bar->GetNextBonusStar(reel.reelNumber) : nullptr) {
        WinBoxes::Instance()->CreateFlyingStarEffect(
            {.reel = reel.reelNumber,
             .row = row,
             .target = star->WorldPosition(),
             .receiver = bar->Owner(),
             .flightTime = flightTime + static_cast<float>(row) / 3,
             .useMidPoint = false});
      }
      reelsManager->SwapSymbol(reel.reelNumber, row, "wi", true, AnimatedSwapStyle::AnimatedFlipX,
                               false);
    }
  }
};
REGISTER_REELS_HANDLER(ZovaZivu, ZovaZivuReelsHandler)
