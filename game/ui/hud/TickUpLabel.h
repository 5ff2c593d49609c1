#pragma once
// Runs the label beside it from one amount to another: balances, prizes, counters.
//   <Label style="number"/><TickUpLabel/>
//   label->TickTo(balance, Game::numberFormatInt);                    up; down at once
//   label->TickTo(prize, 0, "#,##0", 0.5f, TickOptions::TickUpOnly);  from 0, after half a second
#include <functional>
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "core/Enum.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class Label;

// Where the amount runs; the other way it jumps.
NAMED_ENUM(TickOptions, TickTo = 0, TickUpOnly = 1, TickDownOnly = 2, Instant = 3)

class TickUpLabel : public Component {
 public:
  static void Describe(ClassTable<TickUpLabel>& t);

  Event onTickTo, onTickUp;  // every frame of such a run
  std::function<void()> onComplete;
  float countDuration = 2;
  bool useMetricDisplay = false;  // "1.23M"
  bool StartTickingOnEnable = true;
  bool clampDown = true;  // a run downward ends at 0
  std::string prefix;

  // Asked again for where it is already going, it goes on, and arrives in time.
  void TickTo(const Decimal& toValue, const std::string& numberFormat,
              TickOptions options = TickOptions::TickUpOnly);
  void TickTo(const Decimal& toValue, const std::string& numberFormat, float startDelay,
              TickOptions options = TickOptions::TickUpOnly);
  void TickTo(const Decimal& toValue, const Decimal& fromValue, const std::string& numberFormat,
              float startDelay, TickOptions options = TickOptions::TickUpOnly);
  // A run goes on from there.
  void SetText(const Decimal& setValue, const std::string& numberFormat);
  void SetText(const std::string& text);

  ::Label* Label() const;
  float Duration() const { return countDuration; }
  const Decimal& CurrentValue() const { return currentValue; }
  const Decimal& TargetValue() const { return targetValue; }
  float GetCountUpTimeLeft() const { return runLength_; }  // of the run under way, with its delay
  float ScaledTickDuration() const;

  void OnEnabled() override;
  void OnDisabled() override { runLength_ = 0; }

 private:
  void StartTickTo();
  Routine Run(Decimal target);
  void Show();

  Decimal currentValue, targetValue;
  std::string format = "#,##0";
  float delay = 0;
  TickOptions tickOptions = TickOptions::TickUpOnly;
  RoutineHandle running_;
  float runLength_ = 0;
};
