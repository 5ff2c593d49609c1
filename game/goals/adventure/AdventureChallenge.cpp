/*
 * Models a challenge played on one or more machines, where reaching the goal of any one of them is
 * enough. A challenge is built from its definition, and SetGoalWithEcon then works out a goal for
 * each machine from its mathematical figures. During play GetTaskProgress tells what a spin is
 * worth, UpdateProgress adds an amount, and GetProgress gives the share reached. The object
 * travels as JSON, but the spent and gained totals live in Preferences under the challenge's id
 * and are only copied into and out of that form.
 */
#include "game/goals/adventure/AdventureChallenge.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/MachineFront.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Game.h"
#include "runtime/Preferences.h"

AdventureChallenge::AdventureChallenge(const AdventureChallengeDefinition& definition)
    : challengeId(definition.challengeID), type(definition.type), subType(definition.subType) {
  for (const AdventureMachineDefinition& machine : definition.machines) {
    // The goal of 3 is a starting value that SetGoalWithEcon replaces wherever it has figures for
    // the machine.
    machines.push_back({machine.name, machine.goalType, 3, 0, machine.symbol});
  }
  if (type == AdventureType::NEW_MACHINE && !machines.empty()) unlock = machines.front().name;
}

// --- the stored form

std::optional<AdventureChallenge> AdventureChallenge::FromJson(const Json& stored) {
  // Built with an empty machine list, so the constructor picks no unlock; the stored one is set
  // below.
  AdventureChallenge challenge({stored["challengeId"].AsInt(),
                                AdventureType(stored["type"].AsInt()),
                                AdventureSubType(stored["subType"].AsInt()),
                                {}});
  challenge.unlock = stored["unlock"].AsText();
  challenge.rewardAmount = stored["rewardAmount"].AsDecimal();
  for (const Json& entry : stored["machines"].Items()) {
    AdventureMachine machine{entry["name"].AsText(), AdventureGoal(entry["goalType"].AsInt()),
                             entry["goal"].AsDecimal(), entry["progression"].AsDecimal(),
                             entry["symbol"].AsText()};
    // The enum comes from a plain number, so its range is checked, and a goal must be positive
    // because progress is divided by it.
    const bool hasGoal = machine.goal > 0 && machine.goalType > AdventureGoal::NONE &&
                         machine.goalType <= AdventureGoal::COLLECT_X_WINNING_SYMBOLS;
    // One bad machine, or one that LevelManager no longer knows, discards the whole challenge and
    // not just that entry.
    if (!hasGoal || !LevelManager::getLevelDefinition(machine.name)) return std::nullopt;
    challenge.machines.push_back(std::move(machine));
  }
  if (challenge.challengeId < 1 || challenge.machines.empty()) return std::nullopt;
  // SetTotal writes to Preferences, so it waits until all checks are passed; a rejected challenge
  // leaves the stored totals alone.
  challenge.SetTotal(TOTAL_SPENT, stored["TotalSpent"].AsDecimal());
  challenge.SetTotal(TOTAL_GAINS, stored["TotalGains"].AsDecimal());
  return challenge;
}

Json AdventureChallenge::ToJson() const {
  Json list = Json::MakeList();
  for (const AdventureMachine& machine : machines) {
    // Whole, for a number with a point would come back with seven digits only.
    list.Add(Json::MakeMap({{"name", machine.name},
                            {"goalType", int(machine.goalType)},
                            {"goal", machine.goal.Truncate()},
                            {"progression", machine.progression.Truncate()},
                            {"symbol", machine.symbol}}));
  }
  return Json::MakeMap({{"challengeId", challengeId},
                        {"unlock", unlock},
                        {"rewardAmount", rewardAmount},
                        {"machines", list},
                        {"type", int(type)},
                        {"subType", int(subType)},
                        {"TotalSpent", GetTotalSpent().Truncate()},
                        {"TotalGains", GetTotalGains().Truncate()}});
}

// --- goals

static Decimal NearestMultiple(const Decimal& value, int step) {
  // Halves go away from zero: with step 5, 12.5 becomes 2.5, then 3, then 15, while 12 becomes
  // 2.4, then 2, then 10.
  return (value / step).Round(0, Rounding::AwayFromZero) * step;
}

Decimal AdventureChallenge::SpeicalRoundSpinGoal(const Decimal& goal) {
  // At least 1, whole numbers below 10 and multiples of 5 from there: 0.4 gives 1, 7.6 gives 8 and
  // 13 gives 15.
  return goal < 1 ? 1 : NearestMultiple(goal, goal < 10 ? 1 : 5);
}

