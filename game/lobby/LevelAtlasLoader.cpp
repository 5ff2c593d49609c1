/*
 * Puts a level's own art behind the shared "machine" atlas, looking it up by levelName.
 */
#include "game/lobby/LevelAtlasLoader.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/lobby/LevelManager.h"
#include "runtime/Preferences.h"
#include "runtime/draw/Atlas.h"

bool LevelAtlasLoader::LoadAtlases(const LevelDefinition* level) {
  if (!level) {
    level = LevelManager::CurrentLevel();
    if (!level) return false;
    // Stored only when the level was not given but taken from LevelManager.
    Preferences::Set("amp_prop_lmp", level->levelName);
  }
  const Atlas* art = Atlas::Find("machines/" + level->levelName);
  // Runs before the check for missing art, so StandIn may be given null.
  if (Atlas* machine = Atlas::Find("machine")) machine->StandIn(art);
  if (!art) Log::Error(Str("Could not load atlas ", level->levelName));
  return art != nullptr;
}
