#pragma once
// For windows that come up unasked, and must interrupt neither a spin nor a feature:
//
//   co_await Until(IsPlayAtRest);
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SlotsEngine.h"

inline bool IsPlayAtRest() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  if (!GameLevelLoadLogic::InGame() || !engine || !engine->machine()) return true;
  return engine->IsIdle() && engine->machine()->NextToken() == SpinType::NONE;
}
