/*
 * Runs the paying of a goal's reward and the offer to double it for a video. The video's outcomes
 * lead back here: completion doubles the reward in the manager and opens the window again,
 * interruption shows a window with a second try, and a missing video just opens the window again.
 * Opening reads the current goal from the manager and keeps its id, which is handed back on
 * collecting. Coins fly only after the manager has accepted that id.
 */
#include "game/goals/daily/DailyGoalsRewardCollectPopup.h"

#include "game/ads/BonusVideoController.h"
#include "game/app/data/Localization.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/goals/daily/DailyGoalsPopup.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/PlayerScore.h"
#include "game/ui/effects/CloseAfterCoins.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/hud/TickUpLabel.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"

namespace {

// Does nothing without a controller. The outcome isn't returned here but arrives through the route
// filled in below for the same ad type.
void PlayVideoForGoal() {
  if (auto* videos = BonusVideoController::Instance()) {
    videos->TryToPlayAd(VideoAdType::dailyGoalsReward,
                        VideoAdEntryPoint::Rewarded_Ad_Daily_Goals_Button);
  }
}

class DailyGoalsBonusVideoIncompletePopup : public Component {
 public:
  static void Describe(ClassTable<DailyGoalsBonusVideoIncompletePopup>& t) {
    t.Call("WatchAgain", &DailyGoalsBonusVideoIncompletePopup::WatchAgain);
  }
  void WatchAgain() {
    SetActive(false);
    PlayVideoForGoal();
  }
};
REGISTER_COMPONENT(DailyGoalsBonusVideoIncompletePopup, Component)

class DailyGoalsUnlockedPopup : public Component {
 public:
  static void Describe(ClassTable<DailyGoalsUnlockedPopup>& t) {
    t.Call("ShowMe", &DailyGoalsUnlockedPopup::ShowMe);
  }
  void ShowMe() {
    ConnectionlessPopupManager::EnableWindow<DailyGoalsPopup>(1, true);
    SetActive(false);
  }
};
REGISTER_COMPONENT(DailyGoalsUnlockedPopup, Component)

}  // namespace

FILL_SLOTS {
  VideoSlots::Route& video = VideoSlots::Of(VideoAdType::dailyGoalsReward);
  video.Completed = [] {
    // Doubling has to come before opening, because OnEnabled reads IsRewardDoubled to pick the
    // total and to hide the close button.
    DailyGoalsManager::Instance()->DoubleReward();
    DailyGoalsRewardCollectPopup::Open(128);
  };
  video.Interrupted = [] {
    CanvasWindowManager::Instance()->ShowCanvasMonolith("DailyGoalsBonusVideoIncompletePopup", 128);
  };
  video.NotAvailable = [] { DailyGoalsRewardCollectPopup::Open(128); };
}

REGISTER_COMPONENT(DailyGoalsRewardCollectPopup, Component)
void DailyGoalsRewardCollectPopup::Describe(ClassTable<DailyGoalsRewardCollectPopup>& t) {
  using P = DailyGoalsRewardCollectPopup;
  t.Field("rewardLabel", &P::rewardLabel).Field("collectButton", &P::collectButton);
  t.Field("doubleCoinsButton", &P::doubleCoinsButton).Field("closeButton", &P::closeButton);
  t.Field("doubleCoinsGroup", &P::doubleCoinsGroup).Field("doubledMark", &P::doubledMark);
  t.Field("coinStart", &P::coinStart).Field("bank", &P::bank);
  t.Call("OnClick_Button", &P::OnClick_Button).Call("RewardAndClose", &P::RewardAndClose);
  // The back key collects the reward instead of merely hiding the window.
  t.Call("OnBackKey", &P::RewardAndClose);
}

void DailyGoalsRewardCollectPopup::Open(int priority) {
  if (DailyGoalsManager::Instance()->IsRewardReadyToCollect())
    ConnectionlessPopupManager::EnableWindow<DailyGoalsRewardCollectPopup>(priority, true);
}

