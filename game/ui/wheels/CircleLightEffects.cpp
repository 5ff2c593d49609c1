/*
 * Fades a ring of panels in and out by a list of patterns. AddActions stores the list and Play
 * starts one routine that goes through it, awaiting each command; a command runs its passes of
 * Chase or EvenSkip, and these set the lights going through Fade. Flashes run as routines of their
 * own beside the list, so Stop has to end them all and kill the tweens before the ring is dark.
 */
#include "game/ui/wheels/CircleLightEffects.h"

#include <algorithm>

#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(CircleLightEffects, Component)
void CircleLightEffects::Describe(ClassTable<CircleLightEffects>& t) {
  using C = CircleLightEffects;
  t.Field("RoundSingleFlashDuration", &C::RoundSingleFlashDuration);
  t.Field("RoundSingleFlashGap", &C::RoundSingleFlashGap);
  t.Field("EvenSkipFlashDuration", &C::EvenSkipFlashDuration);
  t.Field("EvenSkipFlashGap", &C::EvenSkipFlashGap);
  t.Field("lights", &C::lights).Field("lightParts", &C::lightParts);
  t.Call("Play", &C::Play).Call("Stop", &C::Stop);
}

void CircleLightEffects::OnEnabled() {
  if (lights.empty()) {
    for (Object* child : Owner()->Children()) {
      if (Panel* light = child->Get<Panel>()) lights.push_back(light);
    }
  }
  IsRepeat = false;
  Stop();
}

void CircleLightEffects::AddActions(bool repeat,
                                    const std::vector<EffectsActionCommand>& effectCommands) {
  Stop();
  actionList = effectCommands;
  if (actionList.empty()) return;
  // What follows an endless pattern would never get its turn, so it is cut off: of {RoundSingle,
  // 2}, {EvenSkip, -1}, {RoundTwo, 1} the first two stay.
  auto endless = std::ranges::find(actionList, -1, &EffectsActionCommand::repeat);
  if (endless != actionList.end()) actionList.erase(endless + 1, actionList.end());
  // A single endless pattern is a list that repeats, so that more can be added to it.
  if (actionList.front().repeat == -1) {
    actionList.front().repeat = 1;
    repeat = true;
  }
  Play(repeat);
}

void CircleLightEffects::AddActionToExistingPlaying(EffectsActionCommand command) {
  if (IsPlaying) actionList.push_back(command);
}

void CircleLightEffects::Play(bool repeat) {
  IsRepeat = repeat;
  // Flashes already started are not part of this routine and fade out by themselves.
  Component::Stop(playing_);
  if (!actionList.empty()) playing_ = Start(PlayActionList());
}

void CircleLightEffects::Stop() {
  StopAll();
  ResetEffects();
  IsPlaying = false;
}

void CircleLightEffects::ResetEffects() {
  for (Panel* light : lights) {
    if (!light) continue;
    Tween::Kill(light);
    light->SetAlpha(0);
  }
  for (Object* part : lightParts) {
    if (part) part->SetActive(true);
  }
}

Routine CircleLightEffects::PlayActionList() {
  IsPlaying = true;
  do {
    const long began = Time::Frame();
    // The size is read anew each time and the command is passed as a copy, so more may be appended
    // while one plays.
    for (std::size_t i = 0; i < actionList.size(); ++i) co_await PlayActionCommand(actionList[i]);
    // Without this wait a repeating list with no lights, or with zero passes, would loop forever
    // inside one frame.
    if (IsRepeat && Time::Frame() == began) co_await NextFrame();  // it had nothing to show
  } while (IsRepeat);
  IsPlaying = false;
}

Routine CircleLightEffects::PlayActionCommand(EffectsActionCommand command) {
  if (lights.empty()) co_return;
  if (command.mode == CircleLightEffectsMode::RoundCross && command.repeat >= 0) command.repeat = 1;
  for (int pass = 0; command.repeat == -1 || pass < command.repeat; ++pass) {
    Routine pattern =
        command.mode == CircleLightEffectsMode::EvenSkip ? EvenSkip() : Chase(command.mode);
    co_await pattern;
  }
}

Routine CircleLightEffects::Chase(CircleLightEffectsMode mode) {
  using enum CircleLightEffectsMode;
  const int n = Count();
  // With 12 lights and i = 2, RoundTwo flashes 2 and 8, RoundThree 2, 6 and 10, and RoundCross 2
  // and 16, which Fade wraps to 4. The added n keeps that index from going below zero: i = 11
  // gives 7, not -5.
  for (int i = 0; i < n; ++i) {
    Start(Flash(i));
    if (mode == RoundTwo) Start(Flash(i + n / 2));
    if (mode == RoundCross) Start(Flash(n + n / 2 - i));
    if (mode == RoundThree) {
      Start(Flash(i + n / 3));
      Start(Flash(i + n / 3 * 2));
    }
    co_await Seconds(RoundSingleFlashGap);
  }
}

Routine CircleLightEffects::Flash(int light) {
  const float half = RoundSingleFlashDuration / 2;
  Fade(light, 0, 1, half);
  co_await Seconds(half);
  Fade(light, 1, 0, half);
}

Routine CircleLightEffects::EvenSkip() {
  for (int lit = 0; lit < 2; ++lit) {
    for (int i = 0; i < Count(); ++i) {
      const float to = i % 2 == lit ? 1 : 0;
      Fade(i, 1 - to, to, EvenSkipFlashDuration / 2);
    }
    co_await Seconds(EvenSkipFlashGap);
  }
}

void CircleLightEffects::Fade(int light, float from, float to, float seconds) {
  // Needs at least one light, since % by zero is undefined; PlayActionCommand leaves early on an
  // empty ring.
  Panel* panel = lights[light % Count()];
  if (!panel) return;
  Tween::Kill(panel);
  panel->SetAlpha(from);
  Tween::Alpha(panel, to, seconds);
}
