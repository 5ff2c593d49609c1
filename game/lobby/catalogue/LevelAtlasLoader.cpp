#include "game/lobby/catalogue/LevelAtlasLoader.h"

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/SlotsResources.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/net/LoadRemoteAsset.h"
#include "runtime/Preferences.h"
#include "runtime/draw/Art.h"
#include "runtime/draw/Atlas.h"

void LevelAtlasLoader::LoadAtlases(const LevelDefinition* level) {
  if (!level) {
    level = LevelManager::CurrentLevel();
    if (!level) return;
    Preferences::Set("amp_prop_lmp", level->levelName);
  }
  const Atlas* art = Atlas::Find(MachineFolder(level->levelName));
  if (Atlas* machine = Atlas::Find("machine")) machine->StandIn(art);
  if (!art) return Log::Error(Str("Could not load atlas ", level->levelName));
  // What isn't in the cache yet is drawn while the curtain is down.
  Art::PrepareLater({art->Name()});
}

void LevelAtlasLoader::PrepareSpins() {
  const LevelDefinition* level = LevelManager::CurrentLevel();
  const Atlas* art = level ? Atlas::Find(MachineFolder(level->levelName)) : nullptr;
  if (!art) return;
  std::vector<std::string> pictures;
  for (const std::string& symbol : art->Names()) {
    if (symbol.size() != 2) continue;
    for (const char* variant : {"", " BLUR", "-symbol-glow"}) {
      pictures.push_back(Str(art->Name(), "/", symbol, variant));
    }
  }
  Art::PrepareLater(pictures);
}

bool LevelAtlasLoader::HasPicture(std::string_view name) {
  return static_cast<bool>(SlotsResources::LoadPicture(name));
}

// --- of a downloaded machine

static const ContentBundle* MachineBundle(const std::string& name, bool downloadable) {
  if (!downloadable) return nullptr;
  const ContentBundle* bundle = LoadRemoteAsset::GetBundle(name);
  if (!bundle)
    Log::Info(Str("LoadTextureFromBundle ", name, " stopped because asset bundle is null."));
  return bundle;
}

static Json JsonOfBundle(const std::string& name, std::string_view asset, bool downloadable) {
  const ContentBundle* bundle = MachineBundle(name, downloadable);
  auto text = bundle ? bundle->GetText(Str(asset, ".json")) : std::nullopt;
  return text ? Json::Parse(*text) : Json();
}

Picture LevelAtlasLoader::LoadTextureFromBundle(const std::string& bundle, std::string_view texture,
                                                bool downloadable) {
  const std::string path = Str(MachineFolder(bundle), "/", texture);
  if (Picture own = SlotsResources::LoadPicture(path)) return own;
  const ContentBundle* content = MachineBundle(bundle, downloadable);
  return content ? content->GetPicture(Str(texture.substr(texture.rfind('/') + 1))) : Picture();
}

Json LevelAtlasLoader::LoadSymbolDefininationFromBundle(const std::string& bundle,
                                                        std::string_view definition,
                                                        bool downloadable) {
  return JsonOfBundle(bundle, definition, downloadable);
}

Json LevelAtlasLoader::LoadMachineSoundSetFromBundle(const std::string& bundle, bool downloadable) {
  return JsonOfBundle(bundle, "ReelSoundSet_" + bundle, downloadable);
}
