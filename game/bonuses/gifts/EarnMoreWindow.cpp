/*
 * Offers a rewarded video behind one of three buttons. A click goes through watchVideoCallback to
 * the loading button or the disabled one; the end of the video brings back the enabled one, and
 * kVideoResponse closes the window. A caller names its context with SetContext beforehand, and
 * OnDisabled uses it to decide on an interstitial.
 */
#include "game/bonuses/gifts/EarnMoreWindow.h"

#include <utility>

#include "game/ads/AdsManager.h"
#include "game/ads/ApplovinMaxPlugin.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/player/PlayerNotices.h"
#include "runtime/scene/Describe.h"

static constexpr Notice<> kVideoFinished{"OnVideoFinished"};

REGISTER_COMPONENT(EarnMoreWindow, Component)
void EarnMoreWindow::Describe(ClassTable<EarnMoreWindow>& t) {
  using Self = EarnMoreWindow;
  t.Field("videoButton_enabled", &Self::videoButton_enabled);
  t.Field("videoButton_loading", &Self::videoButton_loading);
  t.Field("videoButton_disabled", &Self::videoButton_disabled);
  t.Call("OnVideoButtonClicked", &Self::OnVideoButtonClicked);
  t.Call(kVideoFinished, &Self::OnVideoFinished);
  t.Call(kVideoResponse, &Self::Close);
}

bool EarnMoreWindow::VideosAvailable() { return AdsManager::Instance()->VideoEnabled(); }

void EarnMoreWindow::OnStart() {
  NotificationCenter::AddObserver(this, kVideoFinished);
  NotificationCenter::AddObserver(this, kVideoResponse);
}

void EarnMoreWindow::OnEnabled() {
  watchedVideoWhileThisWasLastOpen = false;
  Redraw();
}

void EarnMoreWindow::OnAppPause(bool paused) {
  // Coming back to the app shows the enabled button again, so a window left on loading or disabled
  // can be tried anew.
  if (!paused) Redraw();
}

void EarnMoreWindow::ShowButton(const Object* shown) {
  for (Object* button : {videoButton_enabled, videoButton_loading, videoButton_disabled}) {
    button->SetActive(button == shown);
  }
}

void EarnMoreWindow::watchVideoCallback(bool success) {
  // Only a video that goes through this door is paid for.
  auto* videos = BonusVideoController::Instance();
  if (!success || !videos || !videos->VideoReady() ||
      !videos->TryToPlayAd(VideoAdType::rewardedVideo, VideoAdEntryPoint::NotSet)) {
    return noVideosAvailable();
  }
  // Set when the video starts, not when it ends, so one that is broken off also spares the player
  // the interstitial.
  watchedVideoWhileThisWasLastOpen = true;
  ShowButton(videoButton_loading);
}

void EarnMoreWindow::OnVideoFinished() {
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  Redraw();
}

void EarnMoreWindow::OnDisabled() {
  // Takes the context and clears it before any test, so it counts for one closing.
  const Context context = std::exchange(callerContext, Context::None);
  auto* ads = ApplovinMaxPlugin::Instance();
  if (ads && context == Context::OutOfCredits && !watchedVideoWhileThisWasLastOpen) {
    ads->ShowInterstitial(InterstitialContext::OnOutOfCredits, MaxInterstitialTag::None);
  }
}
