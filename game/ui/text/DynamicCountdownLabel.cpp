/*
 * Shows a waiting period on a label and renews it once a second. Enabling the component, or a
 * notice of new data or a collected bonus, works out the remaining time anew and restarts a
 * repeating call. From then on `time_` is counted down by itself, without asking the clock again.
 * When it is used up the repeat cancels itself and `textWhenZero` stays on the label.
 */
#include "game/ui/text/DynamicCountdownLabel.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/ui/wheels/BonusWheelSlots.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(DynamicCountdownLabel, Component)
void DynamicCountdownLabel::Describe(ClassTable<DynamicCountdownLabel>& t) {
  using L = DynamicCountdownLabel;
  t.Field("timerLabel", &L::timerLabel).Field("convertToTimeSpan", &L::convertToTimeSpan);
  t.Field("timeToLookUp", &L::timeToLookUp).Field("timePrefix", &L::timePrefix);
  t.Field("textWhenZero", &L::textWhenZero)
      .Field("textIsLocalizationKey", &L::textIsLocalizationKey);
  t.Call(kDataReady, &L::Refresh).Call(kBonusCollected, &L::Refresh);
  t.Call("UpdateTimer", &L::UpdateTimer)
      .Call("SetTimeAndStartInvoking", &L::SetTimeAndStartInvoking);
}

void DynamicCountdownLabel::OnCreated() {
  NotificationCenter::AddObserver(this, kDataReady);
  NotificationCenter::AddObserver(this, kBonusCollected);
}

double DynamicCountdownLabel::GetTimeRemainingInSeconds() const {
  constexpr double kDay = 86400;
  auto since = [](DateTime then) { return (GameClock::UtcNow() - then).TotalSeconds(); };
  switch (timeToLookUp) {
    case BindToDateTime::BONUS_COLLECT:
      return Economy::getPeriodicIntervalSeconds() - since(Player::Instance().last_daily_credits);
    case BindToDateTime::MORE_GAMES_BONUS_COLLECT:
      return kDay - since(Player::Instance().properties.last_more_games_bonus);
    case BindToDateTime::BONUS_WHEEL:
      return BonusWheelSlots::SecondsUntilNextSpin();
    // A kind without a case here, such as DAILY_TREASURE, counts as long past, so it shows
    // `textWhenZero` at once.
    default:
      return -2 * kDay;
  }
}

void DynamicCountdownLabel::SetTimeAndStartInvoking(double seconds) {
  time_ = seconds;
  // A repeat left from an earlier start would make the count run too fast.
  CancelCalls();
  // While inactive nothing is scheduled; OnEnabled works the time out anew.
  if (!IsActive()) return;
  CallEvery("UpdateTimer", 1, 1);
  // Comes after CallEvery, so that a time already up cancels the repeat just made.
  UpdateTimer();
}

void DynamicCountdownLabel::UpdateTimer() {
  if (time_ <= 0) {
    CancelCalls();
    return timerLabel->SetText(textIsLocalizationKey ? Localization::Get(textWhenZero)
                                                     : textWhenZero);
  }
  // Stops at 0 exactly: from 1.5 the label shows 0.5 and then 0, both as 0:00:00, and the next
  // call shows `textWhenZero`.
  time_ = std::max(time_ - 1, 0.0);
  if (!convertToTimeSpan) return timerLabel->SetText(Str(static_cast<long>(time_)));
  const TimeSpan left = TimeSpan::Seconds(time_);
  const std::string prefix = Trim(timePrefix).empty() ? "" : Localization::Get(timePrefix);
  timerLabel->SetText(prefix +
                      Format("{0}:{1:00}:{2:00}", {left.Hours(), left.Minutes(), left.Seconds()}));
}
