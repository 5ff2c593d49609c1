#pragma once
// For a prize that wants a tap, and for which autospin would never leave a pause:
//
//   co_await ComeToRest();
//
// It ends autospin with the paid spin that runs, and lets any feature play out first.
#include "game/engine/controller/AtRest.h"
#include "game/reels/controls/ButtonAutoSpin.h"

inline Routine ComeToRest() {
  while (!IsPlayAtRest()) {
    const SlotMachine& machine = *SlotsEngine::IfMade()->machine();
    if (SlotsEngine::IfMade()->HasState(SlotsEngineState::AUTOSPIN) &&
        machine.spinType == SpinType::NORMAL && machine.NextToken() == SpinType::NONE) {
      if (ButtonAutoSpin* button = ButtonAutoSpin::Instance()) button->CancelAutoSpin();
    }
    co_await NextFrame();
  }
}
