/*
 * Shows the current mission beside the reels as text, a progress bar, stars and a shine.
 * UpdateMissionUI sets it all at once from the manager, while TweenProgressBar only moves the bar
 * through the routine Slide. A slide that arrives at either end of the bar leads back to
 * UpdateMissionUI. Both ways in first stop the slide held in sliding_, so two never pull at the
 * bar together.
 */
#include "game/goals/missions/FtuxMissionsBarUI.h"

#include <algorithm>
#include <cmath>

#include "game/app/bus/NotificationCenter.h"
#include "game/goals/missions/FtuxMissionsManager.h"
#include "game/ui/behaviours/StatusBars.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(StarGroup, Component)
void StarGroup::Describe(ClassTable<StarGroup>& t) {
  t.Field("filledSp", &StarGroup::filledSp).Field("emptySp", &StarGroup::emptySp);
  t.Field("stars", &StarGroup::stars);
}

// With 2 filled, stars 0 and 1 get the filled picture and the others the empty one; a count beyond
// the row fills it all.
void StarGroup::Setup(int filledStarsCount) {
  for (int i = 0; i < std::ssize(stars); ++i) {
    stars[i]->SetPicture(i < filledStarsCount ? filledSp : emptySp);
  }
}

REGISTER_COMPONENT(FtuxMissionsBarUI, Component)
void FtuxMissionsBarUI::Describe(ClassTable<FtuxMissionsBarUI>& t) {
  using Self = FtuxMissionsBarUI;
  t.Field("mainUI", &Self::mainUI).Field("progressSlider", &Self::progressSlider);
  t.Field("goalLabel", &Self::goalLabel).Field("stars", &Self::stars);
  t.Field("shineEffect", &Self::shineEffect).Field("sparkleEffect", &Self::sparkleEffect);
  t.Call(kShowLeftStatusBar, &Self::SetShineEffect);
  t.Call(kHideLeftStatusBar, &Self::OnHideLeftStatusBar);
}

void FtuxMissionsBarUI::OnCreated() {
  NotificationCenter::AddObserver(this, kShowLeftStatusBar);
  NotificationCenter::AddObserver(this, kHideLeftStatusBar);
}

void FtuxMissionsBarUI::UpdateMissionUI() {
  const FtuxMissionsManager* missions = FtuxMissionsManager::Instance();
  if (!missions || !missions->CurrentMission) return;
  // A slide left running would overwrite the jump below on its next frame.
  Stop(sliding_);
  goalLabel->SetText(FtuxMissionsData::TextOf(*missions->CurrentMission));
  progressSlider->Jump(std::clamp(missions->GetCurrentMissionProgress(), 0.f, 1.f));
  sparkleEffect->SetActive(progressSlider->Value() >= 1);
  stars->Setup(FtuxMissionStatus::CompletedMissionsCount);
  SetShineEffect();
}

void FtuxMissionsBarUI::TweenProgressBar(float toValue) {
  Stop(sliding_);
  sliding_ = Start(Slide(std::clamp(toValue, 0.f, 1.f)));
}

Routine FtuxMissionsBarUI::Slide(float toValue) {
  const float from = progressSlider->Value();
  // The time grows with the distance, up to a cap: from 0.25 to 0.75 takes 1 second, and anything
  // longer than 0.75 of the bar takes 1.5.
  const float seconds = std::min(SLIDER_UPDATE_TIME * std::abs(toValue - from), 1.5f);
  for (float passed = 0; passed < seconds; passed += Time::Delta()) {
    progressSlider->Jump(std::lerp(from, toValue, passed / seconds));
    co_await NextFrame();
  }
  progressSlider->Jump(toValue);
  // Cleared before OnTweenFinish, which may reach Stop(sliding_) through UpdateMissionUI while
  // this routine is still running.
  sliding_ = {};
  OnTweenFinish();
}

void FtuxMissionsBarUI::OnTweenFinish() {
  const float value = progressSlider->Value();
  if (value >= 1 || value <= 0) UpdateMissionUI();
  SetShineEffect();
}

// A bar that is nearly full shines, as far as it is filled.
void FtuxMissionsBarUI::SetShineEffect() {
  // From 0.8 up the shine goes on only if a reward could be shown now; otherwise it stays as it
  // was.
  const float value = progressSlider->Value();
  if (value < 0.8f)
    shineEffect->SetActive(false);
  else if (FtuxMissionsManager::CanRewardPlayer())
    shineEffect->SetActive(true);
  shineEffect->SetScale(Vec3(value, 1, 1));
}
