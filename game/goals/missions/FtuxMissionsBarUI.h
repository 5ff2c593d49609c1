#pragma once
// The mission beside the reels: what to do, how far it is, and a star for each that is done.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class ProgressBar;
class Sprite;

class StarGroup : public Component {
 public:
  static void Describe(ClassTable<StarGroup>& t);

  std::string filledSp = "ui/star", emptySp = "ui/star-empty";
  std::vector<Ref<Sprite>> stars;

  void Setup(int filledStarsCount);
};

class FtuxMissionsBarUI : public Component {
 public:
  static void Describe(ClassTable<FtuxMissionsBarUI>& t);
  static constexpr float SLIDER_UPDATE_TIME = 2;  // from empty to full

  Ref<Object> mainUI, shineEffect, sparkleEffect;
  Ref<ProgressBar> progressSlider;
  Ref<Label> goalLabel;
  Ref<StarGroup> stars;

  void UpdateMissionUI();
  void TweenProgressBar(float toValue);
  void RemoveMissionUI() { mainUI->SetActive(false); }

  void OnCreated() override;
  void OnStart() override { UpdateMissionUI(); }

 private:
  Routine Slide(float toValue);
  void OnTweenFinish();
  void SetShineEffect();
  void OnHideLeftStatusBar() { shineEffect->SetActive(false); }

  RoutineHandle sliding_;
};
