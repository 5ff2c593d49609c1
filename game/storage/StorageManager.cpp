/*
 * Keeps what the server sends: sections of knobs become JSON text in the preferences, and dynamic
 * models are updated and then saved to files under their keys. initialize fills the two maps and
 * the player pointer that the other functions share. OnDataUpdate then works in a fixed order: the
 * knobs, the models, their hook with the player, the files.
 */
#include "game/storage/StorageManager.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/storage/DataStoring.h"
#include "game/storage/KnobsModel.h"
#include "runtime/Preferences.h"

namespace StorageManager {
namespace {

using Models = std::map<std::string, std::unique_ptr<DefaultModel>>;
// The maps own the models, so a pointer from getData lasts only until initialize runs again.
Models staticModels, dynamicModels;
Player* playerOfModels = nullptr;

// With a folder "data", the key "specials" is loaded from "data/specials"; without one, from
// "specials".
Models Load(const DataKeys& keys) {
  const std::string& folder = AppConfigs::Get().appConfig.ResourcesDataPath;
  Models models;
  for (const auto& [key, make] : keys) {
    models[key] = make(DataStoring::LoadFromResources(folder.empty() ? key : folder + "/" + key));
  }
  return models;
}

// As people write them, too: "1,000", "(5)".
bool ReadsAsNumber(const std::string& text) {
  // A digit is required because "-" or "." would pass the second test alone. "12 coins" fails at
  // its "c", while "1e5" passes.
  return std::ranges::any_of(text, IsDigit) &&
         text.find_first_not_of("0123456789.,+-()$eE ") == text.npos;
}

// Flags and numbers are also sent as texts.
bool CanReplace(const Json& value, const Json& builtIn) {
  // Lists and groups must match in kind, since readers walk into them; a text can't stand in for
  // either.
  if (builtIn.IsMap() || builtIn.IsList()) return value.GetKind() == builtIn.GetKind();
  if (builtIn.IsText()) return true;  // it may stand for anything
  return (ParseBool(builtIn.AsText()) && ParseBool(value.AsText())) ||
         (builtIn.IsNumber() && ReadsAsNumber(value.AsText()));
}

// Where the game ships with a number, a flag, a list or a group, nothing else can take its place:
// the value in force stays.
Json WithoutMalformed(Json sent, const Json& builtIn, const Json& inForce) {
  // Lists and single values come back as they are; only the entries of a group are checked, level
  // by level.
  if (!sent.IsMap()) return sent;
  for (auto& [key, value] : sent.EditEntries()) {
    // A null, or a key that has no built-in value to compare with, goes through unchecked.
    if (value.IsNone() || builtIn[key].IsNone()) continue;
    if (CanReplace(value, builtIn[key])) {
      value = WithoutMalformed(value, builtIn[key], inForce[key]);
    } else {
      Log::Warning(
          Str("The server's knob \"", key, "\" is refused: ", value.Write().substr(0, 80)));
      // With 5 built in and 7 in force, a sent "abc" becomes 7; with nothing in force it becomes
      // 5.
      value = inForce[key].IsNone() ? builtIn[key] : inForce[key];
    }
  }
  return sent;
}

// A section that can't be one leaves the last in force.
void ParseSpecialKnobs(const Json& knobs) {
  constexpr std::size_t kLongestSection = 64 << 10;
  if (!knobs.IsNone() && !knobs.IsMap()) return Log::Warning("The server's knobs are no object");
  for (std::string_view section : RequiredUpdatedKnobs) {
    const Json* sent = knobs.Find(section);
    // A section that wasn't sent keeps what is stored.
    if (!sent) continue;
    std::string text = sent->Write();
    // A null section counts as withdrawn and overwrites the stored one.
    bool isWithdrawn = sent->IsNone();
    if ((sent->IsMap() || isWithdrawn) && text.size() <= kLongestSection) {
      const JsonDictionary builtIn = KnobsModel::BuiltInSection(section),
                           inForce = KnobsModel::Section(section);
      Preferences::Set(section,
                       WithoutMalformed(*sent, builtIn.getData(), inForce.getData()).Write());
    } else {
      Log::Warning(Str("The server's knobs \"", section, "\" are refused: ", text.substr(0, 80)));
    }
  }
}

// The pointer is followed only when there are models, and initialize sets it before loading them.
void PostPlayerCreation() {
  for (const auto& [key, model] : dynamicModels) model->PostPlayerCreation(*playerOfModels);
}

}  // namespace

void initialize(Player& player, const DataKeys& staticDataKeys, const DataKeys& dynamicDataTypes) {
  playerOfModels = &player;
  staticModels = Load(staticDataKeys);
  dynamicModels = Load(dynamicDataTypes);
  // Without the directory, each dynamic model's built-in data is written out first; a failed save
  // falls back to a base file.
  if (!DataStoring::MainDirectoryExists()) {
    DataStoring::CreateBaseDirectory();
    for (const auto& [key, model] : dynamicModels) {
      if (!DataStoring::SaveData(model->getPersistentData(), key)) DataStoring::CreateBaseFile(key);
    }
  }
  PostPlayerCreation();
}

bool IsInitialized() { return playerOfModels != nullptr; }

DefaultModel* getData(const std::string& dataKey) {
  // A key in both maps gives the dynamic model.
  for (const Models* models : {&dynamicModels, &staticModels}) {
    if (auto found = models->find(dataKey); found != models->end()) return found->second.get();
  }
  return nullptr;
}

void saveAllData() {
  for (const auto& [key, model] : dynamicModels) {
    DataStoring::SaveData(model->getPersistentData(), key);
  }
}

Json EncodeInitialVersions() {
  Json versions;
  for (const auto& [key, model] : dynamicModels) versions.Set(key, "1");
  versions.Set("knobs", "1");
  return versions;
}

void OnDataUpdate(const JsonDictionary& response) {
  const Json &meta = response.getData()["meta"], &data = response.getData()["data"];
  // Without versions the whole answer is ignored, its knobs too.
  if (!meta.Has("versions")) return;
  ParseSpecialKnobs(data["knobs"]);
  for (const auto& [key, model] : dynamicModels) {
    const Json& sent = data[key];
    std::optional<int> version = ParseInt(meta["versions"][key].AsText());
    // A model needs both its data and a version that reads as a whole number.
    if (sent.IsNone() || !version) continue;
    // A bare list [1, 2] for "specials" arrives as {"specials": [1, 2]}, so that update gets a
    // group either way.
    model->update(sent.IsMap() ? sent : Json::MakeMap({{key, sent}}), *version);
  }
  // Runs for all dynamic models, updated or not, and before the save so that its changes reach the
  // files.
  PostPlayerCreation();
  saveAllData();
}

}  // namespace StorageManager