Decimal AdventureChallenge::SpecialRoundDrainGoal(const Decimal& goal) {
  constexpr int kMillion = 1'000'000;
  // At least a million, then whole millions: 400,000 gives 1,000,000 and 2,500,000 gives
  // 3,000,000.
  return goal < kMillion ? kMillion : NearestMultiple(goal, kMillion);
}

// The goal that takes `d` spins on this machine, or costs `d` packs.
static Decimal GoalOf(const AdventureChallenge::AdventureMachine& machine, const Decimal& d,
                      const AdventureMathTypeData& m, std::string& trace) {
  // Turns a number of spins into the count expected from them. For 40 spins and a symbol that
  // occurs 0.3 times a spin, that is 12, rounded to 10.
  auto spins = [&](const Decimal& perSpin, const std::string& formula) {
    trace += Str("formula: Randomized SpinVar ", d, formula, "\n");
    return AdventureChallenge::SpeicalRoundSpinGoal(d * perSpin);
  };
  auto drain = [&](const char* figure, float rtp) {
    // The share of each bet that is lost. The floor of 0.01 keeps the division below from meeting
    // zero or a negative number when normalRTP is 1 or more.
    const Decimal edge = std::max(1 - Decimal(m.normalRTP), 0.01_d);
    trace += Str("formula: Randomized DrainVar ", d, " * ", figure, " ", rtp, " / (1 - normalRTP) ",
                 edge, "\n");
    // Losing d packs at this edge takes d / edge packs in bets, and the goal is the part of those
    // bets that is won back. With d = 2 and a normalRTP of 0.95, 2 / 0.05 = 40 packs are bet and
    // 38 come back, which are then turned into credits.
    return AdventureChallenge::SpecialRoundDrainGoal(d * Decimal(rtp) / edge *
                                                     Game::base199CreditPackSize());
  };
  switch (machine.goalType) {
    using enum AdventureGoal;
    case SPIN_X_TIMES:
      return spins(1, "");
    case COLLECT_X_SYMBOLS:
    case COLLECT_X_WINNING_SYMBOLS: {
      const float occurrence = m.GetSymbolOccurrence(machine.symbol);
      return spins(Decimal(occurrence),
                   Str(" * SymbolOccurrenceOf ", machine.symbol, ": ", occurrence));
    }
    case GET_X_FIVE_OF_A_KIND:
      return spins(Decimal(m.fiveOfAKindChance),
                   Str(" * fiveOfAKind per spin ", m.fiveOfAKindChance));
    case SPIN_X_FREE_SPINS:
      // Chance of a trigger times the free spins it brings: 100 spins at 0.01 with 10 free spins
      // each make a goal of 10.
      return spins(
          Decimal(m.triggerFreeSpins) * m.freeSpinQty,
          Str(" * triggerFreeSpins: ", m.triggerFreeSpins, " * freeSpinQty ", m.freeSpinQty));
    case WIN_X:
      return drain("normalRTP", m.normalRTP);
    case WIN_X_DURING_FREE_SPINS:
      return drain("freeSpinRTP", m.freeSpinRTP);
    case FREE_TIME:
      // The source goal is used as it is, without rounding.
      trace += Str("formula: Source Goal ", d, "\n");
      break;
    case NONE:
      Log::Error("challengeGoalType not defined");
  }
  return d;
}

std::string AdventureChallenge::SetGoalWithEcon(float baseGoal, const AdventureMathTable& math) {
  Decimal d(baseGoal);
  std::string trace;
  auto vary = [&](const char* name, const Decimal& range) {
    trace += Str(name, ": ", d, "\n");
    // The range is a share of the base goal: a draw of 0.1 turns 50 into 55. FIXEDSPIN keeps its
    // base goal whatever is drawn.
    const float by = Random::Rules().Range(-range.ToFloat(), range.ToFloat());
    if (subType != AdventureSubType::FIXEDSPIN) d *= Decimal(by + 1);
    trace += Str("Randomized ", name, ": ", d, "\n");
  };
  // Varied once, before the loop, so that all machines start from the same d and their goals
  // differ only by their figures and goal types.
  if (AdventureModeEconomy::IsSpinLike(subType))
    vary("SpinVar", AdventureModeEconomy::randomSpinRange);
  else if (subType == AdventureSubType::DRAIN)
    vary("DrainVar", AdventureModeEconomy::randomDrainRange);
  else
    trace += Str("Source Goal: ", d, "\n");

  int number = 0;
  for (AdventureMachine& machine : machines) {
    const AdventureMathTypeData* figures = FindMathOfMachine(math, machine.name);
    // A machine without figures ends the loop, so it and the ones after it keep the goals they
    // had.
    if (!figures) break;
    trace += Str("\nMachine ", ++number, ": \nname: ", machine.name,
                 "\nmathType: ", EnumName(figures->machineType),
                 "\ngoalType: ", EnumName(machine.goalType), "\n");
    machine.goal = GoalOf(machine, d, *figures, trace);
    trace += Str("Final (rounded) Goal: ", machine.goal, "\n");
  }
  return trace;
}

