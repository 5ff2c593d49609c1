/*
 * Four small staff displays, each a scene singleton: a message that fades in and out, a window
 * that shows the text a callback returns, the branch and time of the build, and the simulated
 * date. The first two are put into StaffSlots, through which other code can call them. The message
 * runs on routines, the window asks its callback from OnFrame, and the date follows ValueChanged.
 */
#include "game/debug/console/DebugDisplays.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/ValueChanged.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/debug/console/TextPane.h"
#include "game/staff/StaffPage.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

FILL_SLOTS {
  StaffSlots::DisplayMessage = DebugMessageDisplay::DisplayMessage;
  StaffSlots::ShowHud = TMRHUDWindow::SetupHUD;
}

// --- DebugMessageDisplay

REGISTER_COMPONENT(DebugMessageDisplay, Component)
void DebugMessageDisplay::Describe(ClassTable<DebugMessageDisplay>& t) {
  t.Field("textMessage", &DebugMessageDisplay::textMessage);
  t.Field("canvasGroup", &DebugMessageDisplay::canvasGroup);
  t.Call("OnClick", &DebugMessageDisplay::OnClick);
}

void DebugMessageDisplay::DisplayMessage(const std::string& text, float seconds) {
  if (!Instance()) Template::Make("debug/Message");  // which logs its absence
  // Asked again because the making may have failed; the message is then dropped.
  if (Instance()) Instance()->ShowMessage(text, seconds);
}

// FadeCanvas stops the routines that run here, so the new wait has to start after it. A second
// message thus ends the wait of the first and gets its own full time. The wait runs alongside the
// fade-in: with 2 seconds, fading out begins about 2 seconds after this call.
void DebugMessageDisplay::ShowMessage(const std::string& text, float seconds) {
  constexpr Vec2 kMargins{72, 44};
  textMessage->SetText(Stressed(text));
  // Measured from the text that was just set, so the order of these two lines matters.
  canvasGroup->Get<Sprite>()->size = textMessage->NaturalSize() + kMargins;
  canvasGroup->SetActive(true);
  FadeCanvas(0, 1, kFade);
  Start(HideAfter(seconds));
}

void DebugMessageDisplay::FadeCanvas(float from, float to, float duration) {
  StopAll();
  Start(Fade(from, to, duration));
}

// Goes forward by a fixed step each frame, not by scaled time, so it also runs while the game is
// paused. The last step may pass 1, hence the min. A fade to 0 ends by switching the object off,
// which ShowMessage undoes.
Routine DebugMessageDisplay::Fade(float from, float to, float duration) {
  for (float t = 0; t < 1;) {
    t += Time::kStep / duration;
    canvasGroup->SetAlpha(Lerp(from, to, std::min(t, 1.f)));
    co_await NextFrame();
  }
  canvasGroup->SetAlpha(to);
  if (to < 0.01f) canvasGroup->SetActive(false);
}

Routine DebugMessageDisplay::HideAfter(float seconds) {
  co_await RealSeconds(seconds);
  // This stops the component's routines, the present one among them, so it has to stay the last
  // step.
  HideMessage();
}

// --- TMRHUDWindow

REGISTER_COMPONENT(TMRHUDWindow, Component)
void TMRHUDWindow::Describe(ClassTable<TMRHUDWindow>& t) {
  t.Field("uiobject", &TMRHUDWindow::uiobject).Field("nfo", &TMRHUDWindow::nfo);
  t.Field("title", &TMRHUDWindow::title);
  t.Call("Close", &TMRHUDWindow::Close).Call("OnDrag", &TMRHUDWindow::OnDrag);
}

// The callback is kept and called in later frames, so whatever it captures must live as long as it
// may be shown. Clearing hasUpdated makes even a static window ask once more.
void TMRHUDWindow::SetupHUD(const std::string& name, std::function<std::string()> callbackfunc,
                            bool alwaysUpdate) {
  TMRHUDWindow* hud = Instance();
  if (!hud || !callbackfunc) return;
  hud->alwaysUpdate = alwaysUpdate;
  hud->uiobject->SetActive(true);
  if (hud->title) hud->title->SetText(alwaysUpdate ? name : name + "(static)");
  if (hud->nfo) hud->nfo->ShowStart();
  hud->callback = std::move(callbackfunc);
  hud->hasUpdated = false;
}

// Walks back from the end and counts only bytes that begin a UTF-8 letter, so a letter of two
// bytes counts once and is not cut in half. It then goes back to the newline before that place,
// which is kept as the first character; the result can therefore be longer than the limit. Without
// such a newline it starts at the letter itself.
std::string TMRHUDWindow::ClipStringForTextDisplay(const std::string& text) {
  constexpr int kMostLetters = 11000;
  std::size_t cut = text.size();
  for (int letters = 0; cut > 0 && letters < kMostLetters;) {
    bool continuesLetter = (text[--cut] & 0xC0) == 0x80;
    if (!continuesLetter) ++letters;
  }
  if (cut == 0) return text;
  std::size_t lineStart = text.rfind('\n', cut - 1);
  return text.substr(lineStart == text.npos ? cut : lineStart);
}

void TMRHUDWindow::OnDrag(Vec2 by) { uiobject->SetPosition(uiobject->Position().XY() + by); }

// SetupHUD may have come before the start; a window that already has its callback stays open.
void TMRHUDWindow::OnStart() {
  if (!callback) Close();
}

void TMRHUDWindow::OnFrame() {
  if (!uiobject->IsOn() || (hasUpdated && !alwaysUpdate)) return;
  hasUpdated = true;
  if (callback && nfo) nfo->SetText(ClipStringForTextDisplay(callback()));
}

// --- TMRBuildBranchDisplay

REGISTER_COMPONENT(TMRBuildBranchDisplay, Component)
void TMRBuildBranchDisplay::Describe(ClassTable<TMRBuildBranchDisplay>& t) {
  t.Field("textDisplay", &TMRBuildBranchDisplay::textDisplay);
}

void TMRBuildBranchDisplay::InitSceneSingleton() { textDisplay->SetActive(false); }

void TMRBuildBranchDisplay::Toggle() {
  const ApplicationConfig& app = AppConfigs::Get().appConfig;
  // An empty branch, for example, is shown as "(unknown branch)".
  auto known = [](const std::string& text, const char* what) {
    return text.empty() ? Str("(unknown ", what, ")") : text;
  };
  textDisplay->SetText(
      Str(known(app.GitBranch, "branch"), "\n<size=70%>", known(app.BuildTime, "time"), "</size>"));
  textDisplay->SetActive(!textDisplay->Owner()->IsOn());
}

// --- TMRDateTimeDisplay

REGISTER_COMPONENT(TMRDateTimeDisplay, Component)
void TMRDateTimeDisplay::Describe(ClassTable<TMRDateTimeDisplay>& t) {
  t.Field("uiobject", &TMRDateTimeDisplay::uiobject).Field("label", &TMRDateTimeDisplay::label);
}

void TMRDateTimeDisplay::InitSceneSingleton() {
  ValueChanged::listeners.Add(this, [](std::string_view, std::string_view property) {
    if (property == "SimulatedDate") UpdateDateTimeDisplay();
  });
}

void TMRDateTimeDisplay::UpdateDateTimeDisplay() {
  TMRDateTimeDisplay* display = Instance();
  if (!display) return;
  // A shift of zero seconds means the real date, for which the display is hidden.
  display->uiobject->SetActive(DateTimeCheat::Seconds() != 0);
  display->label->SetText(DateTimeCheat::GetSimulatedDate());
}
