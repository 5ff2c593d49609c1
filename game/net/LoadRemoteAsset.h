#pragma once
// Fetches content bundles, one after the other, and keeps them on this machine. Built-in ones, and
// those that are here already, need no network.
//
// While a bundle comes it posts kAssetLoadingProgress with "machineName" (the bundle's name) and
// "progress" from 0 to 1, then "completed" or "error".
#include <deque>
#include <functional>
#include <map>
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "core/Slot.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/net/ContentBundle.h"

NAMED_ENUM(RemoteAssetType, VERSION, PAYTABLELINE, FEATURE)  // machines, their lines, features

class LoadRemoteAsset : public SelfGeneratingSingleton<LoadRemoteAsset> {
 public:
  // Every caller hears once, unless the owner is gone; none after a failure.
  using Callback = std::function<void(const ContentBundle* bundle)>;
  static void DownloadBundle(const std::string& name, int version, RemoteAssetType type,
                             const Living* owner, Callback callback);
  // The same from a folder of its own on the content server, as events have it. The player is
  // not told when that fails.
  static void DownloadResource(const std::string& path, const std::string& name, int version,
                               const Living* owner, Callback callback);

  static bool IsDownloading(const std::string& name);              // or waiting for its turn
  static const ContentBundle* GetBundle(const std::string& name);  // of this session, or none
  static bool AssetLoaded(const std::string& name, int version, RemoteAssetType type);
  // At once, if it is built in or was fetched before; else none.
  static const ContentBundle* LoadKept(const std::string& name, int version, RemoteAssetType type);
  static std::string GetMetaInfo(const std::string& name);  // of a loaded one, if it has any
  // A newer version of the content makes what was kept worthless: it is fetched again.
  static void UpdateCurrentVersion(int version);
  // A machine comes in the version that the catalogue names by now. False for other bundles.
  static inline constinit Slot<bool(const std::string& name)> FetchMachine;

  void OnCreated() override { Owner()->KeepAcrossLoads(); }

 private:
  struct Request {
    std::string name, folder;  // on the content server, and below the folder of kept ones
    bool isQuiet;              // neither remembered nor complained of
    Signal<const ContentBundle*> waiting;
  };
  static std::string FolderOf(const std::string& name, int version, RemoteAssetType type);
  static void Ask(const std::string& name, const std::string& folder, bool isQuiet,
                  const Living* owner, Callback callback);
  Routine Work();
  Routine Fetch(std::string name, std::string folder, bool isQuiet);

  std::map<std::string, ContentBundle> loadedBundles_;
  std::deque<Request> requests_;  // the first is on its way
  RoutineHandle working_;
};

// "machineName", and "progress" (float), "completed" or "error".
inline constexpr Notice<NotificationData> kAssetLoadingProgress{"AssetLoadingProgress"};
