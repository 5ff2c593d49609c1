#pragma once
// Counts down whole seconds of game time and tells its owner.
#include <functional>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class Timer : public Component {
 public:
  static void Describe(ClassTable<Timer>& t);

  void SetupTimer(int totalSeconds, int secondsPerUpdate);
  void StartTimer();  // also goes on after a pause
  void PauseTimer();
  void StopTimer();  // sets it to 0

  int TotalSeconds() const { return totalSeconds_; }  // left
  bool Running() const { return running_; }

  std::function<bool()> mayRun;  // a moment counts only while this holds

  Signal<> onTimerStart, onTimerUpdate, onTimerPause, onTimerStop;

 private:
  Routine Tick();

  int totalSeconds_ = 0, secondsPerUpdate_ = 1;
  bool running_ = false;
  RoutineHandle ticking_;
};
