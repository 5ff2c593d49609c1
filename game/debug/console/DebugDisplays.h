#pragma once
// The small displays of the staff's layer (debug/Layer).
#include <functional>
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SceneSingleton.h"
#include "runtime/scene/Routine.h"

class Label;
class Panel;
class TextPane;

// A short message that fades in and out. It keeps real time, since the staff stop the game's.
class DebugMessageDisplay : public SceneSingleton<DebugMessageDisplay> {
 public:
  static void Describe(ClassTable<DebugMessageDisplay>& t);
  static void DisplayMessage(const std::string& text, float seconds);  // makes the toast if need be

  Ref<Label> textMessage;
  Ref<Panel> canvasGroup;

  void ShowMessage(const std::string& text, float seconds);
  void HideMessage() { FadeCanvas(1, 0, kFade); }
  void OnClick() { HideMessage(); }
  void FadeCanvas(float from, float to, float duration);  // ends any other fade, and the wait

  void InitSceneSingleton() override { Owner()->KeepAcrossLoads(); }

 private:
  static constexpr float kFade = 0.25f;
  Routine Fade(float from, float to, float duration);
  Routine HideAfter(float seconds);
};

// One window of text that traces a feature's state.
class TMRHUDWindow : public SceneSingleton<TMRHUDWindow> {
 public:
  static void Describe(ClassTable<TMRHUDWindow>& t);
  // In place of the one before. Without `alwaysUpdate` the text is asked for once.
  static void SetupHUD(const std::string& name, std::function<std::string()> callbackfunc,
                       bool alwaysUpdate);
  // The last 11,000 letters, from the start of the line in which they begin.
  static std::string ClipStringForTextDisplay(const std::string& text);

  Ref<Object> uiobject;
  Ref<TextPane> nfo;
  Ref<Label> title;

  void Close() { uiobject->SetActive(false); }
  void OnDrag(Vec2 by);

  void OnStart() override;
  void OnFrame() override;

 private:
  std::function<std::string()> callback;
  bool alwaysUpdate = true, hasUpdated = false;
};

// The branch and time of the build.
class TMRBuildBranchDisplay : public SceneSingleton<TMRBuildBranchDisplay> {
 public:
  static void Describe(ClassTable<TMRBuildBranchDisplay>& t);

  Ref<Label> textDisplay;

  void Toggle();
  void InitSceneSingleton() override;
};

// The date that the game believes in, while the clock is shifted.
class TMRDateTimeDisplay : public SceneSingleton<TMRDateTimeDisplay> {
 public:
  static void Describe(ClassTable<TMRDateTimeDisplay>& t);
  static void UpdateDateTimeDisplay();

  Ref<Object> uiobject;
  Ref<Label> label;

  void InitSceneSingleton() override;
  void OnEnabled() override { UpdateDateTimeDisplay(); }
};
