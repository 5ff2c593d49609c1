/*
 * Shows the reward of a finished mission, offers to double it for a video, and announces the end
 * of the chain. Setup(false) prepares the first showing; a tap pays through the manager, and after
 * a completed video Setup(true) shows the doubled sum without paying again. An interrupted video
 * leads to a popup that offers another try. The paths end in EndMissionReward, which refreshes the
 * player's numbers and checks for the last mission.
 */
#include "game/goals/missions/FtuxMissionsPopups.h"

#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/Localization.h"
#include "game/goals/missions/FtuxMissionsBarUI.h"
#include "game/goals/missions/FtuxMissionsManager.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/ui/effects/CloseAfterCoins.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/text/CountUpLabel.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowSlots.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"

static void EndMissionReward() {
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
  FtuxMissionsManager::CheckMissionComplete();
}

REGISTER_COMPONENT(FtuxMissionsRewardCollectPopup, Component)
void FtuxMissionsRewardCollectPopup::Describe(ClassTable<FtuxMissionsRewardCollectPopup>& t) {
  using Self = FtuxMissionsRewardCollectPopup;
  t.Field("rewardTickUpLabel", &Self::rewardTickUpLabel).Field("stars", &Self::stars);
  t.Field("collectButton", &Self::collectButton).Field("closeButton", &Self::closeButton);
  t.Field("doubleCoinsButton", &Self::doubleCoinsButton);
  t.Field("coinStartPos", &Self::coinStartPos).Field("bankTransform", &Self::bankTransform);
  t.Call("OnClick_Button", &Self::OnClick_Button);
  t.Call("OnClick_CloseButton", &Self::OnClick_CloseButton);
  t.Call("OnBackKey", &Self::OnClick_CloseButton);
  t.Call("CountUp", &Self::PlayRewardTickUpAnim);
}

// Run once for the reward and again after the video. The second time baseReward is kept as it is,
// because the manager has already moved on to the next mission, whose reward would be the wrong
// one.
void FtuxMissionsRewardCollectPopup::Setup(bool videoWatched) {
  isVideoWatched = videoWatched;
  // Opens the popup to one more tap; without this the tap that led to the video would block the
  // closing one.
  collectButtonClicked = awaitsVideo_ = false;
  if (const auto* missions = FtuxMissionsManager::Instance(); missions && !videoWatched) {
    baseReward = missions->CurrentMission->Reward;
    Get<WindowFrame>()->SetText(FtuxMissionsData::TextOf(*missions->CurrentMission));
  }
  doubleCoinsButton->SetActive(!videoWatched && BonusVideoController::VideoReady());
  closeButton->SetActive(!videoWatched);
  SetButtons(true);
  stars->Setup(FtuxMissionStatus::CompletedMissionsCount);
  rewardTickUpLabel->FinishAt(baseReward);
  // An active popup will not be enabled again, so the count is started here; a hidden one gets it
  // from OnEnabled.
  if (videoWatched && IsActive()) CallLater("CountUp", 0.3f);
}

void FtuxMissionsRewardCollectPopup::OnEnabled() {
  if (FtuxMissionsManager::Instance()) {
    if (ButtonAutoSpin* spin = ButtonAutoSpin::Instance()) spin->CancelAutoSpin();
  }
  if (isVideoWatched) CallLater("CountUp", 0.3f);
}

void FtuxMissionsRewardCollectPopup::PlayRewardTickUpAnim() {
  // The label stands at the single reward and now moves to the double, say from 7,500 to 15,000.
  if (isVideoWatched) rewardTickUpLabel->SetText(baseReward * 2, baseReward);
}

void FtuxMissionsRewardCollectPopup::SetButtons(bool usable) {
  for (Button* button : {collectButton, doubleCoinsButton, closeButton}) button->SetUsable(usable);
}

// True for the first tap only. The flag is needed besides the disabled buttons, since the back key
// reaches the same handler without a button.
bool FtuxMissionsRewardCollectPopup::TakeTap() {
  SetButtons(false);
  return !std::exchange(collectButtonClicked, true);
}

void FtuxMissionsRewardCollectPopup::OnClick_Button() {
  if (!TakeTap()) return;
  // The double reward is paid before the video starts, so nothing that happens during the video
  // can hold it back.
  Reward(true);
  // Set before the video is asked for, because Setup(true) clears it; set afterwards, it would
  // stay on when no video could be started.
  awaitsVideo_ = true;
  if (!FtuxMissionsManager::ShowRewardVideo()) Setup(true);
}

