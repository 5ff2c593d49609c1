#include "game/net/FeatureAssetsManager.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/net/LoadRemoteAsset.h"

void FeatureAssetsManager::LoadFeatureBundle(const std::string& featureName, const Living* owner,
                                             std::function<void(bool)> callback) {
  LoadRemoteAsset::DownloadBundle(featureName, 1, RemoteAssetType::FEATURE, owner,
                                  [callback](const ContentBundle* bundle) {
                                    if (callback) callback(bundle != nullptr);
                                  });
}

Picture FeatureAssetsManager::LoadFeaturePicture(const std::string& featureName,
                                                 const std::string& fileName) {
  const ContentBundle* bundle = LoadRemoteAsset::GetBundle(featureName);
  Picture picture = bundle ? bundle->GetPicture(fileName) : Picture();
  if (!picture) Log::Warning(Str("Can not find the texture:", featureName, "/", fileName));
  return picture;
}
