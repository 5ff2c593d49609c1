#include "game/ui/buttons/SmallButtons.h"

#include <utility>

#include "core/DateTime.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/time/GameClock.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LoadSceneButton, Component)
REGISTER_COMPONENT(SpeedUpTimeOnClick, Component)
REGISTER_COMPONENT(DisableButtonUntilTime, Component)
REGISTER_COMPONENT(OnClickDispatchNotification, Component)
REGISTER_COMPONENT(OnClickEnableWindow, Component)
REGISTER_COMPONENT(WindowsManagerShowWindow, Component)
REGISTER_COMPONENT(TodaysDateNumberLabel, Component)

void LoadSceneButton::Describe(ClassTable<LoadSceneButton>& t) {
  t.Field("sceneName", &LoadSceneButton::sceneName).Field("delay", &LoadSceneButton::delay);
  t.Call("OnClick", &LoadSceneButton::OnClick).Call("LoadScene", &LoadSceneButton::LoadScene);
}

void LoadSceneButton::OnClick() {
  if (!IsEnabled()) return;
  CancelCall("LoadScene");
  NotificationCenter::PostNotification(this, "OnOtherLevelLoadingSoon");
  CallLater("LoadScene", delay);
}

void LoadSceneButton::LoadScene() {
  bool isWhole = Contains(sceneName, "Club");
  TMRWrapper::LoadLevel(isWhole ? sceneName
                                : Str(AppConfigs::Get().appConfig.gamePathName, "_", sceneName));
}

void SpeedUpTimeOnClick::Describe(ClassTable<SpeedUpTimeOnClick>& t) {
  t.Field("timeScale", &SpeedUpTimeOnClick::timeScale);
  t.Field("changeDuration", &SpeedUpTimeOnClick::changeDuration);
  t.Field("timeChangeStyle", &SpeedUpTimeOnClick::timeChangeStyle);
  t.Field("onlyActivateOncePerSession", &SpeedUpTimeOnClick::onlyActivateOncePerSession);
  t.Call("OnClick", &SpeedUpTimeOnClick::OnClick).Call("OnPress", &SpeedUpTimeOnClick::OnPress);
  t.Call("ResetTimeScale", &SpeedUpTimeOnClick::ResetTimeScale);
}

void SpeedUpTimeOnClick::OnEnabled() {
  static bool alreadyEnabledThisSession = false;
  if (std::exchange(alreadyEnabledThisSession, true) && onlyActivateOncePerSession) {
    SetActive(false);
  }
}

void SpeedUpTimeOnClick::OnClick() {
  if (timeChangeStyle != TimeChangeStyle::OnClick || std::exchange(clickedAlready, true)) return;
  Log::Error(Str("Changing time scale to ", timeScale));  // it stays so: let nobody overlook it
  Tween::Value(this, Time::Scale(), timeScale, changeDuration, &Time::SetScale).RealTime();
}

void SpeedUpTimeOnClick::OnPress(bool isDown) {
  if (timeChangeStyle != TimeChangeStyle::WhilePressing) return;
  if (isDown) return Time::SetScale(Time::Scale() == 0 ? 1 : timeScale);
  CancelCall("ResetTimeScale");
  CallLater("ResetTimeScale", 0.01f);
}

void SpeedUpTimeOnClick::ResetTimeScale() { Time::SetScale(1); }

void DisableButtonUntilTime::Describe(ClassTable<DisableButtonUntilTime>& t) {
  t.Field("seconds", &DisableButtonUntilTime::seconds);
  t.Field("runOnResume", &DisableButtonUntilTime::runOnResume);
  t.Field("onResumeSeconds", &DisableButtonUntilTime::onResumeSeconds);
  t.Call("EnableButton", &DisableButtonUntilTime::EnableButton);
}

void DisableButtonUntilTime::Disable(float time) {
  if (auto* button = Get<Button>()) button->SetUsable(false);
  CancelCall("EnableButton");
  CallLater("EnableButton", time);
}

void DisableButtonUntilTime::EnableButton() {
  if (auto* button = Get<Button>()) button->SetUsable(true);
}

void DisableButtonUntilTime::OnAppPause(bool paused) {
  if (!paused && runOnResume) Disable(onResumeSeconds);
}

void OnClickDispatchNotification::Describe(ClassTable<OnClickDispatchNotification>& t) {
  t.Field("notificationName", &OnClickDispatchNotification::notificationName);
  t.Call("OnClick", &OnClickDispatchNotification::OnClick);
}

void OnClickDispatchNotification::OnClick() {
  NotificationCenter::PostNotification(this, notificationName);
}

void OnClickEnableWindow::Describe(ClassTable<OnClickEnableWindow>& t) {
  t.Field("windowToEnable", &OnClickEnableWindow::windowToEnable);
  t.Call("OnClick", &OnClickEnableWindow::OnClick);
}

void OnClickEnableWindow::OnClick() {
  if (windowToEnable.empty()) return;
  ConnectionlessPopupManager::EnableWindowPopup(windowToEnable, 128, true);
}

void WindowsManagerShowWindow::Describe(ClassTable<WindowsManagerShowWindow>& t) {
  t.Field("window", &WindowsManagerShowWindow::window);
  t.Call("OnClick", &WindowsManagerShowWindow::OnClick);
}

void WindowsManagerShowWindow::OnClick() {
  OtherWindowsManager* queue = window ? OtherWindowsManager::Instance() : nullptr;
  if (queue) queue->ShowWindow(window);
}

void TodaysDateNumberLabel::OnStart() {
  Owner()->GetOrAdd<Label>()->SetText(GameClock::Now().ToText("MM/dd/yyyy"));
}
