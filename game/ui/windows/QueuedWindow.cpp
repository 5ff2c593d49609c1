#include "game/ui/windows/QueuedWindow.h"

#include "game/ui/windows/StrayTaps.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"

REGISTER_COMPONENT(QueuedWindow, Component)

static double lastClosed = -1;

bool IsStrayTap() {
  constexpr double kStrayTaps = 0.5;
  const double since = Time::RealNow() - lastClosed;
  return since >= 0 && since < kStrayTaps;  // the clock begins anew with each test's game
}

void QueuedWindow::Describe(ClassTable<QueuedWindow>& t) {
  t.Field("DarkenBackgroundType", &QueuedWindow::DarkenBackgroundType);
  t.Field("AllowClickThrough", &QueuedWindow::AllowClickThrough);
  t.Field("useFullScreen", &QueuedWindow::useFullScreen);
  t.Field("hideReelsInFullScreen", &QueuedWindow::hideReelsInFullScreen);
  t.Field("sendTakeFocusNotification", &QueuedWindow::sendTakeFocusNotification);
  t.Field("sound", &QueuedWindow::sound, "sound");
}

void QueuedWindow::SetCallbacks(Callback onEnable, Callback onDisable) {
  callback_OnEnable = std::move(onEnable);
  callback_OnDisable = std::move(onDisable);
}

// Copies, since a callback may replace the callbacks.
void QueuedWindow::OnEnabled() {
  Art::ShowLateBriefly();
  if (!sound.empty()) Sound::Play(sound, {.group = "UI"});
  if (Callback callback = callback_OnEnable) callback(this);
}

void QueuedWindow::OnDisabled() {
  if (!AllowClickThrough) lastClosed = Time::RealNow();
  if (Callback callback = callback_OnDisable) callback(this);
}
