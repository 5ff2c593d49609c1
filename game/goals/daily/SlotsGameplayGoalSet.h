#pragma once
// The catalogue of daily goals, assets/goals/daily_goals.json. Rewards are shares of the store's
// cheapest pack; targets are a "range", shares of the cheapest or the dearest pack, or the VIP
// points of a purchase, so that both follow the economy of each edition.
#include <string>
#include <vector>

#include "game/challenges/GoalInfo.h"

namespace SlotsGameplayGoalSet {
std::vector<GoalInfo> LoadDefinition();  // without those of features that can't be shown
std::string ChannelLink();
}  // namespace SlotsGameplayGoalSet
