/*
 * Builds the path and query of an installation report from facts about the app and the device.
 * Init has to run before Startup, which only reads the static fields that Init fills.
 */
#include "game/services/analytics/AppLovinPostbackManager.h"

#include <utility>
#include <vector>

#include "core/Text.h"
#include "core/Url.h"
#include "game/app/config/AppConfigs.h"
#include "platform/Device.h"

void AppLovinPostbackManager::Init() {
  PACKAGE_NAME = AppConfigs::Get().appConfig.Key("packageName").value_or("");
  DEVICE_MODEL = Device::Model();
  // "Acme X1" gives "Acme", a model without a space is its own brand, and an unknown model becomes
  // "mobile".
  DEVICE_BRAND = DEVICE_MODEL.empty() ? "mobile" : DEVICE_MODEL.substr(0, DEVICE_MODEL.find(' '));
  ANDROID_ID = Device::Id();
}

std::string AppLovinPostbackManager::Startup() {
  const std::pair<const char*, std::string> values[] = {
      {"event", "landing"},
      {"package_name", PACKAGE_NAME},
      {"sdk_key", AppConfigs::Get().appConfig.APPLOVIN_SDK_KEY},
      {"android_id", ANDROID_ID},
      {"gaid", GOOGLE_AID},
      {"platform", "android"},
      {"brand", DEVICE_BRAND},
      {"model", DEVICE_MODEL},
      {"device_ip", DEVICE_IP}};
  std::vector<std::string> query;
  // Values are encoded so that a space or "&" inside one cannot break the query.
  for (const auto& [key, value] : values) query.push_back(Str(key, "=", Url::Encode(value)));
  return "/2.0/pix?" + Join(query, "&");
}
