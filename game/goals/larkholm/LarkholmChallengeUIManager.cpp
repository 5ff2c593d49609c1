#include "game/goals/larkholm/LarkholmChallengeUIManager.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/goals/larkholm/LarkholmChallengeController.h"
#include "game/player/Game.h"
#include "game/purchases/PurchaseModel.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

namespace {

LarkholmChallengeController& Controller() { return *LarkholmChallengeController::Instance(); }

}  // namespace

// --- the bar

REGISTER_COMPONENT(LarkholmChallengeProgressBar, Component)
void LarkholmChallengeProgressBar::Describe(ClassTable<LarkholmChallengeProgressBar>& t) {
  using Self = LarkholmChallengeProgressBar;
  t.Field("progressSlider", &Self::progressSlider).Field("timerLabels", &Self::timerLabels);
  t.Field("chests", &Self::chests).Field("chestsMult", &Self::chestsMult);
  t.Field("chestAnim", &Self::chestAnim);
}

void LarkholmChallengeProgressBar::OnEnabled() {
  if (!LarkholmChallengeController::Instance()) return;
  UpdateProgress(false);
  UpdateTimeLeft(Controller().TimeLeft());
}

void LarkholmChallengeProgressBar::UpdateProgress(bool chestAnimate) {
  const int tier = Controller().CurrentTier();
  for (int i = 0; i < std::ssize(chests); ++i) chests[i]->SetActive(i >= tier);
  for (int i = 0; i < std::ssize(chestsMult); ++i) {
    const int multiplier = Controller().GetChallengeTier(i).multiplier;
    chestsMult[i]->SetText(Str(multiplier));
    chestsMult[i]->Owner()->Parent()->SetActive(i >= tier && multiplier > 1);
  }
  const float reached = static_cast<float>(tier) + Controller().GetCurrTierProgressPercent();
  SetProgressBar(std::min(reached / LarkholmChallengeController::TotalChallengeTiers, 1.0f),
                 chestAnimate);
}

void LarkholmChallengeProgressBar::SetProgressBar(float target, bool chestAnimate) {
  StopAll();
  chestAnim->SetActive(false);
  progressSlider->Jump(chestAnimate ? progressDone : target);
  progressDone = target;
  if (!chestAnimate) return;
  if (target > progressSlider->Value()) Start(AnimateChest());
  Start(AnimateBarProgress(target));
}

Routine LarkholmChallengeProgressBar::AnimateChest() {
  chestAnim->SetActive(true);
  Sound::Play("larkholm/chest");
  co_await Seconds(1.2f);
  chestAnim->SetActive(false);
}

Routine LarkholmChallengeProgressBar::AnimateBarProgress(float target) {
  while (target - progressSlider->Value() > 0.001f) {
    const float shown = progressSlider->Value();
    progressSlider->Jump(shown + (target - shown) * Time::Delta() * 0.5f);
    co_await NextFrame();
  }
  progressSlider->Jump(target);
}

void LarkholmChallengeProgressBar::UpdateTimeLeft(TimeSpan timeLeft) {
  const int seconds = std::max(static_cast<int>(timeLeft.TotalSeconds() + 0.001), 0);
  const std::string text = FormatNumber(seconds, "00");
  if (seconds < 10 && text != timerLabels.front()->Text()) Sound::Play("larkholm/tick");
  for (Label* label : timerLabels) label->SetText(text);
}

// --- the manager

REGISTER_COMPONENT(LarkholmChallengeUIManager, Component)
void LarkholmChallengeUIManager::Describe(ClassTable<LarkholmChallengeUIManager>& t) {
  using Self = LarkholmChallengeUIManager;
  t.Field("gameUI", &Self::gameUI).Field("progressBar", &Self::progressBar);
  t.Field("lockedBet", &Self::lockedBet).Field("lockedBetLabel", &Self::lockedBetLabel);
  t.Call(kSpinStarted, &Self::OnSpinStarted).Call(kSpinEnded, &Self::OnSpinEnded);
  t.Call(kStartLarkholmChallenge, &Self::StartLarkholmChallenge);
  t.Call(kLarkholmChallengeUpdate, &Self::OnLarkholmChallengeUpdate);
  t.Call("OnProgressBarClicked", &Self::OnProgressBarClicked);
  t.Call(kBetLockRefresh, &Self::BetLockRefresh);
  t.Call(kPurchaseCompleted, &Self::OnPurchaseCompleted);
}

void LarkholmChallengeUIManager::InitSceneSingleton() {
  NotificationCenter::AddObserver(
      this, {kSpinStarted, kSpinEnded, kStartLarkholmChallenge, kLarkholmChallengeUpdate,
             kBetLockRefresh, kPurchaseCompleted});
}

void LarkholmChallengeUIManager::BeginWindowsWith(const char* window) {
  StopAll();  // a big win's wheel and its spin both ask
  Start(
      ShowBetweenSpins([window] { ConnectionlessPopupManager::EnableWindow(window, 128, true); }));
}

void LarkholmChallengeUIManager::StartLarkholmChallenge() {
  Controller().IsStarting() ? ToggleHUD(true) : BeginWindowsWith("LarkholmChallengePrompt");
}

void LarkholmChallengeUIManager::BetLockRefresh() {
  lockedBet->SetActive(Controller().IsBetLocked());
  lockedBetLabel->SetText(FormatNumber(Controller().CurrentBet(), Game::numberFormatInt));
}

void LarkholmChallengeUIManager::OnSpinStarted() {
  Controller().Play();
  if (Controller().IsBetLocked()) BetLockRefresh();  // an empty purse may have lowered the bet
}

void LarkholmChallengeUIManager::OnSpinEnded() {
  const MachineFront& machine = PlayedMachine();
  if (!Controller().IsRunning()) return Controller().IncrementCredits(machine.finalCreditPayout);
  Controller().EndSpin(machine.finalCreditPayout);
  progressBar->UpdateProgress(machine.spinType != SpinType::FREESPIN);
  CheckGameEnd();
}

void LarkholmChallengeUIManager::OnLarkholmChallengeUpdate() {
  progressBar->UpdateTimeLeft(Controller().TimeLeft());
  CheckGameEnd();
}

void LarkholmChallengeUIManager::CheckGameEnd() {
  if (!Controller().IsGameOver()) return;
  const bool isComplete = Controller().IsComplete();
  if (isComplete) Controller().DisableLarkholmChallenge();
  BeginWindowsWith(isComplete ? "LarkholmChallengeSuccess" : "LarkholmChallengeNoTime");
  ToggleHUD(false);
}

// A payment may clear after its window was closed: it buys time until the chests are collected.
// The clock waits for the next spin, so the receipt costs none of it.
void LarkholmChallengeUIManager::OnPurchaseCompleted(const Notification& notice) {
  const PurchaseRef bought = notice.Get(kPurchaseCompleted);
  if (!bought || !bought->ContainsInstruction(PurchaseCommands::LarkholmChallenge_More_Time) ||
      !Controller().IsGameOver() || Controller().IsComplete()) {
    return;
  }
  Controller().AddBoughtTime();
  StopAll();  // a window that waits for the end of a feature
  for (const char* name :
       {"LarkholmChallengeAddTime", "LarkholmChallengeNoTime", "LarkholmChallengeSuccess"}) {
    ConnectionlessPopupManager::PutAway(name);
  }
}

void LarkholmChallengeUIManager::OnProgressBarClicked() {
  SetProgressBar();
  ConnectionlessPopupManager::EnableWindow("LarkholmChallenge", 128, true);
}
