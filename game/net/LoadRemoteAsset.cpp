#include "game/net/LoadRemoteAsset.h"

#include <algorithm>
#include <filesystem>

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/app/logs/TMRLogger.h"
#include "game/net/HttpExchange.h"
#include "game/net/ImageRequest.h"
#include "game/net/JsonApiRequester.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LoadRemoteAsset, Component)

namespace {

constexpr std::size_t kMostFiles = 500, kLongestManifest = 64 << 10, kLargestBundle = 128 << 20;
constexpr const char* kFetchedKey = "player_bundles_saved";  // their folders by name

std::string KeptFolder() { return Device::DataFolder() + "/bundles"; }
std::string KeptFolder(const std::string& folder) {
  return KeptFolder() + "/" + LocalFile::SafeName(folder);
}

std::optional<ContentBundle> OpenHere(const std::string& name, const std::string& folder) {
  auto builtIn = Resources::FindFile(Str("bundles/", name, "/manifest.json"));
  if (builtIn) return ContentBundle::Open(std::filesystem::path(*builtIn).parent_path());
  return ContentBundle::Open(KeptFolder(folder));
}

void Remember(const std::string& name, const std::string& folder) {
  Json fetched = Json::Parse(Preferences::GetText(kFetchedKey));
  fetched.Set(name, folder);
  Preferences::Set(kFetchedKey, fetched.Write());
  Preferences::Save();
}

// What it lists, as names within the bundle's folder; none when it is no manifest.
std::optional<std::vector<std::string>> FilesOf(const std::string& manifest) {
  const Json listed = Json::Parse(manifest);
  if (!listed.IsList() || listed.Size() > kMostFiles) return std::nullopt;
  std::vector<std::string> files;
  for (const Json& file : listed.Items()) {
    if (!file.IsText() || file == "manifest.json") return std::nullopt;
    files.push_back(LocalFile::SafeName(file.AsText()));
  }
  return files;
}

void Post(const std::string& name, const char* key, std::any value) {
  NotificationCenter::PostNotification(nullptr, kAssetLoadingProgress,
                                       {{"machineName", name}, {key, std::move(value)}});
}

}  // namespace

std::string LoadRemoteAsset::FolderOf(const std::string& name, int version, RemoteAssetType type) {
  std::string game = AppConfigs::Get().appConfig.ResourcesDataPath;
  std::string file = Str(ToLower(name), "-", version);
  switch (type) {
    case RemoteAssetType::PAYTABLELINE:
      return Str(game, "/paytable_lines/", file);
    case RemoteAssetType::FEATURE:
      return Str(game, "/feature_assets/", file);
    default:
      return Str(game, "/machines/", file);
  }
}

void LoadRemoteAsset::DownloadBundle(const std::string& name, int version, RemoteAssetType type,
                                     const Living* owner, Callback callback) {
  Ask(name, FolderOf(name, version, type), false, owner, std::move(callback));
}

void LoadRemoteAsset::DownloadResource(const std::string& path, const std::string& name,
                                       int version, const Living* owner, Callback callback) {
  Ask(name, Str(path, "/v", version, "/", name), true, owner, std::move(callback));
}

void LoadRemoteAsset::Ask(const std::string& name, const std::string& folder, bool isQuiet,
                          const Living* owner, Callback callback) {
  LoadRemoteAsset* loader = Instance();
  if (!loader) return;
  auto& requests = loader->requests_;
  auto request = std::find_if(requests.begin(), requests.end(),
                              [&](const Request& waiting) { return waiting.folder == folder; });
  if (request == requests.end()) request = requests.insert(request, {name, folder, isQuiet, {}});
  if (callback) request->waiting.Add(owner ? owner : loader, std::move(callback));
  if (!loader->working_.IsRunning()) loader->working_ = loader->Start(loader->Work());
}

Routine LoadRemoteAsset::Work() {
  while (!requests_.empty()) {
    co_await NextFrame();
    std::string name = requests_.front().name, folder = requests_.front().folder;
    std::optional<ContentBundle> bundle = OpenHere(name, folder);
    if (!bundle) {
      co_await Fetch(name, folder, requests_.front().isQuiet);
      bundle = OpenHere(name, folder);
    }
    if (bundle) loadedBundles_[name] = *bundle;
    Signal<const ContentBundle*> waiting = std::move(requests_.front().waiting);
    requests_.pop_front();
    waiting.Emit(bundle ? &*bundle : nullptr);
  }
}

