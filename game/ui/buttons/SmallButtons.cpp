/*
 * Two buttons set up by text fields: one loads a scene after a short wait, the other opens a popup
 * by its class name. The scene button announces the load at the tap, which gives observers the
 * length of the delay to prepare.
 */
#include "game/ui/buttons/SmallButtons.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/AppConfigs.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LoadSceneButton, Component)
REGISTER_COMPONENT(OnClickEnableWindow, Component)

void LoadSceneButton::Describe(ClassTable<LoadSceneButton>& t) {
  t.Field("sceneName", &LoadSceneButton::sceneName).Field("delay", &LoadSceneButton::delay);
  t.Call("OnClick", &LoadSceneButton::OnClick).Call("LoadScene", &LoadSceneButton::LoadScene);
}

void LoadSceneButton::OnClick() {
  if (!IsEnabled()) return;
  // A second tap starts the wait again instead of loading twice: with a delay of 0.8, taps at 0
  // and 0.5 load at 1.3.
  CancelCall("LoadScene");
  NotificationCenter::PostNotification(this, kOtherLevelLoadingSoon);
  CallLater("LoadScene", delay);
}

void LoadSceneButton::LoadScene() {
  // "Club" anywhere in the name counts. With a gamePathName of "Abc", "Lobby" becomes "Abc_Lobby",
  // while "ClubHome" stays as it is.
  bool isWhole = Contains(sceneName, "Club");
  TMRWrapper::LoadLevel(isWhole ? sceneName
                                : Str(AppConfigs::Get().appConfig.gamePathName, "_", sceneName));
}

void OnClickEnableWindow::Describe(ClassTable<OnClickEnableWindow>& t) {
  t.Field("windowToEnable", &OnClickEnableWindow::windowToEnable);
  t.Call("OnClick", &OnClickEnableWindow::OnClick);
}

void OnClickEnableWindow::OnClick() {
  // A button without a window name does nothing when tapped.
  if (windowToEnable.empty()) return;
  ConnectionlessPopupManager::EnableWindowPopup(windowToEnable, 128, true);
}
