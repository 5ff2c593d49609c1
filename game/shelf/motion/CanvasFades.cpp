/*
 * Fades a panel, at once or after a delay, and lets a subclass act at two points: when a scene has
 * loaded and when the fade is over. Execute applies runOnce and the delay and then leads to
 * TweenIt, which does the fading; calling TweenIt by name passes both by.
 */
#include "game/shelf/motion/CanvasFades.h"

#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(CanvasFadeCanvasGroup, Component)
REGISTER_COMPONENT(CanvasFadeOutAndDisableOnLevelWasLoaded, CanvasFadeCanvasGroup)

void CanvasFadeCanvasGroup::Describe(ClassTable<CanvasFadeCanvasGroup>& t) {
  using Fade = CanvasFadeCanvasGroup;
  t.Field("fadeFrom", &Fade::fadeFrom).Field("fadeTo", &Fade::fadeTo);
  t.Field("duration", &Fade::duration).Field("delay", &Fade::delay);
  t.Field("runOnce", &Fade::runOnce).Field("runOnEnable", &Fade::runOnEnable);
  t.Call("Execute", &Fade::Execute).Call("TweenIt", &Fade::TweenIt);
}

void CanvasFadeCanvasGroup::OnCreated() {
  Scenes::OnLoaded().Add(this, [this](const std::string&) { SceneLoaded(); });
}

void CanvasFadeCanvasGroup::OnEnabled() {
  if (runOnEnable) Execute();
}

void CanvasFadeCanvasGroup::Execute() {
  // The mark is set even while runOnce is off, so switching runOnce on later blocks the very next
  // call.
  if (std::exchange(ranAlready, true) && runOnce) return;
  if (delay <= 0) return TweenIt();
  CancelCalls();
  CallLater("TweenIt", delay);
}

void CanvasFadeCanvasGroup::TweenIt() {
  auto* canvasGroup = Owner()->GetOrAdd<Panel>();
  // The tween is given only its end, so the start has to be set here.
  canvasGroup->SetAlpha(fadeFrom);
  fade_.Kill();
  fade_ = Tween::Alpha(canvasGroup, fadeTo, duration).Ease(Ease::Linear).OnComplete(this, [this] {
    OnCompletedTween();
  });
}
