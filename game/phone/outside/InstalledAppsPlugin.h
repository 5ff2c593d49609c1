#pragma once
// The maker's other games: which there are, as the server tells, and which of them are installed.
// Posts "OnInstalledAppsResponded" (data: "response") when the server has answered, or has failed
// to; until then the list is the one of the last time.
#include <map>
#include <string>
#include <vector>

#include "game/app/bus/Notice.h"
#include "game/app/data/JsonDictionary.h"

class InstalledAppsPlugin {
 public:
  static constexpr Notice<JsonDictionary> ON_INSTALLEDAPPS_RESPONDED{"OnInstalledAppsResponded",
                                                                     "response"};
  static constexpr const char* SAVE_GAME_NETWORK_KEY = "InstallApp_SavedGameNetwork";

  struct GameApp {
    std::string uniqueName, packageName, assetName;
    bool isInstalled = false;  // when UpdateInstalledApps last asked
    std::string IconFile() const { return "networkgameicon" + assetName; }  // for ImageRequest
    std::string IconUrl() const;
  };

  static void Init();  // once, however often it is called
  static std::vector<GameApp>& PackagesToCheck();
  static void UpdateInstalledApps();  // nothing before the server has answered
  static inline Json NetworkPromos;   // as they came

  static std::map<std::string, bool> GetInstalledApps(const std::vector<std::string>& packages);
  static bool IsInstalled(const std::string& package);
  static void OpenApp(const std::string& package, const std::string& referrerMarket);

 private:
  static std::vector<GameApp> defaultPackagesToUse();
  static void InitializeDefaultAppsToCheckFor();
  static void CreateGameAppFromNetwork(const Json& games);
  static void onNetworkResponse(const JsonDictionary& response);

  static inline std::vector<GameApp> appsToCheckForPlatform;
  static inline bool initialized = false, answered = false;
};
