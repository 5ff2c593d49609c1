#include "game/services/promotion/NetworkGames.h"

#include "core/Text.h"
#include "game/app/config/GameNames.h"
#include "game/phone/outside/InstalledAppsPlugin.h"
#include "runtime/draw/Atlas.h"

void NetworkGames::Open(const std::string& package, std::string_view campaign) {
  InstalledAppsPlugin::OpenApp(package, Str("utm_source=", campaign, CurrentGameName()));
}

std::string NetworkGames::Placeholder(const std::string& assetName) {
  std::string name = "game-" + assetName.substr(0, assetName.rfind('.'));
  return "promotion/" + (Atlas::Find("promotion")->Has(name) ? name : "coming-soon");
}
