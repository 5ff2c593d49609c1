// Cherry Windmill
#include "game/machine_screens/base/WheelReelsHandler.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "machines/CherryWindmill/screens/RovuzuduvIvoza2Popup.h"

// Calls up the cherry wheel after the reels stop: without a wheel prize it ends at once, otherwise
// the trigger sound gets one second before QueueWheel.
class RovuzuduvIvoza2ReelsHandler : public WheelReelsHandler<RovuzuduvIvoza2Popup> {
  Routine PostspinAnimsBeforTallySymbols() override {
    if (!HasWheelPrize()) co_return;
    SlotsSoundManager::PlaySFX(
        SlotsSoundManager::GetMachineSound(MachineSoundNormalType::customWheelTrigger));
    co_await Seconds(1);
    QueueWheel();
  }
};
REGISTER_REELS_HANDLER(RovuzuduvIvoza2, RovuzuduvIvoza2ReelsHandler)
