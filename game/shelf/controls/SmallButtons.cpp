// What single buttons and labels do besides being tapped.
#include <string>
#include <utility>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/time/GameClock.h"
#include "game/player/Player.h"
#include "game/ui/cameras/CameraOperator.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/app/Loop.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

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

// Posts a notice.
class OnClickDispatchNotification : public Component {
 public:
  static void Describe(ClassTable<OnClickDispatchNotification>& t);
  std::string notificationName;
  void OnClick();
};

// Puts a window of the scene into the queue.
class WindowsManagerShowWindow : public Component {
 public:
  static void Describe(ClassTable<WindowsManagerShowWindow>& t);
  Ref<Object> window;  // of the scene
  void OnClick();
};

// Shows the day.
class TodaysDateNumberLabel : public Component {
 public:
  void OnStart() override;
};

REGISTER_COMPONENT(SpeedUpTimeOnClick, Component)
REGISTER_COMPONENT(DisableButtonUntilTime, Component)
REGISTER_COMPONENT(OnClickDispatchNotification, Component)
REGISTER_COMPONENT(WindowsManagerShowWindow, Component)
REGISTER_COMPONENT(TodaysDateNumberLabel, Component)

void SpeedUpTimeOnClick::Describe(ClassTable<SpeedUpTimeOnClick>& t) {
  t.Field("timeScale", &SpeedUpTimeOnClick::timeScale);
  t.Field("changeDuration", &SpeedUpTimeOnClick::changeDuration);
  t.Field("timeChangeStyle", &SpeedUpTimeOnClick::timeChangeStyle);
  t.Field("onlyActivateOncePerSession", &SpeedUpTimeOnClick::onlyActivateOncePerSession);
  t.Call("OnClick", &SpeedUpTimeOnClick::OnClick).Call("OnPress", &SpeedUpTimeOnClick::OnPress);
  t.Call("ResetTimeScale", &SpeedUpTimeOnClick::ResetTimeScale);
}

void SpeedUpTimeOnClick::OnEnabled() {
  // One flag for all buttons of this class, kept while the program runs.
  static bool alreadyEnabledThisSession = false;
  // The exchange stands first so that each enabling is noted, even by a button without the limit.
  // A limited button is thus switched off if this or another one was enabled before.
  if (std::exchange(alreadyEnabledThisSession, true) && onlyActivateOncePerSession) {
    SetActive(false);
  }
}

void SpeedUpTimeOnClick::OnClick() {
  // The style is tested first, so a tap in the other style doesn't use up the single click that
  // counts. Later taps on this component do nothing.
  if (timeChangeStyle != TimeChangeStyle::OnClick || std::exchange(clickedAlready, true)) return;
  Log::Error(Str("Changing time scale to ", timeScale));  // it stays so: let nobody overlook it
  // Timed by the real clock, as the scale that it changes would otherwise alter its own length.
  Tween::Value(this, Time::Scale(), timeScale, changeDuration, &Time::SetScale).RealTime();
}

void SpeedUpTimeOnClick::OnPress(bool isDown) {
  if (timeChangeStyle != TimeChangeStyle::WhilePressing) return;
  // From a standstill a press only brings back normal speed, 1, instead of timeScale.
  if (isDown) return Time::SetScale(Time::Scale() == 0 ? 1 : timeScale);
  // Drops a reset still waiting from an earlier release, so that just one is pending.
  CancelCall("ResetTimeScale");
  CallLater("ResetTimeScale", 0.01f);
}

// Goes to 1, whatever the scale was before the press.
void SpeedUpTimeOnClick::ResetTimeScale() { Time::SetScale(1); }

void DisableButtonUntilTime::Describe(ClassTable<DisableButtonUntilTime>& t) {
  t.Field("seconds", &DisableButtonUntilTime::seconds);
  t.Field("runOnResume", &DisableButtonUntilTime::runOnResume);
  t.Field("onResumeSeconds", &DisableButtonUntilTime::onResumeSeconds);
  t.Call("EnableButton", &DisableButtonUntilTime::EnableButton);
}

// Starts the wait afresh. With both times at 0.5, a resume 0.3 seconds after the button appeared
// would otherwise see it usable at 0.5 through the first call; cancelling that one moves it to
// 0.8.
void DisableButtonUntilTime::Disable(float time) {
  // Without a Button beside it the component has no effect.
  if (auto* button = Get<Button>()) button->SetUsable(false);
  CancelCall("EnableButton");
  CallLater("EnableButton", time);
}

void DisableButtonUntilTime::EnableButton() {
  if (auto* button = Get<Button>()) button->SetUsable(true);
}

void DisableButtonUntilTime::OnAppPause(bool paused) {
  // Going into the pause changes nothing; the wait begins on the return, when a stray tap is
  // likely.
  if (!paused && runOnResume) Disable(onResumeSeconds);
}

void OnClickDispatchNotification::Describe(ClassTable<OnClickDispatchNotification>& t) {
  t.Field("notificationName", &OnClickDispatchNotification::notificationName, "notice");
  t.Call("OnClick", &OnClickDispatchNotification::OnClick);
}

