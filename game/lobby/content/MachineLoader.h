#pragma once
// Machines whose art comes from the content server (`downloadOnly`). A machine's bundle bears its
// name and holds what its folder "art" would; a type whose machines are all of this kind may have
// one too, for what they share. Once here they are the atlases "machines/TITLE" and
// "machine_types/TYPE".
#include <map>
#include <string>

#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "runtime/draw/Picture.h"

struct LevelDefinition;

class MachineLoader : public SelfGeneratingSingleton<MachineLoader> {
 public:
  static constexpr int kListedVersion = -1;  // the one that the catalogue names

  static bool MachineLoaded(const std::string& machine, int version = kListedVersion);
  static bool IsLoading(const std::string& machine);
  // The type's bundle first. Reports by kAssetLoadingProgress.
  static void LoadMachineBundle(const std::string& machine, int version = kListedVersion);
  static void MountArt(const LevelDefinition& level);  // of the bundles that are here

  // From one machine to another, at once or when it has come. Only the last one asked for counts.
  void TryLoadingMachine(const std::string& machine);
  void NotifyMachineDownloaded(const std::string& bundle);
  const std::string& machineDownloading() const { return machineDownloading_; }

  void OnCreated() override { Owner()->KeepAcrossLoads(); }

 private:
  Routine LoadMachineAndMachineTypeBundle(std::string machine, int version);

  std::string machineDownloading_;
  std::map<std::string, RoutineHandle> loading_;
};

// Pictures that all machines of the current type share.
struct MachineTypeAssetsManager {
  static Picture GetMachineTypeAsset(const std::string& name);  // in a machine or the adventure
};
struct MachineTypeLoader {
  static Picture LoadMachineTypeAssetFormBundle(const std::string& name);
};
