/*
 * Turns the authored journey between JSON and challenge definitions, and fills those definitions
 * with machines and randomly drawn goals. SetupMachines of the set chooses names for a challenge
 * and hands them to the challenge, which resets its slots and has each slot draw a goal that suits
 * the sub-type and the machine's measured figures. RerollChallengeSetGoals keeps the names and
 * repeats just that last draw. Both need the math table, and a status is worked out from the
 * player's current challenge rather than stored.
 */
#include "game/goals/adventure/AdventureChallengeSet.h"

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "runtime/Resources.h"

namespace {

constexpr const char* kEmptySet = "AdventureChallengeSet.challenges is empty.";
constexpr int kSkipsOneIn = 5;

// An empty list gives a default value, which is NONE for a goal and an empty text for a symbol, so
// callers needn't check before drawing.
template <class T>
T AnyOf(const std::vector<T>& choices) {
  return choices.empty() ? T() : choices[Random::Rules().Next(static_cast<int>(choices.size()))];
}

// SOURCE, FIXEDSPIN and SPIN1 return their lists directly; the other sub-types go on to the filter
// below, which depends on the machine's figures.
std::vector<AdventureGoal> GoalsFor(AdventureSubType subType, const AdventureMathTypeData& math) {
  using enum AdventureGoal;
  std::vector<AdventureGoal> goals;
  switch (subType) {
    using enum AdventureSubType;
    case SOURCE:
      return {FREE_TIME};
    case FIXEDSPIN:
      return {SPIN_X_FREE_SPINS};
    case SPIN1:
      return {SPIN_X_TIMES, COLLECT_X_SYMBOLS};
    case SPIN:
      goals = {SPIN_X_TIMES, COLLECT_X_SYMBOLS, GET_X_FIVE_OF_A_KIND, SPIN_X_FREE_SPINS};
      break;
    case SPIN2:
      goals = {GET_X_FIVE_OF_A_KIND, SPIN_X_FREE_SPINS};
      break;
    case DRAIN:
      goals = {WIN_X, WIN_X_DURING_FREE_SPINS};
  }
  // Drops what the machine can't deliver. With a freeSpinQty of 0, DRAIN is left with WIN_X; SPIN2
  // on a machine that also lacks five of a kind ends up empty, and the draw then gives NONE.
  std::erase_if(goals, [&](AdventureGoal goal) {
    if (goal == GET_X_FIVE_OF_A_KIND) return math.fiveOfAKindChance == 0;
    return (goal == SPIN_X_FREE_SPINS || goal == WIN_X_DURING_FREE_SPINS) && math.freeSpinQty == 0;
  });
  return goals;
}

}  // namespace

// Ids are compared with the player's position. Once the journey is over that position is one past
// the last id, so the last challenge too counts as COMPLETED.
AdventureStatus StatusOfChallenge(int challengeId) {
  const int current = AdventureModeManager::CurrentChallengeId();
  if (challengeId == current) return AdventureStatus::CURRENT;
  return challengeId < current ? AdventureStatus::COMPLETED : AdventureStatus::LOCKED;
}

// --- the file

AdventureChallengeSet AdventureChallengeSet::Load() {
  const Json& file = Resources::ReadJson("adventure/challenges.json");
  AdventureChallengeSet set;
  for (const Json& name : file["machineList"].Items()) set.machineList.push_back(name.AsText());
  for (const Json& entry : file["challenges"].Items()) {
    AdventureChallengeDefinition& challenge = set.challenges.emplace_back();
    challenge.challengeID = entry["challengeID"].AsInt();
    // An unknown name keeps the default of the definition, TASK here and SPIN for the sub-type.
    challenge.type = ParseEnum<AdventureType>(entry["type"].AsText()).value_or(challenge.type);
    challenge.subType =
        ParseEnum<AdventureSubType>(entry["subType"].AsText()).value_or(challenge.subType);
    // A new definition starts with three blank machines; without this the file's own would be
    // added after them.
    challenge.machines.clear();
    for (const Json& slot : entry["machines"].Items()) {
      auto goal = ParseEnum<AdventureGoal>(slot["goalType"].AsText());
      challenge.machines.push_back(
          {slot["name"].AsText(), goal.value_or(AdventureGoal::NONE), slot["symbol"].AsText()});
    }
  }
  return set;
}

