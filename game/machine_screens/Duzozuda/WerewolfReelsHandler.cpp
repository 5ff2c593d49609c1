#include "game/engine/machine/SlotMachine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/view/MachineReelsHandler.h"

// Its free spins are a streak that goes on by itself, under a fire of its own.
class WerewolfReelsHandler : public MachineReelsHandler {
  bool ShowsFreeSpinTrigger(bool) const override { return false; }
  bool HasHotStreak() const override { return true; }
  void StartHotStreak() override {
    FreeSpinUI::Instance()->CallPanel("WereWolfHotStreakEffect", "StartHotStreak");
  }
};
REGISTER_REELS_HANDLER(Duzozuda, WerewolfReelsHandler)
