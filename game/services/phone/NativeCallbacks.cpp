/*
 * Takes messages by name and passes them on to tracking, preferences and the log. Describe ties
 * each name to a method. InitSceneSingleton makes the object outlive its scene and hooks it to
 * scene loads and to kDataReady; before it has run, neither reaches this object. What should count
 * once is guarded by a stored preference or by a flag.
 */
#include "game/services/phone/NativeCallbacks.h"

#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/AdsNonBuyerScore.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/phone/device/LoadingDialogPlugin.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(NativeCallbacks, Component)
void NativeCallbacks::Describe(ClassTable<NativeCallbacks>& t) {
  t.Call("OnAdxReferral", &NativeCallbacks::OnAdxReferral);
  t.Call("OnFacebookRequestAppUserId", &NativeCallbacks::OnFacebookRequestAppUserId);
  t.Call("onAppLovinEventReceived", &NativeCallbacks::onAppLovinEventReceived);
  t.Call("setVideoWatcher", &NativeCallbacks::setVideoWatcher);
  t.Call("ReceivedLowMemWarning", &NativeCallbacks::ReceivedLowMemWarning);
  t.Call("IOSDidRegisterForNotifications", &NativeCallbacks::IOSDidRegisterForNotifications);
  // These messages are accepted and have no effect.
  for (const char* handler : {"TapjoyConnectSuccess", "TapjoyConnectFailed", "OnAppRated",
                              "OnLowMemory", "updateMetaData"}) {
    t.Call(handler, &NativeCallbacks::Ignore);
  }
  t.Call(kDataReady, &NativeCallbacks::OnDataReady);
  t.Call("updateDeviceToken", &NativeCallbacks::updateDeviceToken);
}

void NativeCallbacks::InitSceneSingleton() {
  Owner()->KeepAcrossLoads();
  // It is static, so it would otherwise keep the value left by an earlier instance.
  tapsCollected = false;
  NotificationCenter::AddObserver(this, kDataReady);
  Scenes::OnLoaded().Add(this, [this](const std::string&) {
    // Drops a call still waiting from the scene before, so that loads less than 5 seconds apart
    // leave one attempt pending and not several.
    CancelCalls();
    if (!tokenReceived) CallLater("updateDeviceToken", 5);
  });
}

void NativeCallbacks::updateDeviceToken() {
  // A false answer isn't retried here: the next scene load schedules another attempt, until one
  // returns true.
  tokenReceived = HelpshiftPlugin::Instance()->UpdateDeviceToken();
}

void NativeCallbacks::OnDataReady() { FacebookPlugin::SendAccessToken(); }

int NativeCallbacks::getTaps() {
  // Text that is no number counts as no taps.
  return tapsCollected ? 0 : ParseInt(LoadingDialogPlugin::getTaps()).value_or(0);
}

void NativeCallbacks::RequestLoadingDialogTaps() {
  // The locked case is scored even without taps; what follows needs at least one.
  if (LoadingDialogPlugin::isLocked()) AdsNonBuyerScore::Call(NonBuyerAction::Tap_4_Credits_Locked);
  if (getTaps() < 1) return;
  TrackerManager::track(Events::ALT_PAY_CREDITS, "Amount", getTaps());
  Preferences::Set("altPayer", 1);
}

void NativeCallbacks::OnAdxReferral(const std::string& referral) {
  // The first referral wins. A stored "none" reads like a missing one, so a later referral can
  // still replace it.
  if (Preferences::GetText("adxReferral", "none") != "none") return;
  TrackerManager::superProperty("Referral", referral);
  Preferences::Set("adxReferral", referral);
}

void NativeCallbacks::OnFacebookRequestAppUserId(const std::string& id) {
  Preferences::Set("facebook_app_user_id", id == "fail" ? "sent" : id);
}

void NativeCallbacks::onAppLovinEventReceived(const std::string& event) { Log::Info(event); }

void NativeCallbacks::setVideoWatcher() {
  // Written when missing, so a value that is already there survives.
  if (!Preferences::Has("reward_watcher")) Preferences::Set("reward_watcher", 1);
}

void NativeCallbacks::ReceivedLowMemWarning(const std::string& text) {
  // exchange sets the flag and returns its old value: the first warning is logged, later ones stop
  // here.
  if (std::exchange(sentLowMemoryWarning, true)) return;
  Log::Error("NativeCallbacks. Low Memory Warning on iOS. " + text);
}

void NativeCallbacks::IOSDidRegisterForNotifications() {
  NotificationCenter::PostNotification(this, kPushNotificationsChangedV22);
}
