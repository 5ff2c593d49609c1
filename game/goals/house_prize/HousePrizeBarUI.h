#pragma once
// The house at the left of the reels, whose window fills with gold. A tap opens its popup.
#include <vector>

#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"

class HousePrizePopup;
class Label;
class ProgressBar;

class HousePrizeBarUI : public Component {
 public:
  static void Describe(ClassTable<HousePrizeBarUI>& t);

  static constexpr float SLIDER_UPDATE_TIME = 3;  // seconds for the whole bar

  void UpdateHousePrizeUI();
  void ToggleMasterUI();
  void SetSpinsCount();
  void TweenProgressBar(float toValue);
  void HideHousePrizePopup(bool show, bool immediate);
  void ToggleProgressBarGroup();
  void LockPopup(bool state) { lockPopup = state; }
  float sliderValue() const;

  void OnStart() override;

 private:
  void Init();
  void OnLevelUp();
  void onSideBarClicked();
  void OnDisplayUIElement() { HideHousePrizePopup(false, true); }
  void RefreshLock();
  void OnTweenFinish(bool isFull);
  void SetSliderValue(float value);
  void SetShineEffect();

  Ref<Object> mainUI, progressBarGroup, shineEffect, glowEffect, sparkleEffect;
  Ref<ProgressBar> progressSlider;
  Ref<Label> goalLabel, levelLabel, spinsLeftLabel;
  std::vector<Ref<Object>> inPlayShownObjects, masterShownObjects;
  Ref<HousePrizePopup> housePrizePopup;
  bool lockPopup = false;
  Tween filling_;
};
