#include "game/storage/StorageManager.h"

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/storage/DataStoring.h"
#include "runtime/Preferences.h"

namespace StorageManager {
namespace {

using Models = std::map<std::string, std::unique_ptr<DefaultModel>>;
Models staticModels, dynamicModels;
Player* playerOfModels = nullptr;

Models Load(const DataKeys& keys) {
  const std::string& folder = AppConfigs::Get().appConfig.ResourcesDataPath;
  Models models;
  for (const auto& [key, make] : keys) {
    models[key] = make(DataStoring::LoadFromResources(folder.empty() ? key : folder + "/" + key));
  }
  return models;
}

void PostPlayerCreation() {
  for (const auto& [key, model] : dynamicModels) model->PostPlayerCreation(*playerOfModels);
}

}  // namespace

void initialize(Player& player, const DataKeys& staticDataKeys, const DataKeys& dynamicDataTypes) {
  playerOfModels = &player;
  staticModels = Load(staticDataKeys);
  dynamicModels = Load(dynamicDataTypes);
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
  if (!meta.Has("versions")) return;
  for (std::string_view section : RequiredUpdatedKnobs) {
    if (const Json* sent = data["knobs"].Find(section)) Preferences::Set(section, sent->Write());
  }
  for (const auto& [key, model] : dynamicModels) {
    const Json& sent = data[key];
    std::optional<int> version = ParseInt(meta["versions"][key].AsText());
    if (sent.IsNone() || !version) continue;
    model->update(sent.IsMap() ? sent : Json::MakeMap({{key, sent}}), *version);
  }
  PostPlayerCreation();
  saveAllData();
}

}  // namespace StorageManager
