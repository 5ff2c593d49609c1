#pragma once
#include "game/engine/controller/SlotsEngine.h"

// After a trigger the controller leaves autospin to the free spins. A feature that gave none starts
// this at the end of its spin.
inline Routine ResumeAutospin() {
  SlotsEngine& engine = *SlotsEngine::Instance();
  co_await Seconds(1);
  co_await Until([&engine] { return engine.GetOverlayCount() == 0; });
  if (!engine.IsIdle()) engine.PlayerPressSpinButton();
}
