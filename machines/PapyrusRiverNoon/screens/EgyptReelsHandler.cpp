// Papyrus River Noon
#include "game/engine/machine/MachineFront.h"
#include "game/machine_screens/base/BonusAppearSoundController.h"

// The third bonus symbol of a paid spin is heard, and the first of a free one.
class EgyptBonusSoundController : public BonusAppearSoundController {
 public:
  EgyptBonusSoundController() : BonusAppearSoundController({3}, {1}) {}
};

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

  EgyptBonusSoundController bonusSound_;
};
REGISTER_REELS_HANDLER(Egypt, EgyptReelsHandler)
