#include "game/lobby/behaviours/UISavedLayoutTransformBasedOnReelSet.h"

#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

using ReelSetLayout = UISavedLayoutTransformBasedOnReelSet;

REGISTER_COMPONENT(UISavedLayoutTransformBasedOnReelSet, UISavedLayout)
void ReelSetLayout::Describe(ClassTable<ReelSetLayout>& t) {
  t.Field("additionalLayouts", &ReelSetLayout::additionalLayouts);
  t.Field("defaultLayout", &ReelSetLayout::defaultLayout);
}

void ReelSetLayout::OnCreated() {
  current_ = defaultLayout;
  if (const MachineFront* machine = SlotsEngine::Instance()->machine())
    currentMachineType = machine->type;
}

void ReelSetLayout::Reposition(UISavedLayoutType type) {
  if (!GameLevelLoadLogic::InGame()) return;
  current_ = defaultLayout;
  for (const auto& [machineType, landscape, portrait] : additionalLayouts) {
    if (machineType != LevelManager::CurrentLevel()->machineType) continue;
    current_ = type == UISavedLayoutType::Portrait ? portrait : landscape;
  }
  current_.ApplyTo(Owner());
}

void ReelSetLayout::TweenToNormal(bool state, float duration, Ease ease) {
  if (currentMachineType != LevelManager::CurrentLevel()->machineType) return;
  const LocalPose& to = state ? defaultLayout : current_;
  TweenPosition::Begin(Owner(), duration, to.position)->ease = ease;
  TweenScale::Begin(Owner(), duration, to.scale)->ease = ease;
}

void ReelSetLayout::TweenAllToNormal(bool state, float duration, Ease ease) {
  for (auto* layout : Scenes::FindAll<ReelSetLayout>())
    layout->TweenToNormal(state, duration, ease);
}