void FtuxMissionsRewardCollectPopup::OnClick_CloseButton() {
  if (!TakeTap()) return;
  // After a video the sum has already been paid, so this tap only sends the coins and closes.
  if (!isVideoWatched) Reward(false);
  FlyCoinsAndClose();
}

void FtuxMissionsRewardCollectPopup::Reward(bool isBonus) {
  if (auto* missions = FtuxMissionsManager::Instance()) missions->CollectReward(isBonus);
}

void FtuxMissionsRewardCollectPopup::FlyCoinsAndClose() {
  EndMissionReward();  // first: the purse that comes now counts with its coins
  CoinsEffectsManager* coins = CoinsEffectsManager::Instance();
  coins->PlayEffect(coinStartPos, bankTransform, true, 2.5f);
  if (isVideoWatched) {  // they were paid before the video
    // The balance already contains both halves. With 115,000 credits and a reward of 7,500 the
    // display is set back to 100,000, and the coins bring the rest.
    coins->StatView->ForceValue(Player::Instance().credits() - baseReward * 2);
  }
  CloseAfterCoins(this);
}

// Back from a video that ran outside the game, and of which nothing was heard.
void FtuxMissionsRewardCollectPopup::OnAppFocus(bool focused) {
  // Stores the new state and reads the old one in a single step: only a change from unfocused to
  // focused counts as coming back, not a second focus notice.
  const bool isBack = std::exchange(isAppOffFocus, !focused) && focused;
  const BonusVideoController* videos = BonusVideoController::Instance();
  if (!isBack || !awaitsVideo_ || (videos && videos->currentlyWatchingAd())) return;
  // After the last mission the popup stays, so that closing it leads on to the final one;
  // otherwise it just closes, as the reward was paid before the video.
  FtuxMissionStatus::IsCompleted() ? Setup(true) : ClosePopup();
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

namespace {

class FtuxMissionsCompletePopup : public Component {
  void OnEnabled() override {
    auto* frame = Get<WindowFrame>();
    // Where daily goals cannot be shown, and always in Hollowmere, the text leaves them out and
    // the only choice is OK.
    if (!WindowSlots::CanDailyGoalsBeShown() ||
        CanopexGames::IsPlaying(CanopexGames::GameNames::Hollowmere)) {
      frame->SetText(Localization::Localize("ftux_missions_complete_desc_no_daily_goals"));
      frame->SetChoices({{Localization::Localize("ok_upper")}});
    } else {
      frame->SetText(Localization::Localize("ftux_missions_complete_desc"));
      frame->SetChoices({{Localization::Localize("show_me_upper"), OnClick_ShowMe}});
    }
  }
  static void OnClick_ShowMe() {
    ConnectionlessPopupManager::EnableWindow("DailyGoalsPopup", 1, true);
  }
};
REGISTER_COMPONENT(FtuxMissionsCompletePopup, Component)

class FtuxMissionsBonusVideoIncompletePopup : public Component {
  void OnEnabled() override {
    Get<WindowFrame>()->Show(Localization::Localize("ftux_video_incomplete_title"),
                             Localization::Localize("ftux_video_incomplete_desc"),
                             {{Localization::Localize("ftux_watch_again"), OnCLick_WatchAgain}},
                             EndMissionReward);
  }
  static void OnCLick_WatchAgain() {
    // If a video starts, its Completed or Interrupted slot carries on from there; if not, the
    // reward is wrapped up here.
    if (!FtuxMissionsManager::ShowRewardVideo()) EndMissionReward();
  }
};
REGISTER_COMPONENT(FtuxMissionsBonusVideoIncompletePopup, Component)

}  // namespace

FILL_SLOTS {
  using Popups = ConnectionlessPopupManager;
  using Reward = FtuxMissionsRewardCollectPopup;
  VideoSlots::Of(VideoAdType::ftuxMissions).Completed = [] {
    Reward* popup = Popups::GetWindow<Reward>();
    if (!popup) return;
    // Comes before the popup is enabled, because OnEnabled reads isVideoWatched to decide whether
    // to count up.
    popup->Setup(true);
    if (!popup->IsActive()) Popups::EnableWindow<Reward>(999, true);
  };
  VideoSlots::Of(VideoAdType::ftuxMissions).Interrupted = [] {
    // The reward popup is closed first, so that the offer to watch again does not compete with it.
    if (Reward* popup = Popups::GetWindow<Reward>()) popup->ClosePopup();
    CanvasWindowManager::Instance()->ShowCanvasMonolith("FtuxMissionsBonusVideoIncompletePopup", 0);
  };
}
