// Machines whose art comes from the local server.
#include <gtest/gtest.h>

#include <filesystem>

#include "core/Json.h"
#include "core/Text.h"
#include "game/engine/machine/MachineType.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/lobby/content/MachineLoader.h"
#include "game/net/LoadRemoteAsset.h"
#include "platform/Device.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// The machine needs two bundles here, its own and that of its type. The first attempt finds only
// one of them and fails; the second finds both, and until it is done the player stays in Knight.
TEST(MachineDownloads, TheSwitchWaitsForBothBundlesAndCanBeTriedAgainAfterAFailure) {
  // Bundles are kept on disk, so one left from an earlier run could let the first attempt succeed.
  std::filesystem::remove_all(Device::DataFolder() + "/bundles");
  LocalServer server;
  auto publish = [&](const std::string& folder) {
    server.AddFile("skarnholt/machines/" + folder + "/manifest.json",
                   R"(["fetched.svg", "ReelSoundSet_Stacked.json"])");
    server.AddFile("skarnholt/machines/" + folder + "/ReelSoundSet_Stacked.json",
                   R"({"respin": "reels/stop"})");
    server.AddFile("skarnholt/machines/" + folder + "/fetched.svg",
                   R"(<svg width="8" height="8"><rect width="8" height="8"/></svg>)");
  };
  WholeGame game({.server = server.url});
  ASSERT_TRUE(game.EnterMachine("Knight"));
  ASSERT_TRUE(game.CloseWindows());

  LevelDefinition* level = LevelManager::getLevelDefinition("Stacked");
  auto& type = const_cast<MachineTypeDefinition&>(MachineTypeDefinition::Get(MachineType::Pyramid));
  // The level and the type are shared by the whole program. A destructor puts them back, so it
  // happens even when a failed ASSERT leaves the test halfway.
  struct Restore {
    LevelDefinition *level, before;
    MachineTypeDefinition& type;
    ~Restore() { *level = before, type.hasAssetBundle = false; }
  } restore{level, *level, type};
  level->downloadOnly = type.hasAssetBundle = true;
  level->bundleVersion = 3;
  level->machineType = MachineType::Pyramid;
  LevelManager::RemoteMachineTypes = {MachineType::Pyramid};

  MachineLoader* loader = MachineLoader::Instance();
  auto done = [] { return !MachineLoader::IsLoading("Stacked"); };
  publish("stacked-3");
  loader->TryLoadingMachine("Stacked");
  ASSERT_TRUE(PlayUntil(done));
  // The failed attempt must not go on counting as a download, or the next one could not begin.
  EXPECT_EQ(loader->machineDownloading(), "");
  EXPECT_FALSE(LoadRemoteAsset::GetBundle("Stacked")) << "not before its type's";

  publish("pyramid-1");
  loader->TryLoadingMachine("Stacked");
  ASSERT_TRUE(PlayUntil([] { return LoadRemoteAsset::GetBundle("Pyramid") != nullptr; }));
  EXPECT_EQ(LevelManager::currentLevelName(), "Knight");
  EXPECT_FALSE(MachineLoader::MachineLoaded("Stacked"));
  // Changed while the load is still running: the bundle of Pyramid has arrived by now, and the
  // machine is entered with this type at the end.
  level->machineType = MachineType::Stacked;  // rules that can be played
  ASSERT_TRUE(PlayUntil(done));
  EXPECT_EQ(LevelManager::currentLevelName(), "Stacked");
  EXPECT_TRUE(LevelAtlasLoader::HasPicture("machines/DragonLanterns/fetched"));
  EXPECT_EQ(LevelAtlasLoader::LoadMachineSoundSetFromBundle("Stacked", true)["respin"].AsText(),
            "reels/stop");
  EXPECT_TRUE(LevelAtlasLoader::LoadTextureFromBundle("Stacked", "fetched", true));
  EXPECT_FALSE(LevelAtlasLoader::LoadTextureFromBundle("Stacked", "absent", true));

  // An update of the content brings the version that is listed then, and its art is in its place.
  publish("stacked-4");
  // The version is part of the folder's name, so 4 leads to stacked-4. The raised content version
  // is what starts this load; TryLoadingMachine is not called again.
  level->bundleVersion = 4;
  LoadRemoteAsset::UpdateCurrentVersion(LevelManager::Instance()->DLC_Version + 1);
  ASSERT_TRUE(MachineLoader::IsLoading("Stacked") && PlayUntil(done));
  EXPECT_TRUE(Contains(LoadRemoteAsset::GetBundle("Stacked")->Folder(), "stacked-4"));
  std::filesystem::remove_all(Device::DataFolder() + "/bundles");
}

}  // namespace
