// The button at the banner's end, and its window with two ways to be rid of adverts: to buy them
// off, or to earn a day without them by watching videos.
#include <algorithm>

#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/ads/AdsUIController.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/app/time/GameClock.h"
#include "game/net/NetworkCheck.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "game/ui/windows/WindowSlots.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

// A notice with a single button, drawn by the WindowFrame that has to sit on the same object.
class VideoNotAvailablePopup : public Component {
 public:
  // The callback hears whether the player went on, or closed it.
  void ShowPopup(const std::string& localizedMessage, std::function<void(bool)> callback) {
    auto* frame = Get<WindowFrame>();
    frame->Show(Localization::Localize("remove_ads_title"), localizedMessage,
                {{Localization::Localize("continue_upper"), [callback] { callback(true); }}},
                [callback] { callback(false); });
  }
};
REGISTER_COMPONENT(VideoNotAvailablePopup, Component)

class AdsControlPopup : public FrameSkipper {
 public:
  static void Describe(ClassTable<AdsControlPopup>& t) {
    using C = AdsControlPopup;
    t.Field("removeAdsText", &C::removeAdsText).Field("bonusCoinsText", &C::bonusCoinsText);
    t.Field("watchVideosText", &C::watchVideosText).Field("videoBar", &C::videoBar);
    t.Field("videoProgressText", &C::videoProgressText);
    t.Field("noAdsBalanceText", &C::noAdsBalanceText);
    t.Field("removeAdsButton", &C::removeAdsButton);
    t.Field("watchVideosButton", &C::watchVideosButton);
    // kVideoResponse is needed in two places: here it is tied to its method, and in OnCreated the
    // popup signs up to hear it.
    t.Call("OnClickRemoveAds", &C::OnClickRemoveAds).Call(kVideoResponse, &C::OnVideoResponse);
    t.Call("OnClickWatchVideos", &C::OnClickWatchVideos);
  }
  static void Show() { CanvasWindowManager::Instance()->ShowCanvasMonolith<AdsControlPopup>(128); }

  Ref<Label> removeAdsText, bonusCoinsText, watchVideosText, videoProgressText, noAdsBalanceText;
  Ref<Button> removeAdsButton, watchVideosButton;
  Ref<ProgressBar> videoBar;

  void OnCreated() override {
    NotificationCenter::AddObserver(this, kVideoResponse);
    // Only the offer is redrawn through this; the video progress doesn't depend on it.
    KeepOfferTrue(this, [this] { ShowPackage(); });
  }
  // Everything is drawn again at each opening, as the count of videos and the package may have
  // changed while the window was closed.
  void OnEnabled() override {
    UpdateUI();
    ShowPackage();
    WindowSlots::UpdateMyProfileInfo();  // which says whether the network is there
  }
  // The balance is the one text that runs down with the clock. The rest is redrawn when something
  // happens.
  void UpdateLogic() override { UpdateNoAdsBalanceText(); }

 private:
  void ShowPackage() {
    // Kept in the member because Buy takes the id from it. With no package the button can't be
    // used, and the two texts stay as they were.
    removeAdsPackage = RemoveAdsSlots::GetDefaultPackage();
    removeAdsButton->SetUsable(removeAdsPackage.has_value());
    if (!removeAdsPackage) return;
    removeAdsText->SetText(Format(
        "{0} {1}", {Localization::Localize("remove_ads_upper"),
                    Format(Localization::Localize("for_price"), {removeAdsPackage->localPrice})}));
    bonusCoinsText->SetText(Format(" " + Localization::Localize("plus_x_bonus"),
                                   {FormatNumber(removeAdsPackage->credits, "#,##0")}));
  }

  void UpdateUI() {
    UpdateNoAdsBalanceText();
    int watched = AdsManager::AdsWatched(), required = AdsManager::RequiredVideos;
    watchVideosText->SetText(Format(Localization::Localize("watch_x_videos_upper"), {required}));
    // Both are cast before the division, as whole numbers would leave the bar at 0 until the last
    // video: 3 of 5 gives 0.6.
    videoBar->SetValue(static_cast<float>(watched) / static_cast<float>(required));
    videoProgressText->SetText(Format("{0}/{1}", {watched, required}));
  }

  void UpdateNoAdsBalanceText() {
    // An end that has passed counts as zero, so it can't eat into the other one: ended 2 hours ago
    // and 5 hours to go makes 5, not 3.
    auto until = [](DateTime end) { return std::max(end - GameClock::UtcNow(), TimeSpan()); };
    // The two spans are added up, not laid over each other: 1 day from a purchase and 2 hours from
    // videos read "1d 2h".
    TimeSpan left =
        until(AdsManager::LastPurchaseCooldownEnd()) + until(AdsManager::AdsCooldownEnd());
    // Picks the largest unit that isn't zero and the one after it, by index into the same four
    // values. 65 minutes read "1h 5m", 40 seconds "40s", and nothing left "0s".
    const char* form = left.Days() > 0      ? "{0}d {1}h"
                       : left.Hours() > 0   ? "{1}h {2}m"
                       : left.Minutes() > 0 ? "{2}m {3}s"
                                            : "{3}s";
    noAdsBalanceText->SetText(
        Format(form, {left.Days(), left.Hours(), left.Minutes(), left.Seconds()}));
  }

