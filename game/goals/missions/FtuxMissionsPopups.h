#pragma once
// Pays a mission. With a video it pays double, and does so before the video: afterwards the popup
// only shows what was paid.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Button;
class CountUpLabel;
class StarGroup;

class FtuxMissionsRewardCollectPopup : public Component {
 public:
  static void Describe(ClassTable<FtuxMissionsRewardCollectPopup>& t);

  Ref<CountUpLabel> rewardTickUpLabel;
  Ref<Button> collectButton, doubleCoinsButton, closeButton;
  Ref<Object> coinStartPos, bankTransform;
  Ref<StarGroup> stars;

  void Setup(bool videoWatched);
  void ClosePopup() { SetActive(false); }
  void OnClick_Button();       // doubles it
  void OnClick_CloseButton();  // takes it as it is

  void OnEnabled() override;
  void OnAppFocus(bool focused) override;

 private:
  bool TakeTap();  // the first of a showing
  void SetButtons(bool usable);
  void Reward(bool isBonus);
  void FlyCoinsAndClose();
  void PlayRewardTickUpAnim();

  static inline Decimal baseReward;
  bool isVideoWatched = false, collectButtonClicked = false;
  bool isAppOffFocus = false, awaitsVideo_ = false;
};
