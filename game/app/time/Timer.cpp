/*
 * StartTimer launches Tick, which gathers frame time and takes secondsPerUpdate_ off the total
 * after each full stretch, until less than 1 is left and StopTimer reports the end.
 */
#include "game/app/time/Timer.h"

#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(Timer, Component)
void Timer::Describe(ClassTable<Timer>& t) {
  t.Call("StartTimer", &Timer::StartTimer).Call("PauseTimer", &Timer::PauseTimer);
  t.Call("StopTimer", &Timer::StopTimer);
}

void Timer::SetupTimer(int totalSeconds, int secondsPerUpdate) {
  totalSeconds_ = totalSeconds;
  secondsPerUpdate_ = secondsPerUpdate;
}

void Timer::StartTimer() {
  // Ends a countdown already under way; otherwise two routines would both lower the total.
  Stop(ticking_);
  if (totalSeconds_ < 1) {
    StopTimer();
    return;
  }
  onTimerStart.Emit();
  onTimerUpdate.Emit();
  running_ = true;
  ticking_ = Start(Tick());
}

Routine Timer::Tick() {
  while (running_) {
    for (float passed = 0; passed < secondsPerUpdate_;) {
      co_await NextFrame();
      if (!mayRun || mayRun()) passed += Time::Delta();
    }
    totalSeconds_ -= secondsPerUpdate_;
    // The total needn't be a multiple of the step: 10 seconds by 3 gives 7, 4, 1, then -2, which
    // StopTimer turns into 0.
    if (totalSeconds_ < 1) {
      StopTimer();
      co_return;
    }
    onTimerUpdate.Emit();
  }
}

void Timer::PauseTimer() {
  Stop(ticking_);
  running_ = false;
  onTimerPause.Emit();
}

void Timer::StopTimer() {
  Stop(ticking_);
  totalSeconds_ = 0;
  running_ = false;
  onTimerStop.Emit();
  onTimerUpdate.Emit();
}
