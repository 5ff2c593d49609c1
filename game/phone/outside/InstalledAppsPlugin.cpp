/*
 * Keeps the list of the maker's other games and finds out which are installed. Init first fills
 * the list from the one saved last time, or from built-in defaults, and then asks the server. An
 * accepted answer replaces the list, is saved for the next start and has its icons fetched.
 * PackagesToCheck, UpdateInstalledApps and OpenApp call Init themselves, so no caller has to do it
 * first.
 */
#include "game/phone/outside/InstalledAppsPlugin.h"

#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "core/Url.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/net/ImageRequest.h"
#include "game/net/JsonApiRequester.h"
#include "platform/Device.h"
#include "platform/plugins/OtherApps.h"
#include "runtime/Preferences.h"

std::string InstalledAppsPlugin::GameApp::IconUrl() const {
  return Str(JsonApiRequester::Instance().ServerURL(), "/content/network_games/",
             Url::Encode(assetName));
}

void InstalledAppsPlugin::Init() {
  // The flag is set before the work starts, so the server is asked only once, even if that request
  // fails.
  if (std::exchange(initialized, true)) return;
  // The list is filled before the request goes out, so callers have one to use while the answer is
  // awaited.
  InitializeDefaultAppsToCheckFor();
  JsonApiRequester::Instance().DoGet(
      "/api/network_games",
      [](const std::string&, const JsonDictionary& response) { onNetworkResponse(response); },
      {.parameters = {{"platform", Device::PlatformLetter()}}});
}

std::vector<InstalledAppsPlugin::GameApp> InstalledAppsPlugin::defaultPackagesToUse() {
  std::vector<GameApp> games;
  for (const char* name : {"Pellwick", "Twinvale", "Auremont", "Lindqvast", "Hollowmere",
                           "Ferrowind", "Emberlis", "Cindervane", "Kellamount", "Larkholm"}) {
    // A game named "Abc" would get the package "com.abc.slots" and the icon "abc.png".
    const std::string id = ToLower(name);
    games.push_back(
        {.uniqueName = name, .packageName = Str("com.", id, ".slots"), .assetName = id + ".png"});
  }
  return games;
}

void InstalledAppsPlugin::InitializeDefaultAppsToCheckFor() {
  CreateGameAppFromNetwork(Json::Parse(Preferences::GetText(SAVE_GAME_NETWORK_KEY)));
  // The defaults step in when nothing usable was saved, and also when the server's last list was
  // empty. Their icons aren't requested here.
  if (appsToCheckForPlatform.empty()) appsToCheckForPlatform = defaultPackagesToUse();
}

void InstalledAppsPlugin::CreateGameAppFromNetwork(const Json& games) {
  appsToCheckForPlatform.clear();
  for (const Json& game : games.Items()) {
    GameApp app{.uniqueName = game["name"].AsText(),
                .packageName = std::string(Trim(game["package_name"].AsText())),
                .assetName = game["asset"].AsText()};
    // A game without an icon is still listed. The picture itself isn't needed here, so the
    // callback is empty.
    if (!app.assetName.empty()) {
      ImageRequest::Start(app.IconUrl(), app.IconFile(), [](const std::string&, Picture) {},
                          {.showErrors = false, .cached = false});
    }
    appsToCheckForPlatform.push_back(std::move(app));
  }
}

void InstalledAppsPlugin::onNetworkResponse(const JsonDictionary& response) {
  constexpr std::size_t kMostGames = 100;  // each has its icon fetched
  // Set before the answer is judged: after a failure too, UpdateInstalledApps may go on with the
  // list at hand.
  answered = true;
  const Json& answer = response.getData();
  // A list of 100 passes, while one of 101 is refused whole, leaving both the saved and the
  // current list as they were.
  if (const Json& games = answer["network_games"]; games.IsList() && games.Size() <= kMostGames) {
    Preferences::Set(SAVE_GAME_NETWORK_KEY, games.Write());
    Preferences::Save();
    CreateGameAppFromNetwork(games);
    if (answer.Has("network_promos")) NetworkPromos = answer["network_promos"];
  } else if (!response.IsNone()) {
    // Only an answer that did arrive is worth the warning; a request that brought none passes
    // quietly.
    Log::Warning("The server's list of games is refused");
  }
  // Posted last, so that listeners already find the new list and promotions.
  NotificationCenter::PostNotification(nullptr, ON_INSTALLEDAPPS_RESPONDED, response);
}

std::vector<InstalledAppsPlugin::GameApp>& InstalledAppsPlugin::PackagesToCheck() {
  Init();
  // This is the live list, not a copy. An accepted answer clears and refills it, so pointers to
  // its elements mustn't be kept.
  return appsToCheckForPlatform;
}

void InstalledAppsPlugin::UpdateInstalledApps() {
  Init();
  // An answer rebuilds the entries with isInstalled false, so marks made before it would be lost.
  if (!answered) return;
  for (GameApp& app : appsToCheckForPlatform) app.isInstalled = IsInstalled(app.packageName);
}

std::map<std::string, bool> InstalledAppsPlugin::GetInstalledApps(
    const std::vector<std::string>& packages) {
  std::map<std::string, bool> installed;
  for (const std::string& package : packages) installed[package] = IsInstalled(package);
  return installed;
}

bool InstalledAppsPlugin::IsInstalled(const std::string& package) {
  return !package.empty() && OtherApps::IsInstalled(package);
}

void InstalledAppsPlugin::OpenApp(const std::string& package, const std::string& referrerMarket) {
  Init();
  OtherApps::Open(package, referrerMarket);
}
