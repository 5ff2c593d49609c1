#include "game/goals/house_prize/HousePrizeBarUI.h"

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/goals/house_prize/HousePrizeManager.h"
#include "game/goals/house_prize/HousePrizePopup.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

namespace {

const HousePrizeManager& Prize() { return *HousePrizeManager::Instance(); }

}  // namespace

REGISTER_COMPONENT(HousePrizeBarUI, Component)
void HousePrizeBarUI::Describe(ClassTable<HousePrizeBarUI>& t) {
  using Self = HousePrizeBarUI;
  t.Field("mainUI", &Self::mainUI).Field("progressBarGroup", &Self::progressBarGroup);
  t.Field("progressSlider", &Self::progressSlider).Field("goalLabel", &Self::goalLabel);
  t.Field("levelLabel", &Self::levelLabel).Field("spinsLeftLabel", &Self::spinsLeftLabel);
  t.Field("shineEffect", &Self::shineEffect).Field("glowEffect", &Self::glowEffect);
  t.Field("sparkleEffect", &Self::sparkleEffect).Field("housePrizePopup", &Self::housePrizePopup);
  t.Field("inPlayShownObjects", &Self::inPlayShownObjects);
  t.Field("masterShownObjects", &Self::masterShownObjects);
  t.Call("onSideBarClicked", &Self::onSideBarClicked).Call(kLevelUp, &Self::OnLevelUp);
  t.Call(kSpinEnded, &Self::OnLevelUp);
  t.Call(kDisplayUIElement, &Self::OnDisplayUIElement);
  t.Call(kSlotMachineStateChanged, &Self::RefreshLock);
  t.Call(kToggleProgressBarGroup, &Self::ToggleProgressBarGroup);
}

void HousePrizeBarUI::OnStart() {
  NotificationCenter::AddObserver(this, kLevelUp);
  NotificationCenter::AddObserver(this, kSpinEnded);  // the missions may end between two levels
  OnLevelUp();
}

// Where a challenge has locked it, it would only stand still.
void HousePrizeBarUI::OnLevelUp() {
  if (!mainUI->IsOn() && HousePrizeManager::IsFeatureAvailable() &&
      FeatureLocker::IsGameFeatureUnlocked(GameFeature::HOUSE_PRIZE)) {
    Init();
  }
}

void HousePrizeBarUI::Init() {
  mainUI->SetActive(true);
  NotificationCenter::AddObserver(
      this, {kDisplayUIElement, kSlotMachineStateChanged, kToggleProgressBarGroup});
  UpdateHousePrizeUI();
  ToggleMasterUI();
}

// --- what it shows

void HousePrizeBarUI::UpdateHousePrizeUI() {
  goalLabel->SetText("$" + ToUpper(MetricSystem::Abbreviate(Prize().WinningsGoal())));
  levelLabel->SetText(Str(Prize().PlayerLevel()));
  filling_.Kill();
  SetSliderValue(Prize().IsMaxLevel() ? 1 : Prize().CurrentProgress());
  SetSpinsCount();
  glowEffect->SetActive(Prize().RewardThisSesion() > 0);
}

void HousePrizeBarUI::SetSpinsCount() {
  spinsLeftLabel->SetText(Str(Prize().SpinsLeft(), "/", HousePrizeManager::FEATURE_SPIN_COUNT));
}

void HousePrizeBarUI::ToggleMasterUI() {
  const bool isMaster = Prize().IsMaxLevel();
  for (Object* part : inPlayShownObjects) part->SetActive(!isMaster);
  for (Object* part : masterShownObjects) part->SetActive(isMaster);
  ToggleProgressBarGroup();
}

void HousePrizeBarUI::ToggleProgressBarGroup() {
  if (Prize().IsMaxLevel()) SetSliderValue(1);
  progressBarGroup->SetActive(!Prize().IsMaxLevel() || housePrizePopup->IsPopupActive());
}

float HousePrizeBarUI::sliderValue() const { return progressSlider->Value(); }

void HousePrizeBarUI::SetSliderValue(float value) {
  progressSlider->Jump(value);
  SetShineEffect();
}

// It stands on the sill, and reaches as high as the gold.
void HousePrizeBarUI::SetShineEffect() {
  shineEffect->SetActive(sliderValue() >= 0.8f);
  shineEffect->SetScale(Vec3(1, sliderValue(), 1));
}

void HousePrizeBarUI::TweenProgressBar(float toValue) {
  // A quick spin may come while it still fills for the level before.
  if (filling_.IsRunning() && toValue > 0 && levelLabel->Text() != Str(Prize().PlayerLevel())) {
    filling_.Complete();
  }
  filling_.Kill();
  const float seconds = std::min(SLIDER_UPDATE_TIME * std::abs(toValue - sliderValue()), 1.5f);
  filling_ = Tween::Value(this, sliderValue(), toValue, seconds, [this](float value) {
               SetSliderValue(value);
             }).Ease(Ease::Linear);
  if (toValue >= 1 || toValue <= 0) {
    filling_.OnComplete(this, [this, toValue] { OnTweenFinish(toValue >= 1); });
  }
}

void HousePrizeBarUI::OnTweenFinish(bool isFull) {
  sparkleEffect->SetActive(false);
  sparkleEffect->SetActive(isFull);
  if (isFull) Sound::Play("house_prize/level");
  UpdateHousePrizeUI();
}

// --- its popup

void HousePrizeBarUI::onSideBarClicked() {
  if (lockPopup) return;
  housePrizePopup->TogglePopup();
  ToggleProgressBarGroup();
}

void HousePrizeBarUI::HideHousePrizePopup(bool show, bool immediate) {
  housePrizePopup->ShowPopup(show, immediate);
  ToggleProgressBarGroup();
}

void HousePrizeBarUI::RefreshLock() {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  LockPopup(machine && machine->NextToken() != SpinType::NONE);
}
