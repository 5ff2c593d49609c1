#pragma once
// Which build this is and what it carries, for the staff to copy or to enter in the registry of
// builds. The record is made when the advert service posts kAdSdkInitialized with its "version"
// and its "networks" (a Json map of versions by name).
#include "core/Json.h"
#include "game/app/bus/Notice.h"
#include "game/app/bus/Notification.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/net/JsonApiRequester.h"

class SdkVersionsTracker : public SelfGeneratingSingleton<SdkVersionsTracker> {
 public:
  static void Describe(ClassTable<SdkVersionsTracker>& t);

  void Init();  // nothing on a player's device
  void TrackingRequest();
  void CopyToClipboard() const;
  const Json& buildInfo() const { return buildInfo_; }
  static std::string GetSdkTrackerUrl();

  void OnCreated() override { Owner()->KeepAcrossLoads(); }

 private:
  void AddBuildAndSdksInfo(const Notification& adService);

  Json buildInfo_ = Json::MakeMap();
  std::optional<JsonApiRequester> apiRequester_;
};

// "version", and the "networks" with theirs.
inline constexpr Notice<NotificationData> kAdSdkInitialized{"OnAdSdkInitialized"};
