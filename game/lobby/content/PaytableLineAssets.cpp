#include "game/lobby/content/PaytableLineAssets.h"

#include <map>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/help/PaytableDefinition.h"
#include "game/net/LoadRemoteAsset.h"
#include "runtime/scene/Describe.h"

static std::map<std::string, Picture> linePictures;

static bool UsesBuiltInLines(const std::string& name, bool buildAll) {
  const LevelDefinition* level = LevelManager::CurrentLevel();
  return (buildAll || !level || !level->downloadOnly) &&
         LevelAtlasLoader::HasPicture("paytable_lines/" + name);
}

void PaytableLineAssetsManager::LoadPaytableLineAssets() {
  for (PaytableLineType type : PaytableDefinition::Current().paytableLines) {
    std::string name = GetPaytableLineTypeName(type);
    if (UsesBuiltInLines(name, AppConfigs::Get().appConfig.buildAll)) continue;
    PaytableLineLoader::LoadCurrentPaytableLineBundle(name);
  }
}

std::string PaytableLineAssetsManager::GetPaytableLineTypeName(PaytableLineType type) {
  return ToLower(EnumName(type).substr(1));
}

std::string PaytableLineAssetsManager::GetPaytableLineTypeHeader(PaytableLineType type) {
  // clang-format off
  constexpr const char* kHeaders[] = {
      "1 LINE", "5 LINES", "5 LINES", "FREE SPINS with 4 REELS - 10 LINES",
      "FREE SPINS with 5 REELS - 20 LINES", "10 LINES", "25 LINES", "30 LINES", "50 LINES",
      "50 LINES", "144 WAYS PAY", "144 WAYS PAY", "243 WAYS PAY", "4 LINES", "40 LINES", "40 LINES",
      "1024 WAYS PAY", "50 LINES", "27 WAYS PAY", "25 LINES", "50 LINES", "40 LINES", "25 LINES"};
  // clang-format on
  auto index = static_cast<std::size_t>(type);
  return index < std::size(kHeaders) ? kHeaders[index] : "";
}

Picture PaytableLineAssetsManager::GetPaytableLineTexture(PaytableLineType type) {
  if (!GameLevelLoadLogic::InGame() && !GameLevelLoadLogic::InAdventureMap()) return {};
  return PaytableLineLoader::LoadPaytableLineTextureFormBundle(
      GetPaytableLineTypeName(type), AppConfigs::Get().appConfig.buildAll);
}

void PaytableLineLoader::LoadCurrentPaytableLineBundle(const std::string& name) {
  if (LoadRemoteAsset::LoadKept(name, 1, RemoteAssetType::PAYTABLELINE)) return;
  LoadRemoteAsset::DownloadBundle(name, 1, RemoteAssetType::PAYTABLELINE, nullptr, {});
}

Picture PaytableLineLoader::LoadPaytableLineTextureFormBundle(const std::string& name,
                                                              bool buildAll) {
  if (UsesBuiltInLines(name, buildAll)) return Picture::Find("paytable_lines/" + name);
  const ContentBundle* bundle = LoadRemoteAsset::GetBundle(name);
  if (!bundle) {
    Log::Info(Str("LoadTextureFromBundle ", name, " stopped because asset bundle is null."));
    return {};
  }
  Picture& picture = linePictures[name];
  if (!picture) picture = bundle->GetPicture(name);
  return picture;
}

void PaytableLineLoader::ClearReplacementAtlases() {
  for (auto& [name, picture] : linePictures) {
    if (picture) picture.Discard();
  }
  linePictures.clear();
}

// In a machine's scene: its line pictures are on their way before the help is opened.
class PaytableLineAssets : public Component {
 public:
  void OnStart() override { PaytableLineAssetsManager::LoadPaytableLineAssets(); }
  void OnDestroyed() override { PaytableLineLoader::ClearReplacementAtlases(); }
};
REGISTER_COMPONENT(PaytableLineAssets, Component)
