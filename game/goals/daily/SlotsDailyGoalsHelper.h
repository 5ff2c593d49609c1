#pragma once
// What the daily goals need to know of this game: whether a goal may be drawn, which machine it
// names, how it reads, and what its button does.
#include <string>
#include <string_view>

#include "game/challenges/GoalInfo.h"

namespace SlotsDailyGoalsHelper {
bool isDailyGoalsAvailable();
bool availableConditions(const std::vector<std::string>& conditions);
bool goalIsStillAvailable(const GoalInfo& goal);  // VIP goals end at the top level
std::string getParameter(std::string_view name);

void UpdateGoal(GoalInfo& goal);  // its text and the caption of its button
std::string getMachineDisplayName(const std::string& machine);

void dispatchAction(const GoalInfo& goal);
}  // namespace SlotsDailyGoalsHelper
