#include "game/tracking/SdkVersionsTracker.h"

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/CompanyDevices.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/phone/outside/SharePlugin.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SdkVersionsTracker, Component)
void SdkVersionsTracker::Describe(ClassTable<SdkVersionsTracker>& t) {
  t.Call(kAdSdkInitialized, &SdkVersionsTracker::AddBuildAndSdksInfo);
}

void SdkVersionsTracker::Init() {
  if (!CompanyDevices::CompanyDevice() || apiRequester_) return;
  NotificationCenter::AddObserver(this, kAdSdkInitialized);
  apiRequester_.emplace(GetSdkTrackerUrl());
}

std::string SdkVersionsTracker::GetSdkTrackerUrl() {
  return AppConfigs::Get().appConfig.GetAdminURL(false) + "/api/builds";
}

void SdkVersionsTracker::AddBuildAndSdksInfo(const Notification& adService) {
  Json sdks = adService.data.Get<Json>("networks");
  sdks.Set("MaxSdk", adService.data.Get<std::string>("version"));
  sdks.Set("APS", "1.9.0");
  Json libraries = Json::Parse(ActivityHelper::getSDKVersions());
  for (const auto& [name, version] : libraries.Entries()) {
    if (!version.IsNone()) sdks.Set(name, version);
  }
  const ApplicationConfig& app = AppConfigs::Get().appConfig;
  buildInfo_ = Json::MakeMap({{"game", app.internalAcronym},
                              {"branch", app.GitBranch},
                              {"client_version", DeviceIdPlugin::GetClientVersion()},
                              {"platform", DeviceProperties::Platform()},
                              {"corvane_version", "24.1"},
                              {"environment", "production"},
                              {"android_target_api_level", DeviceIdPlugin::GetAndroidTargetSDK()},
                              {"sdks", sdks}});
  Log::Info("SdkVersionsTracker Sdks: " + buildInfo_.Write());
}

void SdkVersionsTracker::TrackingRequest() {
  if (!apiRequester_) return;
  Json body = buildInfo_;
  body.Set("valid", AppConfigs::Get().appConfig.Key("buildRegistryMarker").value_or("yes"));
  auto onAnswer = [](const std::string&, const JsonDictionary& answer) {
    if (answer.getData()["success"].AsBool())
      Log::Info("SdkVersionsTracker SDK  upload info was success");
    else
      Log::Error("SdkVersionsTracker request to upload sdk info failed response: \n" +
                 answer.ToString());
  };
  apiRequester_->DoPost("", body, onAnswer, {.owner = this});
}

void SdkVersionsTracker::CopyToClipboard() const {
  SharePlugin::CopyToClipBoard(buildInfo_.Write());
}
