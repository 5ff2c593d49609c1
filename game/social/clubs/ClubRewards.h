#pragma once
// What a club's day pays: milestones for all that the club reached, a place on the leaderboard, the
// best members' bonus, and a welcome. A day ends when the server has ranked the clubs. What was
// collected is kept on the device, and written together with the credits.
#include <optional>

#include "core/DateTime.h"
#include "core/Decimal.h"
#include "core/Json.h"

class ClubRewards {
 public:
  static constexpr int welcomeBonusAmount = 500;
  static constexpr const char* firstTimeInClubsKey = "first_time_in_clubs";

  // --- the tables. Milestones count from 1; the last one stays the goal once it is reached.
  static int getMilestoneFromClubsScore(const Decimal& points);  // that the points work towards
  static Decimal getMilstoneScore(int milestone);
  static Decimal lastThreshold(const Decimal& points);
  static Decimal nextThreshold(const Decimal& points);
  Decimal getRewardForMilestone(int milestone) const;
  Decimal getClubRankReward(int rank) const;
  Decimal WelcomeBonusAmount() const { return welcomeBonusAmount * rewardMultiplier; }

  // --- collecting. Each returns the credits that it paid: 0 when there was nothing, or no longer.
  Decimal collectClubRankBonus();
  Decimal collectClubMvpBonus();
  Decimal collectClubMilestoneBonus(int milestone);  // also marks the lower ones, unpaid
  Decimal collectYesterdayClubMilestoneBonus(int milestone);
  Decimal ClubsWelcomeBonusCollect();
  static bool UserIsClubsNoob();  // the welcome bonus is still to come

  // --- ready to collect
  Decimal availableClubRankBonus, availableClubMvpBonus;                     // credits
  int availableClubMilestoneBonus = 0, availablePrevClubMilestoneBonus = 0;  // how many

  Decimal curr_total_milestone, prev_total_milestone;  // the club's points
  Decimal curr_collected_milestone, prev_collected_milestone;
  int clubPrevUserContribution() const { return prev_user_contribution; }

 protected:
  struct Bonus {  // totals since the player joined
    Decimal total, upToYesterday, collected;
    Decimal Available() const { return collected < total ? total - upToYesterday : 0; }
  };

  // After the totals of an answer were taken. Returns the days that have passed, when a new one
  // began.
  std::optional<double> UpdateDay(DateTime rankedOn);
  static bool KnowsADay();
  static void ForgetDay();  // the player starts as a new member

  Decimal rewardMultiplier = 1;
  Bonus rankBonus, mvpBonus;

 private:
  void RollOver(bool yesterday);
  void BeginAsNewMember();
  void ComputeAvailable();
  void Load();
  void Store() const;
  Decimal Collect(Bonus& bonus, const char* source);
  Decimal Collect(int milestone, const Decimal& total, Decimal& collected, const char* source);
  Decimal Pay(const Decimal& credits, const char* source) const;

  int curr_user_contribution = 0, prev_user_contribution = 0;
  DateTime lastRanked;
};
