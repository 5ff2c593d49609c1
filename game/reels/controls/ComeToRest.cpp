/*
 * Waits frame by frame until play is at rest, and cancels autospin on the way.
 */
#include "game/reels/controls/ComeToRest.h"

#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/controls/ButtonAutoSpin.h"

Routine ComeToRest() {
  while (!IsPlayAtRest()) {
    const SlotsEngine& engine = *SlotsEngine::IfMade();
    // Checked anew each frame: during another spin type, or with a token still waiting, autospin
    // is left running.
    if (engine.HasState(SlotsEngineState::AUTOSPIN) &&
        engine.machine()->spinType == SpinType::NORMAL &&
        engine.machine()->NextToken() == SpinType::NONE) {
      if (ButtonAutoSpin* button = ButtonAutoSpin::Instance()) button->CancelAutoSpin();
    }
    co_await NextFrame();
  }
}
