/*
 * Moves a number from currentValue to targetValue over some frames and writes it to the label at
 * every step. The TickTo overloads store target, format and options and end in StartTickTo, which
 * either jumps or starts the routine Run. While the component is inactive the target is only
 * remembered, and OnEnabled starts the run later. One run is under way at a time: a new one stops
 * the old and goes on from the amount shown.
 */
#include "game/ui/hud/TickUpLabel.h"

#include <algorithm>

#include "core/Text.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(TickUpLabel, Component)

void TickUpLabel::Describe(ClassTable<TickUpLabel>& t) {
  t.Field("onTickTo", &TickUpLabel::onTickTo).Field("onTickUp", &TickUpLabel::onTickUp);
  t.Field("countDuration", &TickUpLabel::countDuration);
  t.Field("useMetricDisplay", &TickUpLabel::useMetricDisplay);
  t.Field("StartTickingOnEnable", &TickUpLabel::StartTickingOnEnable);
  t.Field("prefix", &TickUpLabel::prefix).Field("clampDown", &TickUpLabel::clampDown);
  t.Field("format", &TickUpLabel::format).Field("delay", &TickUpLabel::delay);
}

void TickUpLabel::TickTo(const Decimal& toValue, const std::string& numberFormat,
                         TickOptions options) {
  // Compared before the fields are overwritten. The new format is taken over in either case, so a
  // run under way shows it from its next step.
  const bool isOnItsWay = running_.IsRunning() && toValue == targetValue && options == tickOptions;
  targetValue = toValue;
  format = numberFormat;
  tickOptions = options;
  if (!isOnItsWay) StartTickTo();
}

void TickUpLabel::TickTo(const Decimal& toValue, const std::string& numberFormat, float startDelay,
                         TickOptions options) {
  // With the old run stopped, the call below starts afresh even for the same target, and the new
  // delay counts.
  Stop(running_);
  delay = startDelay;
  TickTo(toValue, numberFormat, options);
}

void TickUpLabel::TickTo(const Decimal& toValue, const Decimal& fromValue,
                         const std::string& numberFormat, float startDelay, TickOptions options) {
  SetText(fromValue, numberFormat);
  TickTo(toValue, numberFormat, startDelay, options);
}

void TickUpLabel::SetText(const Decimal& setValue, const std::string& numberFormat) {
  currentValue = setValue;
  format = numberFormat;
  Show();
}

void TickUpLabel::SetText(const std::string& text) { Label()->SetText(text); }

Label* TickUpLabel::Label() const { return Owner()->GetOrAdd<::Label>(); }

void TickUpLabel::Show() {
  SetText(prefix + (useMetricDisplay ? MetricSystem::Abbreviate(currentValue)
                                     : FormatNumber(currentValue, format)));
}

float TickUpLabel::ScaledTickDuration() const {
  // A difference below 100 takes a quarter of the time: with countDuration 2, going from 100 to
  // 150 lasts 0.5 seconds. The floor of 0.1 also keeps the division in Run away from zero.
  bool isNear = (targetValue - currentValue).Abs() < 100;
  return std::max(0.1f, countDuration * (isNear ? 0.25f : 1));
}

void TickUpLabel::OnEnabled() {
  if (currentValue != targetValue && StartTickingOnEnable) StartTickTo();
}

void TickUpLabel::StartTickTo() {
  Stop(running_);
  runLength_ = 0;
  if (tickOptions == TickOptions::Instant) {
    currentValue = targetValue;
    Show();
  } else if (IsActive()) {  // else when it is shown
    running_ = Start(Run(targetValue));
  }
}

Routine TickUpLabel::Run(Decimal target) {
  // Only a negative target is changed here, to 0; a target of 40 stays 40.
  if (clampDown && tickOptions == TickOptions::TickDownOnly) target = std::max(target, Decimal());
  float length = ScaledTickDuration();
  runLength_ = delay + length;
  if (delay > 0) co_await Seconds(delay);
  // The speed is fixed once, after the delay: from 1000 to 3000 in 2 seconds makes 1000 a second,
  // so a frame of 0.02 seconds adds 20.
  Decimal speed = (target - currentValue).Abs() / Decimal(length);
  bool upward = currentValue < target;
  // TickTo runs both ways. Otherwise the direction must match the option; if it doesn't, the loop
  // is skipped and the amount jumps to the target, though still after the delay.
  bool runs =
      tickOptions == TickOptions::TickTo || upward == (tickOptions == TickOptions::TickUpOnly);
  while (runs && (upward ? currentValue < target : currentValue > target)) {
    Decimal step = speed * Decimal(Time::Delta());
    currentValue =
        upward ? std::min(currentValue + step, target) : std::max(currentValue - step, target);
    Show();
    co_await NextFrame();
    // Fired a frame after the step was shown. A run with TickDownOnly fires neither event.
    if (tickOptions == TickOptions::TickTo)
      onTickTo.Fire();
    else if (upward)
      onTickUp.Fire();
  }
  currentValue = target;
  // A delay serves one run; the next TickTo without one starts at once.
  delay = runLength_ = 0;
  Show();
  // Called through a copy, so the callback may replace or clear onComplete while it runs.
  if (auto done = onComplete) done();
}
