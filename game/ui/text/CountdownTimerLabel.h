#pragma once
// Counts a time down beside its label, once a second: "3:59:59".
//   <Label/><CountdownTimerLabel/>         countdown->SetTime(-secondsLeft);
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;

class CountdownTimerLabel : public Component {
 public:
  static void Describe(ClassTable<CountdownTimerLabel>& t);

  Ref<Label> timerLabel;          // none: the one beside it
  bool convertToTimeSpan = true;  // else the plain number
  bool hideHours = false;

  void SetTime(double t);  // below 0: so many seconds are left
  double GetTimeLeft() const { return time; }
  void StartTimer() { UpdateTimer(); }
  void PauseTimer();
  void ResumeTimer();
  void UpdateTimer();

  void OnEnabled() override { ResumeTimer(); }
  void OnDisabled() override { PauseTimer(); }

 private:
  void Count();
  double time = 0;
  bool isUpdating = false;
};
