/*
 * Turns a machine's sounds.json into look-up tables: clips and lists of clips by sound type, and
 * clips and groups by free name. Load fills a set in layers, each overwriting the one before, and
 * hands it out as const, so later calls only read. A key that is absent gives an empty value,
 * which callers test for in order to fall back on another set.
 */
#include "game/reels/sound/MachineSoundSet.h"

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "runtime/Resources.h"
#include "runtime/sound/Sound.h"

namespace {

template <class Map>
const auto& Find(const Map& map, std::string_view key) {
  // The result is a reference, so a miss needs an empty value that outlives the call.
  static const typename Map::mapped_type none;
  auto found = map.find(key);
  return found == map.end() ? none : found->second;
}

std::vector<std::string> Texts(const Json& list) {
  std::vector<std::string> texts;
  for (const Json& item : list.Items()) texts.push_back(item.AsText());
  return texts;
}

}  // namespace

std::shared_ptr<const MachineSoundSet> MachineSoundSet::Load(std::string_view name) {
  std::string file = name == "Default" ? "reels/sounds.json" : MachineFolder(name) + "/sounds.json";
  const LevelDefinition* level = LevelManager::CurrentLevel();
  // Only the level now open can count as downloadable; a machine type or "Default" is asked for
  // with false unless it bears that level's name.
  bool downloadable = level && level->levelName == name && level->downloadOnly;
  Json json = LevelAtlasLoader::LoadMachineSoundSetFromBundle(Str(name), downloadable);
  // The bundle goes first and the file is read only when the bundle gave no map. With neither, the
  // caller gets null.
  if (!json.IsMap() && Resources::FindFile(file)) json = Resources::ReadJson(file);
  if (!json.IsMap()) return nullptr;
  auto set = std::make_shared<MachineSoundSet>();
  // The order decides who wins: mood, then theme, then the keys below. With the mood "frost",
  // backgroundMusic is first music/moods/frost, then the machine's theme if that exists, then
  // whatever a "backgroundMusic" key says.
  if (json.Has("mood")) set->TakeMood(json["mood"].AsText());
  set->TakeTheme(name);
  // Maps are skipped here, which covers "sounds" and "groups"; both are read after the loop.
  // Another key that is no sound type is logged and dropped, and the rest of the set still loads.
  for (const auto& [key, value] : json.Entries()) {
    if (key == "loopSpinningSounds")
      set->loopSpinningSounds = value.AsBool();
    else if (key == "mood" || value.IsMap())
      continue;
    else if (!ParseEnum<MachineSoundNormalType>(key))
      Log::Error(Str("The sounds of ", name, ": \"", key, "\" belongs below \"sounds\""));
    else if (value.IsText())
      set->types_[key] = value.AsText();
    else if (value.IsList())
      set->typeLists_[key] = Texts(value);
  }
  for (const auto& [key, value] : json["sounds"].Entries()) set->sounds_[key] = value.AsText();
  for (const auto& [key, value] : json["groups"].Entries()) set->groups_[key] = Texts(value);
  return set;
}

void MachineSoundSet::TakeMood(const std::string& mood) {
  std::string sounds = Str("moods/", mood, "/");
  types_["backgroundMusic"] = Str("music/moods/", mood);
  types_["spinButtonSound"] = sounds + "start";
  types_["reelStopSound"] = sounds + "stop";
  types_["wildSoundOverride"] = sounds + "wild";
  typeLists_["spinningSounds"] = {sounds + "spin"};
  // A mood's spin sound is meant to loop; a "loopSpinningSounds" key of false still overrules
  // this, as it is read later.
  loopSpinningSounds = true;
}

void MachineSoundSet::TakeTheme(std::string_view machine) {
  std::string theme = Str("music/", MachineFolder(machine), "/theme");
  std::string encore = theme + "!";
  // Set only when the piece exists, so that a mood's music isn't replaced by a name with nothing
  // behind it.
  if (Sound::Exists(theme)) types_["backgroundMusic"] = theme;
  if (Sound::Exists(encore)) types_["freeSpinsMusic"] = encore;
}

const std::string& MachineSoundSet::GetClip(MachineSoundNormalType type) const {
  return Find(types_, EnumName(type));
}
const std::string& MachineSoundSet::GetClip(std::string_view name) const {
  return Find(sounds_, name);
}
const std::vector<std::string>& MachineSoundSet::GetClips(MachineSoundNormalType type) const {
  return Find(typeLists_, EnumName(type));
}
const std::vector<std::string>& MachineSoundSet::GetClips(std::string_view group) const {
  return Find(groups_, group);
}

// Single clips come first, then the lists, each map in the order of its keys. A clip named under
// several keys appears several times.
std::vector<std::string> MachineSoundSet::AllClips() const {
  std::vector<std::string> clips;
  for (const auto* map : {&types_, &sounds_}) {
    for (const auto& [key, clip] : *map) clips.push_back(clip);
  }
  for (const auto* map : {&typeLists_, &groups_}) {
    for (const auto& [key, list] : *map) clips.insert(clips.end(), list.begin(), list.end());
  }
  return clips;
}
