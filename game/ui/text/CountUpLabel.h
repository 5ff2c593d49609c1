#pragma once
// Counts the label beside it up to an amount, in a time that doesn't depend on the distance:
//   <Label style="win"/><CountUpLabel countUpOnEnable="false" countDuration="1.5"/>
//   label->SetText(win, 0);
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class Label;

class CountUpLabel : public Component {
 public:
  static void Describe(ClassTable<CountUpLabel>& t);

  bool countUpOnEnable = true;  // to targetValue; else that is shown at once
  bool resetOnEnable = true;    // false: enabling does nothing
  float countDuration = 2, startDelay = 0;
  Decimal mStartValue;  // the running value
  Decimal targetValue;  // for enabling alone
  std::string prefixString, suffixString;
  Event onCountUpComplete;

  void SetText(const Decimal& val);  // on from the running value; at once while inactive
  void SetText(const Decimal& target, const Decimal& countFromValue);
  void FinishAt(const Decimal& target);        // now, as the end of a count
  void Hurry() { pace_ = 8; }                  // the rest of this count takes but a moment
  void UpdateCoinLabel(const Decimal& value);  // shows it, and leaves the running value
  Label* UiLabel();

  void OnEnabled() override;

 protected:
  bool countsDown_ = false;  // else a lower target is there at once

 private:
  Routine Count(Decimal target);
  void Arrive(const Decimal& target);
  int pace_ = 1;
  RoutineHandle counting_;
};

// The same, and it counts down too.
class CountUpLabelEasyFont : public CountUpLabel {
 public:
  CountUpLabelEasyFont() { countsDown_ = true; }
};
