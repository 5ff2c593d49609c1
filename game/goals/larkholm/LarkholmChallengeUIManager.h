#pragma once
// The challenge on the machine screen: its clock and chests beside the reels, and the plate over
// the locked bet, which tells the time too, as a machine's own panel may cover the clock. It tells
// the controller of each spin, and opens the windows at start and end.
#include <vector>

#include "core/DateTime.h"
#include "game/app/singletons/SceneSingleton.h"

class Label;
class ProgressBar;
struct Notification;

class LarkholmChallengeProgressBar : public Component {
 public:
  static void Describe(ClassTable<LarkholmChallengeProgressBar>& t);

  void UpdateProgress(bool chestAnimate);
  void UpdateTimeLeft(TimeSpan timeLeft);

  void OnEnabled() override;

 private:
  void SetProgressBar(float target, bool chestAnimate);
  Routine AnimateChest();
  Routine AnimateBarProgress(float target);

  Ref<ProgressBar> progressSlider;
  std::vector<Ref<Object>> chests;
  std::vector<Ref<Label>> chestsMult;  // each on a tag of its own
  std::vector<Ref<Label>> timerLabels;
  Ref<Object> chestAnim;
  float progressDone = 0;  // where the bar is heading
};

class LarkholmChallengeUIManager : public SceneSingleton<LarkholmChallengeUIManager> {
 public:
  static void Describe(ClassTable<LarkholmChallengeUIManager>& t);

  void ToggleHUD(bool isOn) { gameUI->SetActive(isOn); }
  void SetProgressBar() { progressBar->UpdateProgress(false); }
  void SetProgressFromHack() { progressBar->UpdateProgress(true); }

  void InitSceneSingleton() override;

 private:
  void BeginWindowsWith(const char* window);
  void StartLarkholmChallenge();
  void OnSpinStarted();
  void OnSpinEnded();
  void OnLarkholmChallengeUpdate();
  void OnProgressBarClicked();
  void BetLockRefresh();
  void CheckGameEnd();
  void OnPurchaseCompleted(const Notification& notice);

  Ref<Object> gameUI, lockedBet;
  Ref<LarkholmChallengeProgressBar> progressBar;
  Ref<Label> lockedBetLabel;
};
