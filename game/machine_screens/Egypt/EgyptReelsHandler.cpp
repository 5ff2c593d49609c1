#include "game/machine_screens/base/BonusAppearSoundController.h"

// Bonus symbols are heard as they land. In free spins each flies to the counter, in place of the
// usual announcement.
class EgyptReelsHandler : public MachineReelsHandler {
  void OnReelStop(int reelNumber) override { bonusSound_.OnEngineReelStopping(*this, reelNumber); }

  bool ShowsFreeSpinTrigger(bool isRetrigger) const override { return !isRetrigger; }

  // They must have been counted before the win sets the counter anew.
  Routine PostspinAnimsAfterTallySymbols() override {
    if (machine.spinType == SpinType::FREESPIN && machine.freespinsGained > 0) {
      co_await Seconds(1.2f);
    }
  }

  BonusAppearSoundController bonusSound_{{3}, {1}};
};
REGISTER_REELS_HANDLER(Egypt, EgyptReelsHandler)
