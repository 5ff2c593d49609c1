/*
 * Builds the copies of a reel effect from its template and puts them on this layer. The first copy
 * decides how many there are: the loop starts with a count of one, which that copy's
 * instanceOptions may raise.
 */
#include "game/reels/effects/ReelFXPanel.h"

#include "core/Text.h"
#include "game/reels/layout/ReelViewport.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(ReelFXPanel, Component)

void ReelFXPanel::Describe(ClassTable<ReelFXPanel>& t) {
  t.Field("reelsCamera", &ReelFXPanel::reelsCamera);
}

std::vector<Ref<ReelFXType>> ReelFXPanel::AddReelFX(const std::string& path, int reels) {
  constexpr int kFullSymbols = 15;
  std::vector<Ref<ReelFXType>> made;
  for (int i = 0, count = 1; i < count; ++i) {
    Object* object = Template::MakeLoose(path);
    auto* effect = object ? object->Get<ReelFXType>() : nullptr;
    if (!effect) {
      if (object) object->Destroy();
      break;
    }
    // On a machine with 5 reels this gives copies 0 to 4; any other option but FullSymbols stays
    // at one.
    if (effect->instanceOptions == ReelFXInstances::PerReelMulti) count = reels;
    if (effect->instanceOptions == ReelFXInstances::FullSymbols) count = kFullSymbols;
    object->SetName(Str(object->Name(), " ", i));
    effect->reelNumber = i;
    effect->reelsCamera = reelsCamera;
    if (effect->panel == ReelFXLayer::MainGameUI) {
      if (effect->scaleToReelDifference) object->Add<ScaleToReelDifference>();
      if (effect->positionToReelDifference) object->Add<PositionToReelDifference>();
    }
    // Reel number and camera are set before this, because an effect positions itself by them when
    // it is enabled.
    object->SetActive(effect->activeOnStart);
    object->SetParent(Owner());
    made.emplace_back(effect);
  }
  return made;
}
