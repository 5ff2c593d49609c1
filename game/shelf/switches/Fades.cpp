/*
 * Switches objects off after a delay, with or without a fade, or fades them in. In the
 * DisableOnGameState family, Disable starts the wait and DisableWhenComplete ends it; derived
 * classes add what triggers it and what is seen meanwhile. FadeOutOnNotification replaces the
 * tween with a routine of its own, and isFadingOut tells its end and OnDisabled which of them has
 * to finish the panel. The last two components stand alone: each waits out a delay, then starts a
 * TweenAlpha, and ranAlready keeps a run-once fade from repeating. Delayed steps are called by
 * name, so each has to be listed in Describe.
 */
#include "game/shelf/switches/Fades.h"

#include <algorithm>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/ui/behaviours/ToldToggles.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Widget.h"

REGISTER_COMPONENT(DisableOnGameState, Component)
void DisableOnGameState::Describe(ClassTable<DisableOnGameState>& t) {
  using Self = DisableOnGameState;
  t.Field("fadeTime", &Self::fadeTime).Field("disableWhenComplete", &Self::disableWhenComplete);
  // The listed methods are virtual, so a call by name reaches a derived class's override without
  // its listing them again.
  t.Call("Disable", &Self::Disable).Call("CancelDisable", &Self::CancelDisable);
  t.Call("DisableWhenComplete", &Self::DisableWhenComplete);
}

void DisableOnGameState::Disable() {
  // With None nothing is scheduled here, though FadeOutOnGameState still fades.
  if (!IsActive() || disableWhenComplete == DisableWhenCompleteOptions::None) return;
  CallAfter(this, "DisableWhenComplete", fadeTime);
}

void DisableOnGameState::DisableWhenComplete() {
  if (disableWhenComplete == DisableWhenCompleteOptions::Self) SetActive(false);
  // A root object has no parent, and then nothing is switched off.
  if (disableWhenComplete == DisableWhenCompleteOptions::Parent && Owner()->Parent()) {
    Owner()->Parent()->SetActive(false);
  }
}

REGISTER_COMPONENT(DisableOnNotification, DisableOnGameState)
void DisableOnNotification::Describe(ClassTable<DisableOnNotification>& t) {
  t.Field("notification", &DisableOnNotification::notification);
  t.Call(kMachinesRepositioned, &DisableOnNotification::OnMachinesRepositioned);
  t.Call(kReelsInitialized, &DisableOnNotification::OnReelsInitialized);
}

void DisableOnNotification::OnCreated() {
  const bool lobby = notification == ReadyNotification::OnMachinesRepositioned;
  // Only the chosen notice is observed, and the choice is read once, so changing the field later
  // has no effect.
  NotificationCenter::AddObserver(this, lobby ? kMachinesRepositioned : kReelsInitialized);
}

REGISTER_COMPONENT(FadeOutOnGameState, DisableOnGameState)
void FadeOutOnGameState::Describe(ClassTable<FadeOutOnGameState>& t) {
  t.Field("fadeToAlpha", &FadeOutOnGameState::fadeToAlpha);
}

void FadeOutOnGameState::Disable() {
  DisableOnGameState::Disable();
  tween_ = TweenAlpha::Begin(Owner(), fadeTime, fadeToAlpha);
}

void FadeOutOnGameState::DisableWhenComplete() {
  // There is no tween yet if this is called by name before Disable.
  if (tween_) tween_->SetEnabled(false);
  DisableOnGameState::DisableWhenComplete();
}

REGISTER_COMPONENT(FadeOutOnLevelWasLoaded, FadeOutOnGameState)
void FadeOutOnLevelWasLoaded::OnStart() {
  // Reacts to every scene load after the start, whatever the scene's name.
  Scenes::OnLoaded().Add(this, [this](const std::string&) { Disable(); });
}

REGISTER_COMPONENT(FadeOutOnNotification, DisableOnNotification)
void FadeOutOnNotification::Describe(ClassTable<FadeOutOnNotification>& t) {
  using Self = FadeOutOnNotification;
  t.Field("invokeDelay", &Self::invokeDelay).Field("fadeWho", &Self::fadeWho);
  t.Field("notificationOnFadeOutComplete", &Self::notificationOnFadeOutComplete, "notice");
}

// The two waits add up: with invokeDelay 2 and fadeTime 1, the alpha reaches 0 about 3 after the
// notice.
void FadeOutOnNotification::OnMachinesRepositioned() { CallAfter(this, "Disable", invokeDelay); }

// Null when there is no parent, or no child, to fade.
Object* FadeOutOnNotification::Target() const {
  if (fadeWho == FadeOutOptions::Self) return Owner();
  if (fadeWho == FadeOutOptions::Parent) return Owner()->Parent();
  return Owner()->Children().empty() ? nullptr : Owner()->Children().front();
}

// Doesn't call the base, so no delayed call is made: Fade itself calls DisableWhenComplete at its
// end. A panel is preferred to a widget on the same object.
void FadeOutOnNotification::Disable() {
  Object* target = Target();
  panel_ = target ? target->Get<Panel>() : nullptr;
  Widget* widget = target && !panel_ ? target->Get<Widget>() : nullptr;
  // An earlier fade must end first, or both would set the alpha in turn.
  Stop(fade_);
  if (!panel_ && !widget) return Log::Error("No panel or widget to fade at " + Owner()->Path());
  fade_ = Start(Fade(widget));
}

