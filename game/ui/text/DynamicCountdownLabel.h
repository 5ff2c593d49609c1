#pragma once
// Counts down to the next collection of a timed bonus, and says `textWhenZero` when it is ready.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "game/app/bus/Notice.h"
#include "runtime/scene/Component.h"

class Label;

NAMED_ENUM(BindToDateTime, BONUS_COLLECT, MORE_GAMES_BONUS_COLLECT, BONUS_WHEEL, DAILY_TREASURE)

class DynamicCountdownLabel : public Component {
 public:
  static void Describe(ClassTable<DynamicCountdownLabel>& t);

  Ref<Label> timerLabel;
  bool convertToTimeSpan = true;  // else plain seconds
  BindToDateTime timeToLookUp = BindToDateTime::MORE_GAMES_BONUS_COLLECT;
  std::string timePrefix = "READY IN:\n";  // the key of a text
  std::string textWhenZero = "00:00:00";
  bool textIsLocalizationKey = true;

  double GetTimeRemainingInSeconds() const;
  void SetTimeAndStartInvoking(double seconds);
  void UpdateTimer();

  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void OnDisabled() override { CancelCalls(); }

 private:
  void Refresh() { SetTimeAndStartInvoking(GetTimeRemainingInSeconds()); }
  double time_ = 0;
};

inline constexpr Notice<> kBonusCollected{"OnBonusCollected"};
