// Pier End Wheel
#include "game/machine_screens/base/WheelReelsHandler.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "machines/PierEndWheel/screens/RovuzuduvIvozaPopup.h"
#include "runtime/scene/Template.h"

// Ties the reels to the wheel window: it marks the symbol without a value, then queues the wheel.
class RovuzuduvIvozaReelsHandler : public WheelReelsHandler<RovuzuduvIvozaPopup> {
  void OnWinBoxCreated(WinBoxHighlighter& box) override {
    // The wheel symbol counts on the last reel alone, so the boxes of the other reels get no
    // plate.
    if (box.reelPosX < machine.numberOfReels - 1) return;
    Template::Make("machines/PierEndWheel/PrizePlate", box.Owner()->FindBelow("Value"));
  }

  void OnSymbolLifted(WinBoxHighlighter& box, const std::string& symbol, bool mayMove) override {
    if (symbol == "mg" && mayMove && HasWheelPrize()) box.DoSpinAnimation();
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    co_await NextFrame();
    if (!HasWheelPrize()) co_return;
    // Zero makes MarkWheelSymbol return before it shows a label; CloseWinGroup calls it again with
    // the amount.
    RovuzuduvIvozaPopup::MarkWheelSymbol(0);  // its prize is the wheel's to tell
    QueueWheel();
  }
};
REGISTER_REELS_HANDLER(RovuzuduvIvoza, RovuzuduvIvozaReelsHandler)
