/*
 * Runs a clock on negative seconds: time climbs by one each second from, say, -90, and the text
 * shows what is left until zero. isUpdating marks a running clock, and the repeating call is
 * cancelled when it pauses or ends.
 */
#include "game/ui/text/CountdownTimerLabel.h"

#include "core/DateTime.h"
#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(CountdownTimerLabel, Component)

void CountdownTimerLabel::Describe(ClassTable<CountdownTimerLabel>& t) {
  t.Field("timerLabel", &CountdownTimerLabel::timerLabel);
  t.Field("convertToTimeSpan", &CountdownTimerLabel::convertToTimeSpan);
  t.Field("hideHours", &CountdownTimerLabel::hideHours);
  t.Call("StartTimer", &CountdownTimerLabel::StartTimer);
  t.Call("PauseTimer", &CountdownTimerLabel::PauseTimer);
  t.Call("ResumeTimer", &CountdownTimerLabel::ResumeTimer);
  t.Call("UpdateTimer", &CountdownTimerLabel::UpdateTimer);
}

void CountdownTimerLabel::SetTime(double t) {
  time = t;
  if (isUpdating) PauseTimer();
  if (IsActive()) Count();
}

void CountdownTimerLabel::Count() {
  // The first step is taken at once, so -90 reads 89 seconds right away, or 01:29 with the hours
  // hidden.
  UpdateTimer();
  if (isUpdating) CallEvery("UpdateTimer", 1, 1);
}

void CountdownTimerLabel::PauseTimer() {
  isUpdating = false;
  CancelCall("UpdateTimer");
}

void CountdownTimerLabel::ResumeTimer() {
  if (!isUpdating && time < 0) Count();
}

void CountdownTimerLabel::UpdateTimer() {
  // Zero itself is still shown; the step after it ends the calls.
  if (time >= 0 && IsActive()) return PauseTimer();
  isUpdating = true;
  time += 1;
  TimeSpan left = TimeSpan::Seconds(time < 0 ? -time : 0);
  // Without conversion the raw negative number is shown, such as -89.
  std::string text =
      !convertToTimeSpan ? Str(time)
      : hideHours        ? Format("{0:00}:{1:00}", {left.Minutes(), left.Seconds()})
                  : Format("{0}:{1:00}:{2:00}", {left.Hours(), left.Minutes(), left.Seconds()});
  if (Label* label = timerLabel ? timerLabel.Get() : Get<Label>()) label->SetText(text);
}
