#include "game/reels/effects/ReelMeasures.h"

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/draw/Atlas.h"

ReelMeasures ReelMeasures::Now() {
  ReelsManager* reels = ReelsManager::Instance();
  if (!reels || reels->reels().empty()) return {};
  const MachineLook& look = MachineLook::Current();
  return {.symbol = {static_cast<float>(look.symbolWidth), static_cast<float>(look.symbolHeight)},
          .symbolScale = look.symbolScale,
          .column = look.gridColumnWidth,
          .spacing = look.symbolSpacing,
          .rows = PlayedMachine().numberOfRows};
}

bool ReelMeasures::HasOwnPicture(std::string_view sprite) {
  return Atlas::Find("machine")->Shown()->Has(sprite);
}
