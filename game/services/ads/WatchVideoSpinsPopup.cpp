// Spins of the video jackpot for a video. They are in the stock as soon as it has ended.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/services/ads/WatchVideoPopup.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

class WatchVideoSpinsPopup : public VideoOfferWindow {
 public:
  // Fill is also bound to kLocalize, so the labels are written again when that notice comes and
  // not only when the view changes.
  static void Describe(ClassTable<WatchVideoSpinsPopup>& t) {
    using Self = WatchVideoSpinsPopup;
    t.Field("plus_spins_text", &Self::plus_spins_text).Field("noVideo", &Self::noVideo);
    t.Field("noMoreToday", &Self::noMoreToday).Call(kLocalize, &Self::Fill);
  }
  std::vector<Ref<Label>> plus_spins_text;
  Ref<Object> noVideo, noMoreToday;  // why none is available

  // Once no more spins can be earned, the loop is finished and the window closed rather than left
  // open with an offer that gives nothing.
  void SetRewatch(bool rewatch) override {
    if (!VideoSpinSlots::CanEarnMore()) Close();
    VideoOfferWindow::SetRewatch(rewatch);
  }
  // Ends the video loop, then hides the window. Both the collect button and SetRewatch leave this
  // way.
  void Close() {
    FinishVideoLoop();
    SetActive(false);
  }

 private:
  void PlayVideo() override {
    BonusVideoController::Instance()->TryToPlayAd(VideoAdType::rewardedVideoSpins,
                                                  VideoAdEntryPoint::Rewarded_Ad_GM_Jackpot_Spins);
  }
  // Goes through the route instead of showing the window directly. The route calls
  // SetRewatch(true), so the check for spins left to earn is made again.
  void OfferAgain() override { VideoSlots::Of(VideoAdType::rewardedVideoSpins).Offer(true); }
  // With no spins per video known, it returns before touching anything, and the labels and both
  // notes stay as they were.
  void Fill() override {
    const int spins = VideoSpinSlots::SpinsPerVideo();
    if (spins == 0) return;  // nobody offers any yet
    for (Label* label : plus_spins_text) {
      label->SetText(Format(Localization::Get("play_x_spins_upper"), {spins}));
    }
    // The two notes exclude each other: the day's cap explains the refusal if it is reached,
    // otherwise the lack of a video does.
    noMoreToday->SetActive(VideoSpinSlots::CappedToday());
    noVideo->SetActive(!VideoSpinSlots::CappedToday());
  }
};
REGISTER_COMPONENT(WatchVideoSpinsPopup, VideoOfferWindow)

class BonusVideoSpinsCollect : public Component {
 public:
  static void Describe(ClassTable<BonusVideoSpinsCollect>& t) {
    t.Field("spins_popup_parent", &BonusVideoSpinsCollect::spins_popup_parent);
    t.Call("Collect", &BonusVideoSpinsCollect::Collect);
  }
  Ref<WatchVideoSpinsPopup> spins_popup_parent;

  // Gives nothing by itself. Closing the window disables this view too, and OnDisabled then posts
  // the notice.
  void Collect() { spins_popup_parent->Close(); }
  // The buttons show the new stock, however the window was left.
  void OnDisabled() override {
    NotificationCenter::PostNotification(this, kCollectRewardedVideoSpins);
  }
};
REGISTER_COMPONENT(BonusVideoSpinsCollect, Component)

}  // namespace

// Sets the Offer that OfferAgain calls, and leads the three outcomes of this kind of video to
// views of the same window.
FILL_SLOTS { VideoOfferWindow::Answer<WatchVideoSpinsPopup>(VideoAdType::rewardedVideoSpins); }
