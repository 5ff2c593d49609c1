#pragma once
// The handler of a machine whose wheel shows the prize of its "mg" in a window, while the spin is
// paid behind it.
#include "game/engine/machine/MachineFront.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"

template <class Popup>
class WheelReelsHandler : public MachineReelsHandler {
 protected:
  bool HasWheelPrize() const { return machine.minigameHitCreditValue.Sign() > 0; }
  static void QueueWheel() { ConnectionlessPopupManager::EnableWindow<Popup>(0, true); }

 private:
  void Init() override { ConnectionlessPopupManager::GetWindow<Popup>(); }  // loaded in good time
  Routine OnSpinEndedAfterWinLine() override {
    if (HasWheelPrize()) co_await Seconds(1.2f);
  }
  bool ShouldShowCoins() override { return !HasWheelPrize(); }  // the wheel rains its own
  // The balance must not give the prize away. After a big win the wheel is long over.
  void WinPost() override {
    if (!HasWheelPrize() || machine.bigWin) MachineReelsHandler::WinPost();
  }
};
