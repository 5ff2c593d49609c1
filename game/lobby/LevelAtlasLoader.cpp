#include "game/lobby/LevelAtlasLoader.h"

#include <array>

#include "core/Log.h"
#include "core/Text.h"
#include "game/lobby/LevelManager.h"
#include "runtime/Preferences.h"
#include "runtime/draw/Atlas.h"

static constexpr std::array kAtlases = {"symbols",         "symbols_extra_2", "symbols_extra_3",
                                        "symbols_extra_4", "symbols_extra_5", "symbols_extra_6"};

bool LevelAtlasLoader::LoadAtlases(const LevelDefinition* level) {
  if (!level) {
    level = LevelManager::CurrentLevel();
    if (!level) return false;
    Preferences::Set("amp_prop_lmp", level->levelName);
  }
  ClearReplacementAtlases();
  for (const char* name : kAtlases) {
    Atlas* reference = Atlas::Find(name);
    if (reference) reference->StandIn(Atlas::Find(Str("machines/", level->levelName, "_", name)));
  }
  const Atlas* symbols = ReelSymbolAtlases::symbolsAtlas();
  if (symbols && symbols->Shown() != symbols) return true;
  Log::Error(Str("Could not load atlas ", level->levelName, "_symbols"));
  return false;
}

void LevelAtlasLoader::ClearReplacementAtlases() {
  for (const char* name : kAtlases) {
    if (Atlas* reference = Atlas::Find(name)) reference->StandIn(nullptr);
  }
}

Atlas* ReelSymbolAtlases::symbolsAtlas() { return Atlas::Find(kAtlases[0]); }

bool ReelSymbolAtlases::ContainsSymbol(const Atlas* atlas, std::string_view symbol) {
  return atlas && atlas->Shown() != atlas && !symbol.empty() && atlas->Has(symbol);
}

Atlas* ReelSymbolAtlases::CorrectAtlas(std::string_view symbol) {
  if (symbol == "js" || symbol == "jm" || symbol == "je") {
    // Jackpots look the same everywhere, in the shape of the machine's symbols.
    const LevelDefinition* level = LevelManager::CurrentLevel();
    const char* size = "250x200_Vid";
    if (level && level->symbolWidth == 200) {
      size = level->symbolHeight == 200 ? "200x200" : "200x150";
    } else if (level && level->usesMechanicalReels) {
      size = "250x200_Mec";
    }
    Atlas* jackpots = Atlas::Find(Str("jackpots/", size));
    return jackpots ? jackpots : Atlas::Find("jackpots/200x200");
  }
  for (const char* name : kAtlases) {
    Atlas* atlas = Atlas::Find(name);
    if (ContainsSymbol(atlas, symbol)) return atlas;
  }
  return symbolsAtlas();
}
