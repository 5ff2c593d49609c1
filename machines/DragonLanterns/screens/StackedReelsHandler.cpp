// Dragon Lanterns
#include "core/Text.h"
#include "game/engine/machine/MachineFront.h"
#include "game/machine_screens/base/PrizeReelsHandler.h"
#include "game/presentation/freespins/FreeSpinStatusBar.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/widgets/Label.h"

// The symbols that win further free spins send stars to their count.
class StackedReelsHandler : public PrizeReelsHandler {
  void OnReelSettled(Reel& reel) override {
    if (machine.spinType != SpinType::FREESPIN || machine.freespinsGained <= 0) return;
    FreeSpinStatusBar* bar = FreeSpinUI::Instance()->freeSpinStatusBar;
    if (!bar || !bar->spinsRemainingLabel) return;
    float flightTime = 0.5f;
    for (int row : RowsShowing(reel, MachineFront::SYMBOL_FREESPIN)) {
      // Each star takes 0.15 s longer than the one before, plus a third of a second per row, so
      // they land in turn: on rows 0 and 2 they take 0.65 s and 0.8 + 0.67 = 1.47 s.
      flightTime += 0.15f;
      // Each star carries the whole gain, not a share of it: if 5 spins are won, each says +5.
      WinBoxes::Instance()->CreateFlyingStarEffect(
          {.reel = reel.reelNumber,
           .row = row,
           .target = bar->spinsRemainingLabel->Owner()->WorldPosition(),
           .amountText = Str("+", machine.freespinsGained),
           .flightTime = flightTime + static_cast<float>(row) / 3});
    }
  }

  // On a retrigger the stars take the place of the usual show.
  bool ShowsFreeSpinTrigger(bool isRetrigger) const override { return !isRetrigger; }
};
REGISTER_REELS_HANDLER(Stacked, StackedReelsHandler)
