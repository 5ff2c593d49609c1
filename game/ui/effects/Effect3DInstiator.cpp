/*
 * Makes an effect from a template on first use, shows and hides it with the component, and
 * registers an overlay with the SlotsEngine for as long as that is enabled. The effect is kept
 * between showings until DestroyEffect drops it.
 */
#include "game/ui/effects/Effect3DInstiator.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(Effect3DInstiator, Component)

void Effect3DInstiator::Describe(ClassTable<Effect3DInstiator>& t) {
  t.Field("effectTemplate", &Effect3DInstiator::effectTemplate, "template");
}

Object* Effect3DInstiator::effect3DInstance() {
  if (!effect_ && !effectTemplate.empty()) {
    effect_ = Template::Make(effectTemplate);
    if (effect_) OnInstantiatedEffect3D();
  }
  return effect_;
}

void Effect3DInstiator::OnEnabled() {
  if (Object* effect = effect3DInstance())
    effect->SetActive(true);
  else
    Log::Error(Str("Could not instantiate 3D effect (", Name(), ")"));
  SlotsEngine::Instance()->AddOverlay(overlayName());
}

void Effect3DInstiator::OnDisabled() {
  if (effect_) effect_->SetActive(false);
  CancelCalls();
  // IfMade avoids making an engine just to take an overlay off it.
  if (auto* engine = SlotsEngine::IfMade()) engine->RemoveOverlay(overlayName());
}

void Effect3DInstiator::DestroyEffect() {
  if (effect_) effect_->Destroy();
  effect_ = nullptr;
}