// A window already on its way counts by itself. The other signs count only while a reward waits,
// since each of them can still lead to this window: the goals, the connection notice, the
// interrupted video's offer, or a video being watched or answered.
bool DailyGoalsRewardCollectPopup::IsPromised() {
  const auto isComing = [](const char* window) {
    return OtherWindowsManager::IsComing(ConnectionlessPopupManager::DoGetWindow(window));
  };
  if (isComing("DailyGoalsRewardCollectPopup")) return true;
  if (!DailyGoalsManager::Instance()->IsRewardReadyToCollect()) return false;
  const BonusVideoController* videos = BonusVideoController::Instance();
  return isComing("DailyGoalsPopup") || isComing("NoConnectionPopup") ||
         Scenes::Find<DailyGoalsBonusVideoIncompletePopup>() ||
         (videos && videos->currentlyWatchingAd()) || BonusVideoController::IsAnswering();
}

void DailyGoalsRewardCollectPopup::OnEnabled() {
  const DailyGoalsManager* goals = DailyGoalsManager::Instance();
  if (!goals->IsRewardReadyToCollect()) return Close();  // the day has turned while it waited
  // Kept so that collecting names the goal that was shown, even if the manager's current goal has
  // changed by then.
  challengeId_ = goals->CurrentGoal()->challengeId;
  isPaid_ = false;
  const bool isVideoWatched = goals->IsRewardDoubled(), offersVideo = goals->IsEligibleForVideo();
  Get<WindowFrame>()->SetPicture(DailyGoalMedal(goals->GetCurrentTier()));
  Get<WindowFrame>()->SetText(goals->CurrentGoal()->description);
  doubleCoinsButton->SetActive(offersVideo);
  doubleCoinsGroup->SetActive(offersVideo);
  doubledMark->SetActive(isVideoWatched);
  // Once the video is watched there is no close button, which leaves collecting as the way out.
  closeButton->SetActive(!isVideoWatched);
  SetButtons(true);
  const Decimal reward = goals->GetReward();
  rewardLabel->SetText(reward, "#,##0");
  // GetReward is treated as the single amount. With 500 after a video the label starts at 500 and
  // ticks to 1000; without a video both ends are 500.
  rewardLabel->TickTo(isVideoWatched ? reward * 2 : reward, reward, "#,##0", 0.3f);
}

void DailyGoalsRewardCollectPopup::OnDisabled() {
  if (!Frame::IsQuitting()) PlayerScore::UpdateCreditsDisplays();
}

void DailyGoalsRewardCollectPopup::SetButtons(bool usable) {
  for (Button* button : {collectButton, doubleCoinsButton, closeButton}) button->SetUsable(usable);
}

// Offline, the window makes room for the connection notice, whose callback reopens it whatever
// answer it gets. Eligibility is asked again at the click, because it may have changed since the
// window opened; without it the press simply collects.
void DailyGoalsRewardCollectPopup::OnClick_Button() {
  if (!JsonApiRequester::Instance().Reachable()) {
    Close();
    return NoConnectionPopup::ShowPopup(
        "RewardedVideoAdPopup", Localization::Localize("no_internet"), [](bool) { Open(1); });
  }
  if (!DailyGoalsManager::Instance()->IsEligibleForVideo()) return RewardAndClose();
  Close();
  PlayVideoForGoal();
}

void DailyGoalsRewardCollectPopup::RewardAndClose() {
  // A second press, or the back key while the coins fly, must not collect again.
  if (isPaid_) return;
  isPaid_ = DailyGoalsManager::Instance()->CollectReward(challengeId_);
  // A refused collection closes the window with no coins shown.
  if (!isPaid_) return Close();
  // The window stays open for the coin effect, so its buttons are switched off until
  // CloseAfterCoins ends it.
  SetButtons(false);
  CoinsEffectsManager::Instance()->PlayEffect(coinStart, bank, true, 2.5f);
  CloseAfterCoins(this);
}
