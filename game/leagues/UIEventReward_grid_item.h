#pragma once
// A row of the rewards that league events have paid; lists/EventRewardRow.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"

class Label;

struct LeagueEventReward {
  std::string machine;
  std::string amount;  // in the cheapest packs of credits
  int stage = 0;
  int date = 0;  // Unix seconds; 0: not told
  int startStage = 0;

  Decimal GetAmount() const { return Decimal::ParseOr(amount, 0); }
};

class UIEventReward_grid_item : public Component {
 public:
  static void Describe(ClassTable<UIEventReward_grid_item>& t);
  Ref<Label> dateTxt, machineNameTxt, tierTxt, awardAmountTxt;

  void SetUpRewardItem(const LeagueEventReward& reward);
  static std::string ConvertTime(DateTime time);  // "3/5/24"
  static std::string GetTier(int stage);
};
