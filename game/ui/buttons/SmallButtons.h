#pragma once
// What single buttons and labels of lobby and machine screens do besides being tapped.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

class LoadSceneButton : public Component {
 public:
  static void Describe(ClassTable<LoadSceneButton>& t);
  std::string sceneName;  // without the variant's name before it, but for the clubs' scenes
  float delay = 0.8f;
  void OnClick();
  void LoadScene();
};

// For debug screens: the game stays as fast as it was made.
NAMED_ENUM(TimeChangeStyle, OnClick = 0, WhilePressing = 1)
class SpeedUpTimeOnClick : public Component {
 public:
  static void Describe(ClassTable<SpeedUpTimeOnClick>& t);
  float timeScale = 8, changeDuration = 0.08f;
  TimeChangeStyle timeChangeStyle = TimeChangeStyle::OnClick;
  bool onlyActivateOncePerSession = false;
  void OnEnabled() override;
  void OnClick();
  void OnPress(bool isDown);
  void ResetTimeScale();

 private:
  bool clickedAlready = false;
};

// No tap counts in the first moment after the button appears.
class DisableButtonUntilTime : public Component {
 public:
  static void Describe(ClassTable<DisableButtonUntilTime>& t);
  float seconds = 0.5f, onResumeSeconds = 0.5f;
  bool runOnResume = true;
  void OnEnabled() override { Disable(seconds); }
  void OnAppPause(bool paused) override;
  void EnableButton();

 private:
  void Disable(float time);
};

class OnClickDispatchNotification : public Component {
 public:
  static void Describe(ClassTable<OnClickDispatchNotification>& t);
  std::string notificationName;
  void OnClick();
};

class OnClickEnableWindow : public Component {
 public:
  static void Describe(ClassTable<OnClickEnableWindow>& t);
  std::string windowToEnable;  // the class of a popup
  void OnClick();
};

class WindowsManagerShowWindow : public Component {
 public:
  static void Describe(ClassTable<WindowsManagerShowWindow>& t);
  Ref<Object> window;  // of the scene
  void OnClick();
};

class TodaysDateNumberLabel : public Component {
 public:
  void OnStart() override;
};
