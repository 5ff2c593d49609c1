#pragma once
// Fade an object in or out and take it away afterwards: when told to, when it is shown, or when the
// scene behind it is ready.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"

class TweenAlpha;

NAMED_ENUM(DisableWhenCompleteOptions, None, Self, Parent)
NAMED_ENUM(ReadyNotification, OnMachinesRepositioned, OnReelsInitialized)
NAMED_ENUM(FadeOutOptions, Self, Parent, FirstChild)

// Switches an object off, `fadeTime` after Disable.
class DisableOnGameState : public Component {
 public:
  static void Describe(ClassTable<DisableOnGameState>& t);
  float fadeTime = 1;
  DisableWhenCompleteOptions disableWhenComplete = DisableWhenCompleteOptions::None;

  virtual void Disable();
  virtual void DisableWhenComplete();
  virtual void CancelDisable() { CancelCalls(); }
};

// The same when the lobby's row, or the reels, stand.
class DisableOnNotification : public DisableOnGameState {
 public:
  static void Describe(ClassTable<DisableOnNotification>& t);
  ReadyNotification notification = ReadyNotification::OnMachinesRepositioned;

  void OnCreated() override;
  virtual void OnMachinesRepositioned() { Disable(); }
  virtual void OnReelsInitialized() { Disable(); }
};

// The same, and fades meanwhile.
class FadeOutOnGameState : public DisableOnGameState {
 public:
  static void Describe(ClassTable<FadeOutOnGameState>& t);
  float fadeToAlpha = 0;

  void Disable() override;
  void DisableWhenComplete() override;

 private:
  Ref<TweenAlpha> tween_;
};

// When a scene has been loaded.
class FadeOutOnLevelWasLoaded : public FadeOutOnGameState {
 public:
  void OnStart() override;
};

// Only a panel is switched off afterwards, and announced; a widget just fades.
class FadeOutOnNotification : public DisableOnNotification {
 public:
  static void Describe(ClassTable<FadeOutOnNotification>& t);
  float invokeDelay = 0;
  FadeOutOptions fadeWho = FadeOutOptions::Self;
  std::string notificationOnFadeOutComplete;

  void Disable() override;
  void OnMachinesRepositioned() override;
  void OnReelsInitialized() override { OnMachinesRepositioned(); }
  void OnEnabled() override { Stop(fade_); }
  void OnDisabled() override;

 private:
  Object* Target() const;
  Routine Fade(Ref<Widget> widget);
  void FinishPanel();

  Ref<Panel> panel_;
  RoutineHandle fade_;
  bool isFadingOut = false;
};

// When it is shown.
class FadeInOnActivate : public Component {
 public:
  static void Describe(ClassTable<FadeInOnActivate>& t);
  float fadeToAlpha = 1, fadeTime = 1, delay = 0;
  bool runOnce = false;

  void OnEnabled() override;

 private:
  void FadeIn();
  bool ranAlready = false;
};

// A panel fades; a widget is gone at once and only waits out the time.
class FadeOutWhenTriggered : public Component {
 public:
  static void Describe(ClassTable<FadeOutWhenTriggered>& t);
  float fadeToAlpha = 0, fadeTime = 1, delay = 0;
  bool onlyRunOnce = false, disableWhenComplete = true, autoFadeOutOnActivate = false;
  bool fadeOutThenFadeBackIn = false, destroyAlphaTweenOnFinish = false;

  void FadeOut();
  void Reset();  // and fades out again
  void CancelFadeOut() { CancelCalls(); }
  void OnEnabled() override;

 private:
  void FadeOutNow();
  void Hide();

  Ref<TweenAlpha> tween_;
  bool ranAlready = false;
};
