#pragma once
// The object to which the phone's plug-ins report (see platform/plugins/PluginMessages.h). It is
// made in the first scene under this very name, and stays.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Slot.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"

class NativeCallbacks : public SceneSingleton<NativeCallbacks> {
 public:
  static void Describe(ClassTable<NativeCallbacks>& t);
  void InitSceneSingleton() override;

  // --- the taps on the loading dialog
  static int getTaps();                    // 0 once they are paid
  static void RequestLoadingDialogTaps();  // tells the analytics of them
  static inline bool tapsCollected = false;

 private:
  void OnAdxReferral(const std::string& referral);
  void OnFacebookRequestAppUserId(const std::string& id);
  void onAppLovinEventReceived(const std::string& event);
  void setVideoWatcher();
  void ReceivedLowMemWarning(const std::string& text);
  void IOSDidRegisterForNotifications();
  void Ignore() {}
  void OnDataReady();
  void updateDeviceToken();

  bool tokenReceived = false, sentLowMemoryWarning = false;
};

inline constexpr Notice<> kPushNotificationsChangedV22{"OnPushNotificationsChangedV22"};
