// The day's free power play for a video. The leagues start it as soon as the video has ended.
#include "game/app/time/FrameSkipper.h"
#include "game/services/ads/WatchVideoPopup.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"

namespace {

class WatchVideoPowerPlayPopup : public VideoOfferWindow {
 private:
  void PlayVideo() override {
    BonusVideoController::Instance()->TryToPlayAd(
        VideoAdType::freePowerPlay, VideoAdEntryPoint::Rewarded_Ad_Activate_Power_Play);
  }
  void OfferAgain() override { VideoSlots::Of(VideoAdType::freePowerPlay).Offer(true); }
};
REGISTER_COMPONENT(WatchVideoPowerPlayPopup, VideoOfferWindow)

// Can be tapped while a video is ready.
class WatchVideoPowerPlayButton : public FrameSkipper {
 public:
  void OnEnabled() override { UpdateLogic(); }
  void UpdateLogic() override {
    Get<Button>()->SetUsable(!ApplovinMaxPlugin::Instance() || BonusVideoController::VideoReady());
  }
};
REGISTER_COMPONENT(WatchVideoPowerPlayButton, FrameSkipper)

}  // namespace

FILL_SLOTS { VideoOfferWindow::Answer<WatchVideoPowerPlayPopup>(VideoAdType::freePowerPlay); }
