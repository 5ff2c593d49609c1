#pragma once
// For a HotStreakSlotMachine: its respins begin unasked, count as free spins and end as those do.
#include "game/reels/view/MachineReelsHandler.h"

class HotStreakReelsHandler : public MachineReelsHandler {
 protected:
  bool ShowsFreeSpinTrigger(bool) const override { return false; }
  bool HasHotStreak() const override { return true; }
  void StartHotStreak() override;  // the player has asked to play a finished streak again
  Routine OnSpinEndedAfterWinLine() override;

  void AwaitFirstRespin();  // nothing while the streak runs

 private:
  Routine PressSpinUntilHeard();
};
