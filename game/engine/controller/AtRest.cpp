#include "game/engine/controller/AtRest.h"

#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SlotsEngine.h"

namespace {

SpinType NextSpin() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  return engine && engine->machine() ? engine->machine()->NextToken() : SpinType::NONE;
}

}  // namespace

bool IsPlayAtRest() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  if (!GameLevelLoadLogic::InGame() || !engine || !engine->machine()) return true;
  return engine->IsIdle() && NextSpin() == SpinType::NONE && !AtRestSlots::IsPlayShown();
}

bool IsFeatureNext() { return NextSpin() == SpinType::FREESPIN || NextSpin() == SpinType::RESPIN; }
