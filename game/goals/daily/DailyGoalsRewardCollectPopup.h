#pragma once
// Pays the reward that waits, or offers to double it for a video. The manager keeps the reward
// until it is paid, so this window may go at any time.
#include "runtime/scene/Component.h"

class Button;
class TickUpLabel;

class DailyGoalsRewardCollectPopup : public Component {
 public:
  static void Describe(ClassTable<DailyGoalsRewardCollectPopup>& t);
  static void Open(int priority);  // if a reward waits
  // A window shows a reward to collect, or will do so after a video. The day turns after that.
  static bool IsPromised();
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnClick_Button();
  void RewardAndClose();
  void Close() { SetActive(false); }
  void SetButtons(bool usable);

  Ref<TickUpLabel> rewardLabel;
  Ref<Button> collectButton, doubleCoinsButton, closeButton;
  Ref<Object> doubleCoinsGroup, doubledMark, coinStart, bank;
  int challengeId_ = 0;  // of the goal that it shows
  bool isPaid_ = false;
};
