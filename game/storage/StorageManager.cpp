#include "game/storage/StorageManager.h"

#include "runtime/Preferences.h"

Json StorageManager::EncodeInitialVersions() { return Json::MakeMap({{"knobs", "1"}}); }

void StorageManager::OnDataUpdate(const JsonDictionary& response) {
  const Json& answer = response.getData();
  if (!answer["meta"].Has("versions")) return;
  const Json& knobs = answer["data"]["knobs"];
  for (std::string_view section : RequiredUpdatedKnobs) {
    if (const Json* sent = knobs.Find(section)) Preferences::Set(section, sent->Write());
  }
}
