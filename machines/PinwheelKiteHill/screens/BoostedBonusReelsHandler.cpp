// Pinwheel Kite Hill. The spin waits for its wheels, so that nothing gives their prize away.
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/ResumeAutospin.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "machines/PinwheelKiteHill/screens/BoostedBonusWheels.h"

// Shows the wheels one after the other between the symbol tally and the end of the spin. Both were
// rolled in the machine's tally, so the windows merely play out a known result.
class BoostedBonusReelsHandler : public MachineReelsHandler {
  void Init() override {  // loaded in good time
    ConnectionlessPopupManager::GetWindow<BoostedBonusWheel>();
    ConnectionlessPopupManager::GetWindow<BoostedJackpotWheel>();
  }

  Routine PostspinAnimsAfterTallySymbols() override {
    if (!machine.freespinFeatureTriggered) co_return;
    Sound::Play("wins/fanfare-1");
    co_await Seconds(0.8f);
    co_await Play(ConnectionlessPopupManager::EnableWindow<BoostedBonusWheel>(0, true));
    if (!machine.minigameFeatureTriggered) co_return;
    co_await Play(ConnectionlessPopupManager::EnableWindow<BoostedJackpotWheel>(0, true));
  }

  // Waits until the wheel clears isAwaited, which its OnDisabled does. A window that is missing or
  // gone ends the wait too, so the spin can't hang on it.
  static Routine Play(Ref<BoostedBonusPinwheel> wheel) {
    if (wheel) wheel->isAwaited = true;
    co_await Until([wheel] { return !wheel || !wheel->isAwaited; });
  }

  Routine OnSpinEndedAfterWinLine() override {
    // Autospin is taken up here after a prize in credits or a jackpot. When free spins were won,
    // their start screen comes first.
    if (machine.freespinFeatureTriggered && !OpensFreeSpinStart())
      reelsManager->Start(ResumeAutospin());
    co_return;
  }

  bool ShowsFreeSpinTrigger(bool /*isRetrigger*/) const override { return false; }
  bool OpensFreeSpinStart() const override { return machine.freespinsGained > 0; }
};
REGISTER_REELS_HANDLER(BoostedBonus, BoostedBonusReelsHandler)
