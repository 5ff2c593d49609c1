#pragma once
// A feature's own content, in a bundle of its name.
#include <functional>
#include <string>

#include "runtime/draw/Picture.h"
#include "runtime/scene/Ref.h"

namespace FeatureAssetsManager {
void LoadFeatureBundle(const std::string& featureName, const Living* owner,
                       std::function<void(bool loaded)> callback);
// None, and a line in the log, unless its bundle is loaded and has it.
Picture LoadFeaturePicture(const std::string& featureName, const std::string& fileName);
}  // namespace FeatureAssetsManager
