#include "game/lobby/content/MachineLoader.h"

#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/lobby/flow/InGameLoadLevel.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/net/LoadRemoteAsset.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(MachineLoader, Component)

FILL_SLOTS {
  LoadRemoteAsset::FetchMachine = [](const std::string& name) {
    const LevelDefinition* level = LevelManager::getLevelDefinition(name, true);
    if (level && level->downloadOnly) MachineLoader::LoadMachineBundle(name);
    return level != nullptr;
  };
}

namespace {

constexpr int kTypeBundleVersion = 1;
constexpr RemoteAssetType kMachineContent = RemoteAssetType::VERSION;

bool IsRemote(MachineType type) {
  return std::ranges::count(LevelManager::RemoteMachineTypes, type) > 0;
}

// Empty for a type without one.
std::string TypeBundleOf(const LevelDefinition* level) {
  bool has = level && IsRemote(level->machineType) &&
             MachineTypeDefinition::Get(level->machineType, level->factoryMode).hasAssetBundle;
  return has ? EnumName(level->machineType) : "";
}

int VersionOf(const std::string& machine, int version) {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine);
  return version == MachineLoader::kListedVersion && level ? level->bundleVersion : version;
}

Routine FetchBundle(std::string name, int version) {
  LoadRemoteAsset::DownloadBundle(name, version, kMachineContent, nullptr, {});
  while (LoadRemoteAsset::IsDownloading(name)) co_await NextFrame();
}

}  // namespace

bool MachineLoader::MachineLoaded(const std::string& machine, int version) {
  std::string type = TypeBundleOf(LevelManager::getLevelDefinition(machine, true));
  return LoadRemoteAsset::AssetLoaded(machine, VersionOf(machine, version), kMachineContent) &&
         (type.empty() || LoadRemoteAsset::AssetLoaded(type, kTypeBundleVersion, kMachineContent));
}

bool MachineLoader::IsLoading(const std::string& machine) {
  const MachineLoader* loader = IfMade();
  return loader && loader->loading_.contains(machine) && loader->loading_.at(machine).IsRunning();
}

void MachineLoader::LoadMachineBundle(const std::string& machine, int version) {
  MachineLoader* loader = Instance();
  if (!loader || IsLoading(machine)) return;
  loader->loading_[machine] =
      loader->Start(loader->LoadMachineAndMachineTypeBundle(machine, VersionOf(machine, version)));
}

Routine MachineLoader::LoadMachineAndMachineTypeBundle(std::string machine, int version) {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine, true);
  std::string type = TypeBundleOf(level);
  if (!type.empty()) co_await FetchBundle(type, kTypeBundleVersion);
  if (type.empty() || LoadRemoteAsset::GetBundle(type)) co_await FetchBundle(machine, version);

  loading_.erase(machine);
  if (MachineLoaded(machine, version)) {
    if (level) MountArt(*level);
    if (auto* lobby = MachineStateManager_03::Instance()) lobby->NotifyMachineDownloaded(machine);
    NotifyMachineDownloaded(machine);
    co_return;
  }
  if (machineDownloading_ == machine) machineDownloading_.clear();
  // The machine's poster waits under its own name, whichever bundle has failed.
  NotificationCenter::PostNotification(this, kAssetLoadingProgress,
                                       {{"machineName", machine}, {"error", true}});
}

void MachineLoader::MountArt(const LevelDefinition& level) {
  auto mount = [](const std::string& name, int version, const std::string& folder) {
    const ContentBundle* bundle = LoadRemoteAsset::LoadKept(name, version, kMachineContent);
    if (bundle) Resources::Mount(bundle->Folder(), "art/" + folder);
  };
  if (!level.downloadOnly) return;
  mount(level.levelName, level.bundleVersion, MachineFolder(level.levelName));
  std::string type = TypeBundleOf(&level);
  if (!type.empty()) mount(type, kTypeBundleVersion, "machine_types/" + type);
}

void MachineLoader::TryLoadingMachine(const std::string& machine) {
  if (machine == machineDownloading_) return;
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine);
  bool missing = level && level->downloadOnly && !MachineLoaded(machine);
  machineDownloading_ = missing ? machine : "";
  if (missing)
    LoadMachineBundle(machine);
  else
    InGameLoadLevel::LoadNewMachineFromMachine(machine);
}

void MachineLoader::NotifyMachineDownloaded(const std::string& bundle) {
  if (bundle.empty() || bundle != machineDownloading_) return;
  InGameLoadLevel::LoadNewMachineFromMachine(std::exchange(machineDownloading_, ""));
}

static Picture TypePicture(MachineType type, const std::string& name) {
  std::string picture = Str("machine_types/", EnumName(type), "/", name);
  return LevelAtlasLoader::HasPicture(picture) ? Picture::Find(picture) : Picture();
}

Picture MachineTypeAssetsManager::GetMachineTypeAsset(const std::string& name) {
  const LevelDefinition* level = LevelManager::CurrentLevel();
  if (!level || !(GameLevelLoadLogic::InGame() || GameLevelLoadLogic::InAdventureMap())) return {};
  bool remote = IsRemote(level->machineType);
  Picture picture = remote ? MachineTypeLoader::LoadMachineTypeAssetFormBundle(name)
                           : TypePicture(level->machineType, name);
  if (!picture) {
    Log::Error(Str("[MachineTypeAssetsManager]: faile to load asset from ",
                   remote ? "bundle:" : "Resources folder:", name));
  }
  return picture;
}

Picture MachineTypeLoader::LoadMachineTypeAssetFormBundle(const std::string& name) {
  const LevelDefinition* level = LevelManager::CurrentLevel();
  if (!level) return {};
  const ContentBundle* bundle = LoadRemoteAsset::GetBundle(EnumName(level->machineType));
  Picture picture = bundle ? bundle->GetPicture(name) : Picture();
  if (bundle && !picture) picture = TypePicture(level->machineType, name);
  if (!bundle) {
    Log::Info(Str("Load machine type Texture From Bundle ", name,
                  " stopped because asset bundle is null."));
  }
  if (!picture) Log::Error("Can not find the texture:" + name);
  return picture;
}
