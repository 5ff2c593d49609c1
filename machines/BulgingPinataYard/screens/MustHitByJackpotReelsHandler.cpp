// Bulging Pinata Yard. When the reels stand, the random wilds flip in one by one; then a piñata
// that is full bursts.
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/BulgingPinataYard/MustHitByJackpotSlotMachine.h"
#include "machines/BulgingPinataYard/screens/MustHitByJackpotMeter.h"

class MustHitByJackpotReelsHandler : public MachineReelsHandler {
  Routine PostspinAnimsBeforTallySymbols() override {
    const CellSet wilds = dynamic_cast<MustHitByJackpotSlotMachine&>(machine).wildScatter;
    const Ref<MustHitByJackpotMeter> meter = MustHitByJackpotMeter::Instance;
    // Without a meter the wilds still flip in, but neither the call nor the burst is played.
    if (wilds.Any()) {
      if (meter) co_await meter->AnnounceWilds();
      co_await FlipIn(wilds);
    }
    if (meter && machine.scatterCreditValue.Sign() > 0) {
      co_await meter->Burst(machine.scatterCreditValue);
    }
  }

  // Goes through the cells reel by reel and waits 0.16 s after each wild, then 0.5 s more: three
  // wilds take 0.98 s.
  Routine FlipIn(CellSet wilds) {
    float pitch = 1;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (!wilds.Has(reel, row)) continue;
        reelsManager->SwapSymbol(reel, row, "wi", true, AnimatedSwapStyle::AnimatedFlipX, true);
        // Instance is read anew for each wild, as the meter may go away during a wait; the flips
        // then go on without confetti.
        if (MustHitByJackpotMeter* meter = MustHitByJackpotMeter::Instance) {
          meter->ThrowConfetti(*reelsManager->GetSymbolObject(reel, row)->Owner());
        }
        // The pitch is raised before it is passed: the first wild sounds at 1.04, the third at
        // 1.12.
        Sound::Play("reels/wild", {.pitch = pitch += 0.04f});
        co_await Seconds(0.16f);
      }
    }
    co_await Seconds(0.5f);
  }
};
REGISTER_REELS_HANDLER(MustHitByJackpot, MustHitByJackpotReelsHandler)
