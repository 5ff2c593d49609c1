#pragma once
// What the daily goals need to know of this game: whether a goal may be drawn, which machine it
// names, how it reads, and what its button does.
#include <string>
#include <string_view>

#include "game/challenges/GoalInfo.h"

namespace SlotsDailyGoalsHelper {
bool isDailyGoalsAvailable();
bool CanBeDone(const GoalInfo& goal);  // now, and by this player: else it is never drawn
std::string getParameter(std::string_view name);

void UpdateGoal(GoalInfo& goal);  // its text and the caption of its button
std::string getMachineDisplayName(const std::string& machine);

void dispatchAction(const GoalInfo& goal);
}  // namespace SlotsDailyGoalsHelper
