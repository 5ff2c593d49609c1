/*
 * Runs the window that offers a video and shows how it went. A tap on the offer hides the window
 * and asks BonusVideoController for the video; the result comes back through the routes that
 * Answer sets, which open the window again at the collect, incomplete or not available view.
 * ShowView is the one place that switches views, and view_ remembers the choice until the window
 * is disabled. The collect view counts the coins down, has them paid, and then leads back to the
 * offer, so the player can go round again.
 */
#include "game/services/ads/WatchVideoPopup.h"

#include <utility>

#include "core/Text.h"
#include "game/ads/AdsUIController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/net/JsonApiRequester.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

namespace {

std::string NoInternetText() { return Localization::Localize("no_internet"); }

}  // namespace

REGISTER_COMPONENT(VideoOfferWindow, Component)
void VideoOfferWindow::Describe(ClassTable<VideoOfferWindow>& t) {
  using C = VideoOfferWindow;
  t.Field("mainGroup", &C::mainGroup).Field("WatchVideoButton", &C::WatchVideoButton);
  t.Field("bonusVideoCollect", &C::bonusVideoCollect);
  t.Field("bonusVideoIncomplete", &C::bonusVideoIncomplete);
  t.Field("bonusVideoNotAvailable", &C::bonusVideoNotAvailable);
  // These are reached by name, so the strings must stay as they are even if the methods are
  // renamed.
  t.Call("OnClickWatchVideo", &C::OnClickWatchVideo).Call("FinishVideoLoop", &C::FinishVideoLoop);
}

// A route may have chosen a view before the window came on; that choice is kept. With none chosen,
// the offer is shown.
void VideoOfferWindow::OnEnabled() {
  ShowView(view_ ? view_ : mainGroup);
  Start(HideBannerSoon());
}

Routine VideoOfferWindow::HideBannerSoon() {
  co_await Seconds(0.5f);
  if (AdsUIController* ads = AdsUIController::Instance()) ads->HideBanner();
}

// Forgetting the view makes the next opening start with the offer, unless a route picks another.
// The banner comes back only while the game goes on, not while it is quitting.
void VideoOfferWindow::OnDisabled() {
  view_ = nullptr;
  AdsUIController* ads = AdsUIController::Instance();
  if (ads && !Frame::IsQuitting()) ads->ResumeBanner();
}

// Leaves one of the four views on and makes the offer's button usable again after
// OnClickWatchVideo has blocked it. Fill comes last, so the texts are renewed at each change of
// view. Switching the collect view off also pays what it still owes, through
// BonusVideoCollect::OnDisabled.
void VideoOfferWindow::ShowView(Object* view) {
  view_ = view;
  for (Object* other : {mainGroup.Get(), bonusVideoCollect.Get(), bonusVideoIncomplete.Get(),
                        bonusVideoNotAvailable.Get()}) {
    other->SetActive(other == view);
  }
  WatchVideoButton->SetUsable(true);
  Fill();
}

// False changes nothing: an open window keeps its view, and a fresh one gets the offer from
// OnEnabled.
void VideoOfferWindow::SetRewatch(bool rewatch) {
  if (rewatch) ShowView(mainGroup);
}

// The button is blocked first, so a second tap cannot ask for another video. The window hides
// before the video plays, and the result opens it again.
void VideoOfferWindow::OnClickWatchVideo() {
  WatchVideoButton->SetUsable(false);
  SetActive(false);
  if (JsonApiRequester::Instance().Reachable()) {
    PlayVideo();
  } else {
    NoConnectionPopup::ShowPopup("RewardedVideoAdPopup", NoInternetText(),
                                 [window = Ref<VideoOfferWindow>(this)](bool) {
                                   // The window may be gone by the time the player closes the
                                   // popup, hence the test. The popup's answer is ignored: the
                                   // offer returns either way.
                                   if (window) window->OfferAgain();
                                 });
  }
}

void VideoOfferWindow::FinishVideoLoop() {
  if (auto* videos = BonusVideoController::Instance()) videos->FinishVideoLoop();
}

// --- coins

FILL_SLOTS { VideoOfferWindow::Answer<WatchVideoPopup>(VideoAdType::rewardedVideo); }

REGISTER_COMPONENT(WatchVideoPopup, VideoOfferWindow)
void WatchVideoPopup::Describe(ClassTable<WatchVideoPopup>& t) {
  t.Field("rewardText", &WatchVideoPopup::rewardText);
}

// ShowView calls this, so a reward that has changed since the last view shows here. 12500 reads
// "12,500".
void WatchVideoPopup::Fill() {
  rewardText->SetText(FormatNumber(BonusVideoController::getAdRewardValue(), "#,##0"));
}

