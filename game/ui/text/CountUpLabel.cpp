/*
 * Counts a label to a target frame by frame and keeps the running value, so a new target goes on
 * from the number reached. A routine does the counting, and both its end and FinishAt go through
 * Arrive, which sets the exact target and tells listeners.
 */
#include "game/ui/text/CountUpLabel.h"

#include "core/Text.h"
#include "game/player/Game.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(CountUpLabel, Component)
REGISTER_COMPONENT(CountUpLabelEasyFont, CountUpLabel)

void CountUpLabel::Describe(ClassTable<CountUpLabel>& t) {
  t.Field("countUpOnEnable", &CountUpLabel::countUpOnEnable);
  t.Field("resetOnEnable", &CountUpLabel::resetOnEnable);
  t.Field("countDuration", &CountUpLabel::countDuration);
  t.Field("startDelay", &CountUpLabel::startDelay).Field("startValue", &CountUpLabel::mStartValue);
  t.Field("targetValue", &CountUpLabel::targetValue);
  t.Field("prefixString", &CountUpLabel::prefixString);
  t.Field("suffixString", &CountUpLabel::suffixString);
  t.Field("onCountUpComplete", &CountUpLabel::onCountUpComplete);
}

Label* CountUpLabel::UiLabel() { return Owner()->GetOrAdd<Label>(); }

void CountUpLabel::UpdateCoinLabel(const Decimal& value) {
  UiLabel()->SetText(Str(prefixString, FormatNumber(value, Game::numberFormatInt), suffixString));
}

void CountUpLabel::SetText(const Decimal& val) {
  // An inactive label takes the value without a count, and without the completion event.
  if (!IsActive()) {
    mStartValue = val;
    return UpdateCoinLabel(val);
  }
  Stop(counting_);
  // Undoes a Hurry that was meant for the count before.
  pace_ = 1;
  if (IsOn()) counting_ = Start(Count(val));
}

void CountUpLabel::SetText(const Decimal& target, const Decimal& countFromValue) {
  UpdateCoinLabel(countFromValue);
  mStartValue = countFromValue;
  SetText(target);
}

void CountUpLabel::OnEnabled() {
  if (!resetOnEnable) return;
  if (countUpOnEnable)
    SetText(targetValue);
  else
    UpdateCoinLabel(targetValue);
}

Routine CountUpLabel::Count(Decimal target) {
  if (startDelay > 0) co_await Seconds(startDelay);
  bool up = mStartValue < target;
  // From 0 to 300 in 1.5 seconds gives 200 a second, or 1600 after Hurry. A duration of zero, or
  // no distance, leaves zero and goes straight to the target.
  Decimal speed = countDuration > 0 ? (target - mStartValue) / Decimal(countDuration) : Decimal();
  while (!speed.IsZero() && (up || countsDown_)) {
    Decimal next = mStartValue + speed * pace_ * Decimal(Time::Delta());
    // Stops before a step would reach or pass the target, so no number beyond it shows.
    if (up ? next >= target : next <= target) break;
    mStartValue = next;
    UpdateCoinLabel(mStartValue);
    co_await NextFrame();
  }
  Arrive(target);
}

void CountUpLabel::FinishAt(const Decimal& target) {
  Stop(counting_);
  Arrive(target);
}

void CountUpLabel::Arrive(const Decimal& target) {
  mStartValue = target;
  UpdateCoinLabel(target);
  // Last, so that listeners find value and label settled.
  onCountUpComplete.Fire();
}
