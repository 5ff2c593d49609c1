#pragma once
// Takes what the server sends to be kept: the sections of the remote settings.
#include <array>
#include <string_view>

#include "game/app/data/JsonDictionary.h"

namespace StorageManager {
// Only these are ever stored, each as JSON text in the preference of its name.
inline constexpr std::array<std::string_view, 17> RequiredUpdatedKnobs = {
    "ad_display", "amplitude",  "facebook",         "features",    "free_time", "gameplay",
    "purchase",   "initial",    "installrecapture", "leaderboard", "perks",     "sales_logic",
    "seasonal",   "store_gift", "update_prompt",    "gdpr",        "economy"};

Json EncodeInitialVersions();  // what this game can take, for the server to know
void OnDataUpdate(const JsonDictionary& response);
}  // namespace StorageManager
