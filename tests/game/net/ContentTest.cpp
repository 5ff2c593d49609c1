#include <unistd.h>

#include <fstream>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/net/FeatureAssetsManager.h"
#include "game/net/ImageRequest.h"
#include "game/net/JsonApiRequester.h"
#include "game/net/LoadRemoteAsset.h"
#include "platform/Device.h"
#include "runtime/draw/Pixels.h"
#include "runtime/scene/Describe.h"
#include "tests/game/app/AppTest.h"
#include "tests/game/net/LocalServer.h"

namespace {

// A red square as the bytes of a PNG file.
std::string RedPng() {
  // Tests run side by side, each in its own process.
  std::string file =
      std::filesystem::temp_directory_path() / Str("skarnholt_red", getpid(), ".png");
  Pixels red(4, 4);
  std::fill(red.data.begin(), red.data.end(), 0xFFFF0000);
  red.SavePng(file);
  std::string bytes = LocalFile::Read(file).value_or("");
  LocalFile::Remove(file);
  return bytes;
}

class ContentTest : public AppTest {
 protected:
  ContentTest() {
    std::filesystem::remove_all(Device::DataFolder() + "/bundles");
    std::filesystem::remove_all(Device::DataFolder() + "/scrapbooks");
    JsonApiRequester::Instance() = JsonApiRequester(server_.url);
  }
  // How often the callbacks came with a bundle and without one.
  struct Heard {
    int loaded = 0, failed = 0;
    int All() const { return loaded + failed; }
    LoadRemoteAsset::Callback Listen() {
      return [this](const ContentBundle* bundle) { ++(bundle ? loaded : failed); };
    }
  };
  LocalServer server_;
};

TEST_F(ContentTest, EveryCallerHearsOfABundleAndOnlyWholeOnesAreKept) {
  const std::string folder = "skarnholt/feature_assets/cards-1/";
  server_.AddFile(folder + "manifest.json", R"(["icon.png", "texts.json"])");
  server_.AddFile(folder + "icon.png", RedPng());
  Heard broken;
  auto ask = [](Heard& heard) {
    LoadRemoteAsset::DownloadBundle("Cards", 1, RemoteAssetType::FEATURE, nullptr, heard.Listen());
  };
  ask(broken);
  ask(broken);
  EXPECT_TRUE(LoadRemoteAsset::IsDownloading("Cards"));
  ASSERT_TRUE(PlayUntil([&] { return broken.All() == 2; }));
  EXPECT_EQ(broken.failed, 2);
  EXPECT_FALSE(LoadRemoteAsset::AssetLoaded("Cards", 1, RemoteAssetType::FEATURE));
  EXPECT_NE(Preferences::GetText("dlc_error"), "");

  server_.AddFile(folder + "texts.json", "{}");
  Heard whole;
  ask(whole);
  ASSERT_TRUE(PlayUntil([&] { return whole.All() == 1; }));
  EXPECT_EQ(whole.loaded, 1);
  EXPECT_TRUE(FeatureAssetsManager::LoadFeaturePicture("Cards", "icon"));
  EXPECT_FALSE(FeatureAssetsManager::LoadFeaturePicture("Cards", "no such"));

  // After a restart, without a server.
  Frame::Reset();
  JsonApiRequester::Instance() = JsonApiRequester("http://127.0.0.1:1");
  EXPECT_EQ(LoadRemoteAsset::GetBundle("Cards"), nullptr);
  Heard kept;
  ask(kept);
  Frame::Step(3);
  EXPECT_EQ(kept.loaded, 1);
  LoadRemoteAsset::UpdateCurrentVersion(2);
  EXPECT_TRUE(LoadRemoteAsset::IsDownloading("Cards"));  // again, without being asked
  Frame::Reset();
  EXPECT_FALSE(LoadRemoteAsset::AssetLoaded("Cards", 1, RemoteAssetType::FEATURE));
}

TEST_F(ContentTest, AHostileBundleLeavesNothingOnTheDisk) {
  const std::string folder = "skarnholt/feature_assets/cards-1/";
  server_.AddFile(folder + "icon.png", RedPng());
  server_.AddFile("skarnholt/outside.txt", "beyond the bundle");
  const std::vector<std::string> tooMany(501, "\"icon.png\"");
  const std::string manifests[] = {"<html>",
                                   R"({"icon.png": 1})",
                                   R"(["icon.png", 7])",
                                   R"(["manifest.json", "icon.png"])",
                                   R"(["icon.png", "../../outside.txt"])",
                                   "[" + Join(tooMany, ",") + "]",
                                   "[" + std::string(100'000, ' ') + "]"};
  for (const std::string& manifest : manifests) {
    SCOPED_TRACE(manifest.substr(0, 40));
    server_.AddFile(folder + "manifest.json", manifest);
    Heard heard;
    LoadRemoteAsset::DownloadBundle("Cards", 1, RemoteAssetType::FEATURE, nullptr, heard.Listen());
    ASSERT_TRUE(PlayUntil([&] { return heard.All() == 1; }));
    ASSERT_EQ(heard.failed, 1);
    const std::string kept = Device::DataFolder() + "/bundles";
    EXPECT_TRUE(!std::filesystem::exists(kept) || std::filesystem::is_empty(kept));
  }
}

TEST_F(ContentTest, PicturesAreFetchedOnceAndNeverKeptWhenUnreadable) {
  server_.AddFile("a.png", RedPng());
  server_.AddFile("b.png", "no picture at all");
  int calls = 0, errors = 0;
  Picture last;
  auto ask = [&](const std::string& file) {
    ImageRequest::Start(server_.url + "/content/" + file, "../" + file,
                        [&](const std::string&, Picture picture) {
                          ++calls;
                          last = picture;
                        },
                        {.onError = [&] { ++errors; }});
  };
  ask("a.png");
  ASSERT_TRUE(PlayUntil([&] { return calls == 1; }));
  EXPECT_TRUE(last);
  EXPECT_TRUE(ImageRequest::ImageInLocal("../a.png"));
  EXPECT_TRUE(ImageRequest::PathOf("../a.png").starts_with(Device::DataFolder() + "/scrapbooks/"));
  ask("a.png");
  EXPECT_EQ(calls, 2);  // inside the call

  ask("b.png");
  ASSERT_TRUE(PlayUntil([&] { return calls == 3; }));
  EXPECT_FALSE(last);
  EXPECT_FALSE(ImageRequest::ImageInLocal("../b.png"));
  EXPECT_EQ(errors, 0);
  ask("missing.png");
  ASSERT_TRUE(PlayUntil([&] { return errors == 1; }));
}

}  // namespace