Decimal AdventureChallenge::RewardAmountChallenge() const {
  // The reward is held in packs and turned into credits at each call, so it follows the pack size
  // of the moment.
  return (rewardAmount * Game::base199CreditPackSize()).Round();
}

// --- progress

Decimal AdventureChallenge::AdventureMachine::GetTaskProgress(const MachineFront& machine) const {
  // Returns what the machine's latest result adds to the goal, not the sum so far; UpdateProgress
  // does the adding.
  switch (goalType) {
    using enum AdventureGoal;
    case SPIN_X_TIMES:
      return 1;
    case COLLECT_X_SYMBOLS:
      return machine.GetResultsSymbolCount(Symbol::Parse(symbol));
    case COLLECT_X_WINNING_SYMBOLS:
      return machine.GetWinningSymbolCount(Symbol::Parse(symbol));
    case GET_X_FIVE_OF_A_KIND:
      return machine.fullWinningLines.size();
    case SPIN_X_FREE_SPINS:
      // The free spins of a hot streak come one at a time, as respins.
      if (OwnAnswers::Of(machine).respins() == OwnAnswers::Respins::FreeSpins) {
        // Each respin counts as one free spin here, in place of the number gained at the trigger.
        return machine.spinType == SpinType::RESPIN ? 1 : 0;
      }
      return machine.freespinsGained;
    case WIN_X:
      return machine.finalCreditPayout;
    case WIN_X_DURING_FREE_SPINS: {
      // The payout counts once, on the last spin of the series: one that isn't NORMAL and has
      // nothing after it. Earlier spins give 0.
      const bool wasLast =
          machine.spinType != SpinType::NORMAL && machine.NextToken() == SpinType::NONE;
      return wasLast ? machine.totalFreespinPayout : 0;
    }
    default:
      return 0;
  }
}

bool AdventureChallenge::HasMachine(std::string_view name) const {
  return std::ranges::count(machines, name, &AdventureMachine::name) > 0;
}

AdventureChallenge::AdventureMachine AdventureChallenge::GetMachine(std::string_view name) const {
  auto found = std::ranges::find(machines, name, &AdventureMachine::name);
  // An unknown name gives a default machine, not an error, so callers that need to know should ask
  // HasMachine first.
  return found == machines.end() ? AdventureMachine() : *found;
}

Decimal AdventureChallenge::GetProgress(std::string_view name) const {
  const AdventureMachine machine = GetMachine(name);
  // A goal of zero gives 0 without a division, and the share stops at 1: 12 of 10 is still 1.
  return machine.goal.IsZero() ? 0 : std::min(machine.progression / machine.goal, Decimal(1));
}

void AdventureChallenge::UpdateProgress(std::string_view name, const Decimal& amount) {
  for (AdventureMachine& machine : machines) {
    // The sum isn't capped here and may pass the goal; GetProgress does the capping.
    if (machine.name == name) machine.progression += amount;
  }
}

bool AdventureChallenge::HasStarted() const {
  return std::ranges::any_of(machines, [this](auto& m) { return GetProgress(m.name) > 0; });
}

bool AdventureChallenge::IsCompleted() const {
  // One machine is enough: with 10 of 10 on the first and 0 of 5 on the second, the challenge is
  // complete.
  return std::ranges::any_of(machines, [this](auto& m) { return GetProgress(m.name) >= 1; });
}

void AdventureChallenge::SetComplete() {
  for (AdventureMachine& machine : machines) machine.progression = machine.goal;
}

// --- for analytics

Decimal AdventureChallenge::Total(const char* key) const {
  // A total that is missing or can't be parsed counts as 0. The id is part of the key, so copies
  // of one challenge share their totals.
  return Decimal::ParseOr(Preferences::GetText(Str(challengeId, key)), 0);
}

void AdventureChallenge::SetTotal(const char* key, const Decimal& total) {
  Preferences::Set(Str(challengeId, key), total.ToText());
}

// Totals outlive the object, so a challenge whose id was used before would otherwise go on from
// the old sums.
void AdventureChallenge::ResetTotals() {
  SetTotal(TOTAL_SPENT, 0);
  SetTotal(TOTAL_GAINS, 0);
}

std::string AdventureChallenge::GetChallengeSubTypeForTracking() const {
  // Reports the goal of the machine being played now, so the text can differ within one challenge.
  const AdventureGoal goal = GetMachine(LevelManager::currentLevelName()).goalType;
  return Str(EnumName(subType), " - ", EnumName(goal));
}
