#pragma once
// Takes what the server sends to be kept: the sections of the remote settings, which KnobsModel
// reads, and the data models of the variants that have some.
//
//   StorageManager::initialize(player, {}, {{"specials", ModelFactory::Make<SpecialsModel>}});
#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "game/storage/DataModels.h"

namespace ModelFactory {
using Kind = std::unique_ptr<DefaultModel> (*)(Json data);
template <class Model>
std::unique_ptr<DefaultModel> Make(Json data) {
  return std::make_unique<Model>(std::move(data));
}
}  // namespace ModelFactory

namespace StorageManager {
// Only these are ever stored, each as JSON text in the preference of its name.
inline constexpr std::array<std::string_view, 17> RequiredUpdatedKnobs = {
    "ad_display", "amplitude",  "facebook",         "features",    "free_time", "gameplay",
    "purchase",   "initial",    "installrecapture", "leaderboard", "perks",     "sales_logic",
    "seasonal",   "store_gift", "update_prompt",    "gdpr",        "economy"};

// Static models stay as they are built in. Dynamic ones are the server's to replace, and are saved
// to files after each answer.
using DataKeys = std::map<std::string, ModelFactory::Kind>;
void initialize(Player& player, const DataKeys& staticDataKeys, const DataKeys& dynamicDataTypes);
bool IsInitialized();
DefaultModel* getData(const std::string& dataKey);  // or none
void saveAllData();

Json EncodeInitialVersions();  // what this game can take, for the server to know
void OnDataUpdate(const JsonDictionary& response);
}  // namespace StorageManager