  // Runs the work only if the network answers. The button is off during the check, so a second
  // press can't start another, and comes back on before any of the ways out. Offline, this window
  // gives way to NoConnectionPopup, which opens it again whatever the player answers there.
  void WhenOnline(Ref<Button> pressed, void (AdsControlPopup::*work)()) {
    pressed->SetUsable(false);
    App::CheckNetWorkImmediatly(this, [this, pressed, work](bool reachable) {
      pressed->SetUsable(true);
      if (!IsActive()) return;  // the player has thought better of it
      if (reachable) return (this->*work)();
      NoConnectionPopup::ShowPopup("AdsControl", Localization::Localize("no_internet"),
                                   [](bool) { Show(); });
      SetActive(false);
    });
  }
  void OnClickRemoveAds() { WhenOnline(removeAdsButton, &AdsControlPopup::Buy); }
  void OnClickWatchVideos() { WhenOnline(watchVideosButton, &AdsControlPopup::Watch); }

  void Buy() {
    // A reference, so the assignment below changes the point that the proxy holds.
    TrackerPurchasePoints& point = PurchaseProxy::CurrentPurchasePoint;
    // AdsControlButton sets its own point before it opens the popup, and that one is kept.
    // Whatever else an earlier purchase left there is replaced by Remove_Ads.
    if (point != TrackerPurchasePoints::remove_ads_control_gameplay) {
      point = TrackerPurchasePoints::Remove_Ads;
    }
    PurchaseProxy::PurchaseRemoveAds(removeAdsPackage->id);
    SetActive(false);
  }

  // While a video plays the window stays open, and its result comes back through OnVideoResponse.
  // With none ready the window closes behind the notice, and both of the notice's answers open it
  // again.
  void Watch() {
    if (BonusVideoController::VideoReady()) {
      BonusVideoController::Instance()->TryToPlayAd(VideoAdType::adControl,
                                                    VideoAdEntryPoint::NotSet);
      return;
    }
    if (auto* notice =
            CanvasWindowManager::Instance()->ShowCanvasMonolith<VideoNotAvailablePopup>(128)) {
      notice->ShowPopup("Video Not Available!", [](bool) { Show(); });
    }
    SetActive(false);
  }

  // A response that carries false counts for nothing. The new count has to be stored before
  // UpdateUI, which reads it back from AdsManager.
  void OnVideoResponse(const Notification& notice) {
    if (!notice.Get(kVideoResponse)) return;
    AdsManager::SetAdsWatched(AdsManager::AdsWatched() + 1);
    UpdateUI();
    if (auto* banner = AdsUIController::Instance()) banner->AdControlVideoWatched();
  }

  std::optional<RemoveAdsSlots::Package> removeAdsPackage;
};
REGISTER_COMPONENT(AdsControlPopup, FrameSkipper)

FILL_SLOTS { VideoSlots::Of(VideoAdType::adControl).Completed = AdsControlPopup::Show; }

// It comes and goes with the banner.
class AdsControlButton : public Component {
 public:
  static void Describe(ClassTable<AdsControlButton>& t) {
    t.Field("button", &AdsControlButton::button);
    t.Call("ShowAdsControl", &AdsControlButton::ShowAdsControl);
  }
  Ref<Object> button;

  // Subscribing tells of later changes, so the present state is applied once by hand.
  void OnStart() override {
    if (auto* banner = AdsUIController::Instance()) {
      banner->SubscribeToBannerChanged(this, [this](bool) { OnBannerChanged(); });
    }
    OnBannerChanged();
  }

 private:
  static bool shouldShow() { return AdsManager::GameSceneButtonVersion() == 1; }
  // Reads the whole state again rather than trusting the flag it was called with, since the banner
  // is just one of the conditions. Without a banner controller the button is hidden.
  void OnBannerChanged() {
    auto* banner = AdsUIController::Instance();
    button->SetActive(banner && banner->BannerShowing() && AdsUIController::AdsControlEnabled() &&
                      shouldShow());
  }
  // The point has to be set first: Buy looks at it to tell this way in from the others.
  void ShowAdsControl() {
    PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::remove_ads_control_gameplay;
    AdsControlPopup::Show();
  }
};
REGISTER_COMPONENT(AdsControlButton, Component)