// All files or none: the manifest is written last.
Routine LoadRemoteAsset::Fetch(std::string name, std::string folder, bool isQuiet) {
  std::string address = Str(JsonApiRequester::Instance().ServerURL(), "/content/", folder, "/");
  std::vector<std::string> files = {"manifest.json"};
  std::string manifest, error;
  std::size_t room = kLargestBundle;
  for (std::size_t i = 0; i < files.size() && error.empty(); ++i) {
    // Only the manifest says how many files there are, so the count begins behind it.
    auto tell = [&](float share) {
      if (i == 0) return;
      const auto done = static_cast<float>(i - 1) + share;
      Post(name, "progress", done / static_cast<float>(files.size() - 1));
    };
    auto exchange = HttpExchange::Begin({.url = address + files[i],
                                         .timeout = 60,
                                         .largestAnswer = i == 0 ? kLongestManifest : room});
    while (!exchange->IsCompleted()) {
      tell(exchange->Progress());
      co_await NextFrame();
    }
    const HttpExchange::Answer& answer = exchange->GetAnswer();
    room -= answer.body.size();
    if (answer.failed) {
      error = answer.error;
    } else if (i == 0) {
      manifest = answer.body;
      if (auto listed = FilesOf(manifest))
        files.insert(files.end(), listed->begin(), listed->end());
      else
        error = "no manifest";
    } else if (!LocalFile::Write(KeptFolder(folder) + "/" + files[i], answer.body)) {
      error = "the disk is full";
    }
    tell(1);
  }
  if (error.empty() && !LocalFile::Write(KeptFolder(folder) + "/manifest.json", manifest)) {
    error = "the disk is full";
  }
  if (error.empty()) {
    if (!isQuiet) Remember(name, folder);
    Post(name, "completed", true);
    co_return;
  }
  std::error_code ignored;
  std::filesystem::remove_all(KeptFolder(folder), ignored);
  Log::Warning(Str("DLCManager :: Error loading: ", address, "  (", name, "): ", error));
  Post(name, "error", error);
  if (isQuiet) co_return;
  Preferences::Set("dlc_error", name + ": " + error);
  PopupSlots::NoConnection("machine:" + name, Localization::Localize("no_internet"));
}

bool LoadRemoteAsset::IsDownloading(const std::string& name) {
  LoadRemoteAsset* loader = Instance();
  return loader && std::any_of(loader->requests_.begin(), loader->requests_.end(),
                               [&](const Request& request) { return request.name == name; });
}

const ContentBundle* LoadRemoteAsset::GetBundle(const std::string& name) {
  LoadRemoteAsset* loader = Instance();
  if (!loader) return nullptr;
  auto found = loader->loadedBundles_.find(name);
  return found != loader->loadedBundles_.end() ? &found->second : nullptr;
}

bool LoadRemoteAsset::AssetLoaded(const std::string& name, int version, RemoteAssetType type) {
  return GetBundle(name) || OpenHere(name, FolderOf(name, version, type));
}

const ContentBundle* LoadRemoteAsset::LoadKept(const std::string& name, int version,
                                               RemoteAssetType type) {
  LoadRemoteAsset* loader = Instance();
  const auto kept = loader ? OpenHere(name, FolderOf(name, version, type)) : std::nullopt;
  if (!kept) return nullptr;
  return &loader->loadedBundles_.insert_or_assign(name, *kept).first->second;
}

std::string LoadRemoteAsset::GetMetaInfo(const std::string& name) {
  const ContentBundle* bundle = GetBundle(name);
  return bundle ? bundle->GetText("DLC_Info").value_or("") : "";
}

void LoadRemoteAsset::UpdateCurrentVersion(int version) {
  constexpr const char* kVersionKey = "dlc_current_version";
  const int before = Preferences::GetInt(kVersionKey, -1);
  if (before >= version) return;
  const std::string_view who = "LoadRemoteAsset.UpdateCurrentVersion: ";
  TMRLogger::Log(Str(who, "Removed previously downloaded DLCs of version ", before));
  TMRLogger::Log(Str(who, "Current DLC version is ", version));
  std::error_code error;
  std::filesystem::remove_all(KeptFolder(), error);
  Preferences::Set(kVersionKey, version);
  Preferences::Save();
  const Json fetched = Json::Parse(Preferences::GetText(kFetchedKey));
  for (const auto& [name, folder] : fetched.Entries()) {
    if (!FetchMachine(name)) Ask(name, folder.AsText(), true, nullptr, {});
  }
}
