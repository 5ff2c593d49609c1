#include "game/machine_screens/RovuzuduvIvoza/RovuzuduvIvozaPopup.h"
#include "game/machine_screens/base/WheelReelsHandler.h"

class RovuzuduvIvozaReelsHandler : public WheelReelsHandler<RovuzuduvIvozaPopup> {
  Routine PostspinAnimsBeforTallySymbols() override {
    co_await NextFrame();
    if (!HasWheelPrize()) co_return;
    RovuzuduvIvozaPopup::MarkWheelSymbol(0);  // its prize is the wheel's to tell
    QueueWheel();
  }
};
REGISTER_REELS_HANDLER(RovuzuduvIvoza, RovuzuduvIvozaReelsHandler)
