// Half Pipe Afternoon
#include "game/engine/machine/MachineFront.h"
#include "game/machine_screens/base/BonusAnticipationSound.h"
#include "game/machine_screens/base/ResumeAutospin.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/HalfPipeAfternoon/screens/VuzaReroFreeSpin.h"

// Its bonus symbols win no free spins, but the wheels, which are shown before the spin is paid.
class VuzaReroReelsHandler : public MachineReelsHandler {
  // reelNumber counts from 1, as the last reel equals numberOfReels. With a trigger of three, a
  // count of two starts the anticipation unless no reel is left to stop, and a count of three ends
  // it with a sound that depends on whether this was the last reel.
  void OnReelStop(int reelNumber) override {
    const int shown = GetNumberOfSymbolInReels(reelNumber, MachineFront::SYMBOL_FREESPIN);
    const bool isLast = reelNumber == machine.numberOfReels;
    if (shown >= machine.freespinSymbolsToTrigger) {
      anticipation_.EndWith(isLast ? "bonusWin" : "BonusObtained");
    } else if (shown == machine.freespinSymbolsToTrigger - 1 && !isLast) {
      anticipation_.EndWith("BonusSymbolLand");
      anticipation_.Play();
    }
  }

  Routine PostspinAnimsAfterTallySymbols() override {
    if (machine.freespinHitCreditValue.Sign() <= 0 || !VuzaReroFreeSpin::Instance) co_return;
    ControlBars::HideAndLock();
    co_await Seconds(1.5f);
    // Asked again, as the screen may have gone during the wait. The bars are unlocked in either
    // case.
    if (VuzaReroFreeSpin* wheels = VuzaReroFreeSpin::Instance) {
      co_await Finished(wheels->Start(wheels->StartHorizontalSpin()));
    }
    ControlBars::UnlockAndShow();
  }

  Routine OnSpinEndedAfterWinLine() override {
    // Started on reelsManager and not awaited, so that this step ends at once.
    if (machine.freespinFeatureTriggered) reelsManager->Start(ResumeAutospin());
    co_return;
  }

  bool ShowsFreeSpinTrigger(bool /*isRetrigger*/) const override { return false; }
  bool OpensFreeSpinStart() const override { return false; }

  BonusAnticipationSound anticipation_;
};
REGISTER_REELS_HANDLER(VuzaRero, VuzaReroReelsHandler)
