// Lacquer Firebird
#include "game/engine/machine/MachineFront.h"
#include "game/reels/view/MachineReelsHandler.h"

// What starts its respins is left to be seen first.
class ZozuvuvUvazuzoReelsHandler : public MachineReelsHandler {
  Routine OnSpinEndedAfterWinLine() override {
    if (machine.NextToken() == SpinType::RESPIN && machine.spinType != SpinType::RESPIN) {
      co_await Seconds(1.5f);
    }
  }
};
REGISTER_REELS_HANDLER(ZozuvuvUvazuzo, ZozuvuvUvazuzoReelsHandler)