Routine FadeOutOnNotification::Fade(Ref<Widget> widget) {
  isFadingOut = !widget;
  // Starts from full alpha whatever it was before. With fadeTime 1 and frames of 0.25 it goes
  // 0.75, 0.5, 0.25, 0; the max catches a last frame that overshoots. A fadeTime of 0 skips the
  // loop, and so the division.
  for (float spent = 0; spent < fadeTime; co_await NextFrame()) {
    spent += Time::Delta();
    float alpha = std::max(0.f, 1 - spent / fadeTime);
    if (widget) widget->SetAlpha(alpha);
    if (panel_) panel_->SetAlpha(alpha);
  }
  if (widget) widget->SetAlpha(0);
  if (!isFadingOut) co_return;
  // Must come before the switching off: that may lead to OnDisabled, which would post the notice
  // again if isFadingOut were still set.
  FinishPanel();
  DisableWhenComplete();
}

void FadeOutOnNotification::FinishPanel() {
  isFadingOut = false;
  if (panel_) panel_->SetAlpha(0);
  if (notificationOnFadeOutComplete.empty()) return;
  NotificationCenter::PostNotification({this, notificationOnFadeOutComplete, {}});
}

// Hidden in the middle of a panel's fade: the routine won't reach its end, so the panel is cleared
// and the notice posted here.
void FadeOutOnNotification::OnDisabled() {
  if (!isFadingOut) return;
  Stop(fade_);
  FinishPanel();
}

REGISTER_COMPONENT(FadeInOnActivate, Component)
void FadeInOnActivate::Describe(ClassTable<FadeInOnActivate>& t) {
  using Self = FadeInOnActivate;
  t.Field("fadeToAlpha", &Self::fadeToAlpha).Field("fadeTime", &Self::fadeTime);
  t.Field("delay", &Self::delay).Field("runOnce", &Self::runOnce).Call("FadeIn", &Self::FadeIn);
}

void FadeInOnActivate::OnEnabled() {
  if (runOnce && ranAlready) return;
  // Shown again during the delay, it starts the wait anew instead of leaving two calls pending.
  CancelCalls();
  CallAfter(this, "FadeIn", delay);
}

void FadeInOnActivate::FadeIn() {
  // Set here and not in OnEnabled, so a call cancelled during the delay doesn't count as the one
  // run.
  ranAlready = true;
  if (auto* widget = Get<Widget>()) widget->SetAlpha(0);
  if (auto* panel = Get<Panel>()) panel->SetAlpha(0);
  TweenAlpha::Begin(Owner(), fadeTime, fadeToAlpha);
}

REGISTER_COMPONENT(FadeOutWhenTriggered, Component)
void FadeOutWhenTriggered::Describe(ClassTable<FadeOutWhenTriggered>& t) {
  using Self = FadeOutWhenTriggered;
  t.Field("fadeToAlpha", &Self::fadeToAlpha).Field("fadeTime", &Self::fadeTime);
  t.Field("delay", &Self::delay).Field("onlyRunOnce", &Self::onlyRunOnce);
  t.Field("disableWhenComplete", &Self::disableWhenComplete);
  t.Field("autoFadeOutOnActivate", &Self::autoFadeOutOnActivate);
  t.Field("fadeOutThenFadeBackIn", &Self::fadeOutThenFadeBackIn);
  t.Field("destroyAlphaTweenOnFinish", &Self::destroyAlphaTweenOnFinish);
  t.Call("FadeOut", &Self::FadeOut).Call("FadeOutNow", &Self::FadeOutNow);
  t.Call("Reset", &Self::Reset).Call("CancelFadeOut", &Self::CancelFadeOut);
}

void FadeOutWhenTriggered::OnEnabled() {
  if (autoFadeOutOnActivate) FadeOut();
}

void FadeOutWhenTriggered::FadeOut() {
  if (onlyRunOnce && ranAlready) return;
  CancelCalls();
  CallAfter(this, "FadeOutNow", delay);
}

void FadeOutWhenTriggered::Reset() {
  // Must be cleared first, or onlyRunOnce would make FadeOut return at once.
  ranAlready = false;
  FadeOut();
}

void FadeOutWhenTriggered::FadeOutNow() {
  // The object may have been switched off during the delay. ranAlready then stays as it was, so a
  // later FadeOut can still run.
  if (!Owner()->IsOn()) return;
  ranAlready = true;
  if (auto* widget = Get<Widget>()) widget->SetAlpha(0);
  tween_ = TweenAlpha::Begin(Owner(), fadeTime, fadeToAlpha);
  if (!disableWhenComplete && !fadeOutThenFadeBackIn) return;
  // A tween that isn't playing has no finish to wait for, so Hide is called directly.
  if (tween_->IsPlaying())
    tween_->OnceFinished(this, [this] { Hide(); });
  else
    Hide();
}

void FadeOutWhenTriggered::Hide() {
  // Switching off wins when both options are set. As disableWhenComplete is on by default, it has
  // to be turned off for the object to fade back in.
  if (disableWhenComplete)
    SetActive(false);
  else
    tween_ = TweenAlpha::Begin(Owner(), fadeTime, 1);
  if (destroyAlphaTweenOnFinish && tween_) tween_->Destroy();
}