void OnClickDispatchNotification::OnClick() {
  // The notice takes this component along with the name; its last part stays empty.
  NotificationCenter::PostNotification({this, notificationName, {}});
}

void WindowsManagerShowWindow::Describe(ClassTable<WindowsManagerShowWindow>& t) {
  t.Field("window", &WindowsManagerShowWindow::window);
  t.Call("OnClick", &WindowsManagerShowWindow::OnClick);
}

void WindowsManagerShowWindow::OnClick() {
  // With no window set, or no queue to put it in, a tap does nothing.
  OtherWindowsManager* queue = window ? OtherWindowsManager::Instance() : nullptr;
  if (queue) queue->ShowWindow(window);
}

void TodaysDateNumberLabel::OnStart() {
  // Adds a Label if the object has none. The text is set once, so it stays the same when midnight
  // passes.
  Owner()->GetOrAdd<Label>()->SetText(GameClock::Now().ToText("MM/dd/yyyy"));
}

// Saves, and ends the game at once.
class QuitGameButton : public Component {
 public:
  static void Describe(ClassTable<QuitGameButton>& t) {
    // Both names lead to the same method, so a template may use either.
    t.Call("OnClick", &QuitGameButton::OnQuitGamePressed);
    t.Call("OnQuitGamePressed", &QuitGameButton::OnQuitGamePressed);
  }
  void OnQuitGamePressed() {
    // Must come before Quit, so that the state is saved while the game still runs.
    Player::Instance().SaveState(true);
    Loop::Quit();
  }
};
REGISTER_COMPONENT(QuitGameButton, Component)

// Another picture while its button is pressed or pointed at: over the normal one, or in its place.
class UIButtonSwitch : public Component {
 public:
  static void Describe(ClassTable<UIButtonSwitch>& t) {
    t.Field("normal", &UIButtonSwitch::normal).Field("highlight", &UIButtonSwitch::highlight);
    t.Field("closeNormal", &UIButtonSwitch::closeNormal);
    // Press and hover share one method, and the latest of them decides: a release shows the normal
    // picture even if the pointer is still over the button.
    t.Call("OnPress", &UIButtonSwitch::SetHightLight)
        .Call("OnHover", &UIButtonSwitch::SetHightLight);
  }
  // Starting and ending on the normal picture keeps a highlight from lasting through a time when
  // the button is off.
  void OnEnabled() override { SetHightLight(false); }
  void OnDisabled() override { SetHightLight(false); }

 private:
  void SetHightLight(bool isHighlight) {
    // Both pictures are needed; with one missing, the other is left as it is.
    if (!normal || !highlight) return;
    // A change still under way would hide its picture after 0.1 seconds, which may be the very one
    // that is shown now.
    StopAll();
    // When called from OnDisabled the pictures are set at once, since a component that is going
    // off shouldn't depend on a routine that has to wait.
    if (closeNormal && IsEnabled()) {
      Start(hideNormal(isHighlight));
    } else {
      normal->SetActive(true);
      highlight->SetActive(isHighlight);
    }
  }
  // Shows the new picture first and hides the old one after 0.1 seconds, so there is no moment
  // with neither.
  Routine hideNormal(bool isHighlight) {
    (isHighlight ? highlight : normal)->SetActive(true);
    co_await Seconds(0.1f);
    (isHighlight ? normal : highlight)->SetActive(false);
  }

  Ref<Object> normal, highlight;
  bool closeNormal = false;
};
REGISTER_COMPONENT(UIButtonSwitch, Component)

// Turns the camera of a full-screen window on or off, or over with all that bear a name.
class CameraButtonActivate : public Component {
 public:
  static void Describe(ClassTable<CameraButtonActivate>& t) {
    t.Field("cameraOperator", &CameraButtonActivate::cameraOperator);
    t.Field("state", &CameraButtonActivate::state);
    t.Field("operatorToMatchName", &CameraButtonActivate::operatorToMatchName);
    t.Call("OnClick", &CameraButtonActivate::OnClick);
  }
  Ref<CameraOperator> cameraOperator;
  // Counts only for a cameraOperator that is set; cameras found by name are turned over instead.
  bool state = false;
  std::string operatorToMatchName;

  void OnClick() {
    // A camera given directly goes first, and the name is then not looked at.
    if (cameraOperator) return Turn(cameraOperator, state);
    // Inactive ones must be included, or a camera that is off could never be found and turned on.
    for (auto* found : Scenes::FindAll<CameraOperator>(Inactive::Include)) {
      const std::string& name = found->Name();
      // Copies made from a template may bear a suffix. For "Map" this accepts "Map", "Map(Clone)"
      // and "Map (Clone)", but not "Map2".
      const bool isMeant = name == operatorToMatchName || name == operatorToMatchName + "(Clone)" ||
                           name == operatorToMatchName + " (Clone)";
      // Each goes by its own state, so of two matching cameras, one on and one off, the two change
      // places.
      if (isMeant) Turn(found, !found->IsActive());
    }
  }

 private:
  static void Turn(CameraOperator* camera, bool on) {
    if (on)
      camera->TurnOn();
    else
      camera->TurnOff();
  }
};
REGISTER_COMPONENT(CameraButtonActivate, Component)
