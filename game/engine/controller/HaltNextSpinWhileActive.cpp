#include "game/engine/controller/HaltNextSpinWhileActive.h"

#include "game/engine/controller/SlotsEngine.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(HaltNextSpinWhileActive, Component)

static constexpr const char* kOverlay = "HaltNextSpinWhileActive";

void HaltNextSpinWhileActive::OnEnabled() {
  if (auto* engine = SlotsEngine::Instance()) engine->AddOverlay(kOverlay);
}
void HaltNextSpinWhileActive::OnDisabled() {
  if (auto* engine = SlotsEngine::Instance()) engine->RemoveOverlay(kOverlay);
}
