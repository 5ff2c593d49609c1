/*
 * Turns the text of a daily goal's targets into one drawn target with its reward, and carries the
 * result to and from JSON. The draw is an index shared by both lists, so position ties a reward to
 * its target. Restoring expects a goal that already has its identifier and tier, and lays the
 * stored values over what it holds.
 */
#include "game/challenges/GoalInfo.h"

#include <algorithm>

#include "core/Json.h"
#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"

std::vector<Decimal> GoalInfo::GetPossibleValuesFromRange() const {
  std::vector<Decimal> values;
  if (auto ends = Split(range, '-'); ends.size() == 2 && !ends[0].empty()) {
    // An unreadable upper end counts as 0, so "5-x" gives no values; an unreadable lower end
    // becomes the upper one, so "x-5" gives just 5.
    const int last = ParseInt(ends[1]).value_or(0);
    for (int value = ParseInt(ends[0]).value_or(last); value <= last; ++value)
      values.emplace_back(value);
    return values;
  }
  for (std::string_view item : Split(range, ',')) {
    if (auto value = Decimal::Parse(item)) values.push_back(*value);
  }
  return values;
}

void GoalInfo::setUp() {
  const std::vector<Decimal> targets = GetPossibleValuesFromRange();
  const std::size_t drawn = Random::Looks().Next(static_cast<int>(targets.size()));
  goalValue = targets.empty() ? 1 : targets[drawn];
  // With targets 20, 30, 40 and rewards 5, 8, drawing index 2 takes min(2, 1) and so the 8.
  currentReward = rewards.empty() ? 0 : rewards[std::min(drawn, rewards.size() - 1)];
  completed = false;
  localization.clear();
}

std::string GoalInfo::Machine() const {
  for (const char* name : {"machine", "machine_first_locked"}) {
    if (auto found = parameters.find(name); found != parameters.end()) return found->second;
  }
  return {};
}

Json GoalInfo::getSerializableObject() const {
  Json stored = Json::MakeMap({{"goal_id", identifier},
                               {"goal_tier", tier},
                               {"challenge_id", Str(challengeId)},
                               {"goal_goalvalue", goalValue.ToText()},
                               {"goal_reward", currentReward.ToText()},
                               {"goal_completed", completed},
                               {"goal_localization", localization}});
  Json values;
  for (const auto& [name, value] : parameters) values.Set(name, value);
  if (!parameters.empty()) stored.Set("goal_parameters", values);
  return stored;
}

bool GoalInfo::parseSerializableObject(const Json& stored) {
  if (stored["goal_id"].AsText() != identifier || stored["goal_tier"].AsInt() != tier) {
    Log::Error("EV: SerializableObjectInfo does not coincide with GoalInfo Definition");
    return false;
  }
  challengeId = stored["challenge_id"].AsInt(challengeId);
  goalValue = stored["goal_goalvalue"].AsDecimal(goalValue);
  currentReward = stored["goal_reward"].AsDecimal(currentReward);
  localization = stored["goal_localization"].AsText(localization);
  // Merged by name: a parameter that the stored data lacks keeps its present value.
  for (const auto& [name, value] : stored["goal_parameters"].Entries())
    parameters[name] = value.AsText();
  completed = stored["goal_completed"].AsBool(completed);
  // The fields are already overwritten here, so a false from this test leaves the stored values in
  // place, unlike the mismatch above.
  return goalValue > 0 && currentReward >= 0;
}