void WatchVideoPopup::PlayVideo() {
  BonusVideoController::Instance()->TryToPlayAd(VideoAdType::rewardedVideo,
                                                VideoAdEntryPoint::NotSet);
}

void WatchVideoPopup::OfferAgain() { BonusVideoController::Instance()->OpenWatchVideoPopup(); }

// If the collect view is already up, switching it on again does not run its OnEnabled. The sum and
// the button are therefore renewed here first.
void WatchVideoPopup::OpenBonusCollect() {
  bonusVideoCollect->Get<BonusVideoCollect>()->ShowWhatIsOwed();
  VideoOfferWindow::OpenBonusCollect();
}

// --- the views

REGISTER_COMPONENT(BonusVideoCollect, Component)
void BonusVideoCollect::Describe(ClassTable<BonusVideoCollect>& t) {
  using C = BonusVideoCollect;
  t.Field("goldToEarnText", &C::goldToEarnText).Field("collectButton", &C::collectButton);
  t.Field("coinsStartPos", &C::coinsStartPos).Field("collectCoinPos", &C::collectCoinPos);
  t.Call("Collect", &C::Collect);
}

void BonusVideoCollect::ShowWhatIsOwed() {
  StopAll();  // it may still count down the video before
  collectButton->SetUsable(true);
  goldToEarnText->SetText("+" + FormatNumber(BonusVideoController::CoinsOwed(), "#,##0"));
}

void BonusVideoCollect::OnEnabled() {
  ShowWhatIsOwed();
  CoinsEffectsManager::Instance()->ShowBank(collectCoinPos, false);
}

// While quitting, OnAppQuit does the paying instead. The bank stays up while coins are still
// flying into it.
void BonusVideoCollect::OnDisabled() {
  if (Frame::IsQuitting()) return;
  Pay();
  CoinsEffectsManager* coins = CoinsEffectsManager::Instance();
  if (coins && !coins->IsFlying()) coins->HideBank();
}

// Both the button and OnDisabled come here, and no flag in this class tells a second call from the
// first. Paying once rests on CollectAdReward.
void BonusVideoCollect::Pay() {
  if (auto* videos = BonusVideoController::Instance()) videos->CollectAdReward();
}

// The sum owed is read and handed to CountDown by value before Pay settles it; the other way
// round, the countdown could start from nothing.
void BonusVideoCollect::Collect() {
  collectButton->SetUsable(false);
  Start(CountDown(BonusVideoController::CoinsOwed()));
  CoinsEffectsManager::Instance()->PlayEffect(coinsStartPos, nullptr, true, 2.5f);
  Pay();
}

// Falls by a hundredth each tick: 5000 shows 4,950, then 4,900, and 0 at the hundredth step. A
// reward of zero or less skips the loop but still waits and returns to the offer. That return
// switches this view off.
Routine BonusVideoCollect::CountDown(Decimal reward) {
  for (int left = 99; left >= 0 && reward.Sign() > 0; --left) {
    goldToEarnText->SetText(FormatNumber(reward * left / 100, "#,##0"));
    co_await FixedTick();
  }
  co_await FixedTick();
  co_await Seconds(1.5f);
  Owner()->GetAbove<WatchVideoPopup>()->SetRewatch(true);
}

REGISTER_COMPONENT(BonusVideoIncomplete, Component)
void BonusVideoIncomplete::Describe(ClassTable<BonusVideoIncomplete>& t) {
  // The odd capitals in "OnCLick" are part of the name by which it is called.
  t.Field("adType", &BonusVideoIncomplete::adType).Call("OnCLick", &BonusVideoIncomplete::OnCLick);
}

void BonusVideoIncomplete::OnCLick() {
  SetActive(false);
  BonusVideoController::Instance()->TryToPlayAd(adType, VideoAdEntryPoint::NotSet);
}

REGISTER_COMPONENT(BonusVideoNotAvailable, Component)
void BonusVideoNotAvailable::Describe(ClassTable<BonusVideoNotAvailable>& t) {
  t.Field("myLocMessage", &BonusVideoNotAvailable::myLocMessage);
}

// Tells two causes apart: with a connection there is simply no video, without one the player can
// do something about it.
void BonusVideoNotAvailable::OnEnabled() {
  myLocMessage->SetText(JsonApiRequester::Instance().Reachable()
                            ? Localization::Localize("video_bonus_videoUnavailable")
                            : NoInternetText());
}

// All that it does, its WatchVideoButton does.
class WatchVideosPopupStandalone : public Component {};
REGISTER_COMPONENT(WatchVideosPopupStandalone, Component)
