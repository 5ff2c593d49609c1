#pragma once
// A row of the rewards that league events have paid; lists/EventRewardRow.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "game/leagues/model/LeagueEvent.h"
#include "runtime/scene/Component.h"

class Label;

class UIEventReward_grid_item : public Component {
 public:
  static void Describe(ClassTable<UIEventReward_grid_item>& t);
  Ref<Label> dateTxt, machineNameTxt, tierTxt, awardAmountTxt;

  void SetUpRewardItem(const LeagueEventReward& reward);
  static std::string ConvertTime(DateTime time);  // "3/5/24"
  static std::string GetTier(int stage);
};
