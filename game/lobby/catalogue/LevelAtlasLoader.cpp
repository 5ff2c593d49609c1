#include "game/lobby/catalogue/LevelAtlasLoader.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/SlotsResources.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "runtime/Preferences.h"
#include "runtime/draw/Art.h"
#include "runtime/draw/Atlas.h"

void LevelAtlasLoader::LoadAtlases(const LevelDefinition* level) {
  if (!level) {
    level = LevelManager::CurrentLevel();
    if (!level) return;
    Preferences::Set("amp_prop_lmp", level->levelName);
  }
  const Atlas* art = Atlas::Find("machines/" + level->levelName);
  if (Atlas* machine = Atlas::Find("machine")) machine->StandIn(art);
  if (!art) return Log::Error(Str("Could not load atlas ", level->levelName));
  // What isn't in the cache yet is drawn while the curtain is down.
  std::vector<std::string> pictures{art->Name()};
  for (const std::string& symbol : art->Names()) {
    if (symbol.size() != 2) continue;
    for (const char* variant : {" BLUR", "-symbol-glow"}) {
      pictures.push_back(Str(art->Name(), "/", symbol, variant));
    }
  }
  Art::PrepareLater(pictures);
}

bool LevelAtlasLoader::HasPicture(std::string_view name) {
  return static_cast<bool>(SlotsResources::LoadPicture(name));
}