Json AdventureChallengeSet::ToJson() const {
  Json names = Json::MakeList(), entries = Json::MakeList();
  for (const std::string& name : machineList) names.Add(name);
  for (const AdventureChallengeDefinition& challenge : challenges) {
    Json slots = Json::MakeList();
    for (const AdventureMachineDefinition& machine : challenge.machines) {
      Json slot = Json::MakeMap({{"name", machine.name}, {"goalType", EnumName(machine.goalType)}});
      if (!machine.symbol.empty()) slot.Set("symbol", machine.symbol);
      slots.Add(std::move(slot));
    }
    entries.Add(Json::MakeMap({{"challengeID", challenge.challengeID},
                               {"type", EnumName(challenge.type)},
                               {"subType", EnumName(challenge.subType)},
                               {"machines", slots}}));
  }
  return Json::MakeMap({{"machineList", names}, {"challenges", entries}});
}

// --- authoring

void AdventureMachineDefinition::PickChallengeGoal(AdventureSubType subType,
                                                   const AdventureMathTable& math) {
  // Without figures the machine keeps its goal and symbol: blank after SetupMachines, the previous
  // ones after a reroll.
  const AdventureMathTypeData* figures = FindMathOfMachine(math, name);
  if (!figures) return;
  goalType = AnyOf(GoalsFor(subType, *figures));
  // What never lands could never be collected.
  std::vector<std::string> symbolList = {"wi", "bo", "10", "09", "08", "07"};
  std::erase_if(symbolList, [&](auto& code) { return figures->GetSymbolOccurrence(code) == 0; });
  // Other goals clear the symbol, since a reroll may replace a collecting goal.
  symbol = goalType == AdventureGoal::COLLECT_X_SYMBOLS ? AnyOf(symbolList) : "";
}

void AdventureChallengeDefinition::SetupMachines(const std::vector<std::string>& names,
                                                 const AdventureMathTable& math) {
  if (names.size() != machines.size()) return Log::Error("machine length not equal to name count!");
  for (std::size_t i = 0; i < names.size(); ++i) {
    // Resets the whole slot, so no goal or symbol of the former machine survives a failed lookup.
    machines[i] = {.name = names[i]};
    machines[i].PickChallengeGoal(subType, math);
  }
}

void AdventureChallengeSet::SetupMachines(const AdventureMathTable& math) {
  if (challenges.empty()) return Log::Error(kEmptySet);
  std::size_t unlocked = 0;
  for (AdventureChallengeDefinition& challenge : challenges) {
    // Counted before the names are drawn, so a NEW_MACHINE challenge already offers the machine it
    // introduces.
    if (challenge.type == AdventureType::NEW_MACHINE && unlocked < machineList.size()) ++unlocked;
    std::vector<std::string> names;
    for (std::size_t pool = unlocked; pool > 0; --pool) {
      if (!names.empty() && names.size() >= challenge.machines.size()) break;
      // The newest is always taken, and an older one may be skipped only while enough remain to
      // fill the slots. With 3 slots and 4 unlocked, 4 is taken and 3 may be skipped; then 2 and 1
      // must both be taken. The check above keeps the unsigned subtraction from wrapping.
      const bool canSkip = !names.empty() && pool > challenge.machines.size() - names.size();
      if (!canSkip || Random::Rules().Next(kSkipsOneIn) != 0)
        names.push_back(machineList[pool - 1]);
    }
    challenge.SetupMachines(names, math);
  }
}

bool AdventureChallengeSet::CheckNoEmptyMachine() const {
  if (challenges.empty()) {
    Log::Error(kEmptySet);
    return false;
  }
  bool isFilled = true;
  for (std::size_t i = 0; i < challenges.size(); ++i) {
    for (const AdventureMachineDefinition& machine : challenges[i].machines) {
      // The search goes on after a find, so one run reports each blank name. The number logged is
      // the index, counted from 0.
      if (!machine.name.empty()) continue;
      Log::Error(Str("Detected empty machine name in challenge # ", i));
      isFilled = false;
    }
  }
  Log::Error(Str("AdventureChallengeSet not empty: ", isFilled));
  return isFilled;
}

bool AdventureChallengeSet::RerollChallengeSetGoals(const AdventureMathTable& math) {
  // Checked before the first draw, because figures are looked up by name; a refusal leaves the set
  // unchanged.
  if (!CheckNoEmptyMachine()) {
    Log::Error("Cannot reroll challenge goals because AdventureChallengeSet has empty machines. ");
    return false;
  }
  for (AdventureChallengeDefinition& challenge : challenges) {
    for (auto& machine : challenge.machines) machine.PickChallengeGoal(challenge.subType, math);
  }
  Log::Error("Successfully rerolled all challenge goals in the ChallengeSet.");
  return true;
}
