#pragma once
// The perks that run, each with a button to the sale that extends it, then those that sales bring.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class LimitedTimePerksDisplay;

class LimitedTimePerksWindow : public Component {
 public:
  static void Describe(ClassTable<LimitedTimePerksWindow>& t);
  Ref<Object> saleLead, levelLead;  // where the next perk comes from

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void OnExtendLTOClick(LimitedTimePerksDisplay* row);
};
