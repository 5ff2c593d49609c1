#include "game/player/QReelsDataHandler.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/storage/DataStoring.h"
#include "runtime/Preferences.h"

namespace QReelsDataHandler {
namespace {

constexpr const char* kNewLocationsKey = "player_newlyUnlockedLocations";
constexpr int kLocationPrice = 2500;
constexpr int kLastLevelWithLocations = 46;

bool IsMirelane() { return GlobalGameNames::currentGame == GlobalGameNames::GameNames::Mirelane; }

void KeepNewLocations(const std::vector<std::string>& locations) {
  Preferences::Set(kNewLocationsKey, Json(Json::List(locations.begin(), locations.end())).Write());
}

}  // namespace

std::vector<Tournament> tournaments() {
  const std::string path = AppConfigs::Get().appConfig.ResourcesDataPath + "/tournaments";
  const Json file = DataStoring::LoadFromResources(path);
  if (file.IsNone()) Log::Error("could not parse tournaments definition " + path);
  std::vector<Tournament> all;
  for (const Json& entry : file["tournaments"].Items()) {
    int ofRank = Game::getTournamentExp(entry["rank"].AsInt()).Truncate().ToInt();
    all.push_back({entry["name"].AsText(), entry["fee"].AsText(), entry["icon"].AsText(),
                   static_cast<int>(all.size()) + 1, entry["exp"].AsInt(ofRank)});
  }
  return all;
}

std::string getPlayerVirtualCurrencies() {
  const Player& player = Player::Instance();
  return Str("C=", player.credits(), IsMirelane() ? Str(" K= ", player.properties.keys) : "");
}

std::vector<std::string> newlyUnlockedLocations() {
  return TextForm<JsonList<std::string>>::Read(Preferences::GetText(kNewLocationsKey))
      .value_or(JsonList<std::string>());
}

void AddNewlyUnlockedLocations(const std::string& location) {
  std::vector<std::string> locations = newlyUnlockedLocations();
  if (!std::ranges::count(locations, location)) locations.push_back(location);
  KeepNewLocations(locations);
}

void RemoveNewlyUnlockedLocation(const std::string& location) {
  std::vector<std::string> locations = newlyUnlockedLocations();
  std::erase(locations, location);
  KeepNewLocations(locations);
}

void ClearNewlyUnlockedLocations() { KeepNewLocations({}); }

bool isLocationPurchased(const std::string& location) {
  return std::ranges::count(Player::Instance().properties.locations, location) > 0;
}

bool PurchaseLocation(const std::string& location) {
  if (isLocationPurchased(location)) return true;
  Player& player = Player::Instance();
  if (location.empty() || player.credits() < kLocationPrice) return false;
  player.AddCredits(-kLocationPrice);
  player.properties.locations.push_back(location);
  player.SaveState(true);
  return true;
}

bool IsLocationUnlocked(const std::string&) {
  return GlobalGameNames::currentGame == GlobalGameNames::GameNames::Harrowgate;
}

std::string GetLocationUnlockedByLevel(int playerLevel) {
  return MachineSlots::unlockedAt(playerLevel);
}

std::string IsNewMachineUnlocked(int playerLevel) {
  if (!IsMirelane()) return "";
  if (Player::Instance().level() > kLastLevelWithLocations) {
    Log::Warning(
        "Over level 46. Disabled the 'new locations' level unlocking, until we are ready to "
        "release them");
    return "";
  }
  std::string location = GetLocationUnlockedByLevel(playerLevel);
  return isLocationPurchased(location) ? "" : location;
}

}  // namespace QReelsDataHandler
