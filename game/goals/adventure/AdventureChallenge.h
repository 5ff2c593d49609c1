#pragma once
// The challenge at which the player stands. It offers up to three machines, each with a goal of its
// own, and is complete as soon as one of them is reached.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/goals/adventure/AdventureChallengeSet.h"

class MachineFront;

struct AdventureChallenge {
  struct AdventureMachine {
    std::string name;
    AdventureGoal goalType = AdventureGoal::NONE;
    Decimal goal, progression;
    std::string symbol;

    // What the spin that this machine has just paid brings towards the goal.
    Decimal GetTaskProgress(const MachineFront& machine) const;
  };
  static constexpr const char* Theme = "fantasy";
  static constexpr const char* TOTAL_SPENT = "Adventure_Challenge_Total_Spent";
  static constexpr const char* TOTAL_GAINS = "Adventure_Challenge_Total_Gains";

  explicit AdventureChallenge(const AdventureChallengeDefinition& definition);
  static std::optional<AdventureChallenge> FromJson(const Json& stored);  // none when damaged
  Json ToJson() const;

  // Varies the base goal, and turns it into each machine's own. Answers how, for the staff.
  std::string SetGoalWithEcon(float baseGoal, const AdventureMathTable& math);
  static Decimal SpeicalRoundSpinGoal(const Decimal& goal);
  static Decimal SpecialRoundDrainGoal(const Decimal& goal);
  void SetReward(float packs) { rewardAmount = Decimal(packs); }
  Decimal RewardAmountChallenge() const;  // in coins

  bool HasMachine(std::string_view name) const;
  AdventureMachine GetMachine(std::string_view name) const;  // an empty one when it isn't offered
  Decimal GetGoal(std::string_view name) const { return GetMachine(name).goal; }
  Decimal GetProgress(std::string_view name) const;  // 0 to 1
  void UpdateProgress(std::string_view name, const Decimal& amount);
  bool HasStarted() const;
  bool IsCompleted() const;
  void SetComplete();
  AdventureStatus status() const { return StatusOfChallenge(challengeId); }
  bool IsReward() const { return type == AdventureType::REWARD; }

  // --- for analytics
  Decimal GetTotalSpent() const { return Total(TOTAL_SPENT); }
  Decimal GetTotalGains() const { return Total(TOTAL_GAINS); }
  void AddTotalSpent(const Decimal& price) { SetTotal(TOTAL_SPENT, GetTotalSpent() + price); }
  void AddTotalGains(const Decimal& payout) { SetTotal(TOTAL_GAINS, GetTotalGains() + payout); }
  void ResetTotals();
  std::string GetChallengeSubTypeForTracking() const;

  int challengeId;
  std::string unlock;  // the machine that it introduces
  Decimal rewardAmount = 0.002_d;
  std::vector<AdventureMachine> machines;
  AdventureType type;
  AdventureSubType subType;

 private:
  Decimal Total(const char* key) const;
  void SetTotal(const char* key, const Decimal& total);
};
