/*
 * Works out and pays the rewards of a club's day, from tables in a JSON resource and from marks of
 * what was collected, kept in the preferences. Once the totals of an answer are filled in,
 * UpdateDay loads the marks, starts a new day if the ranking has moved on, recomputes what is
 * available and stores the marks. The collecting methods raise a mark and store it before they
 * pay, so a stop in between can't lead to a second payment.
 */
#include "game/social/clubs/ClubRewards.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/time/TMRDateTime.h"
#include "game/player/Player.h"
#include "game/tracking/Events.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"

namespace {

constexpr const char* kRankedOnKey = "lastClubRankedOn";

struct ClubRewardTables {
  struct Milestone {
    Decimal threshold, reward;
  };
  std::vector<Milestone> milestones;
  std::vector<Decimal> rankRewards;
};

const ClubRewardTables& Tables() {
  static const ClubRewardTables tables = [] {
    ClubRewardTables read;
    const Json file = Resources::ReadJson("social/club_rewards.json");
    for (const Json& row : file["milestones"].Items()) {
      read.milestones.push_back({row["points"].AsDecimal(), row["credits"].AsDecimal()});
    }
    for (const Json& credits : file["ranks"].Items()) {
      read.rankRewards.push_back(credits.AsDecimal());
    }
    return read;
  }();
  return tables;
}

// The count serves as the number of the last milestone reached, so the table has to list its
// thresholds in ascending order. With 100, 300 and 600, a score of 350 gives 2, and exactly 600
// gives 3.
int MilestonesReached(const Decimal& points) {
  return static_cast<int>(std::ranges::count_if(
      Tables().milestones, [&](const auto& milestone) { return milestone.threshold <= points; }));
}

Decimal StoredDecimal(const char* key) {
  return Decimal::ParseOr(Preferences::GetText(key, "0"), 0);
}

}  // namespace

// --- the tables

int ClubRewards::getMilestoneFromClubsScore(const Decimal& points) {
  return std::min(MilestonesReached(points) + 1, static_cast<int>(Tables().milestones.size()));
}

Decimal ClubRewards::getMilstoneScore(int milestone) {
  const auto& milestones = Tables().milestones;
  if (milestone <= 0 || milestones.empty()) return 0;
  return milestones[std::min<std::size_t>(milestone, milestones.size()) - 1].threshold;
}

Decimal ClubRewards::lastThreshold(const Decimal& points) {
  return getMilstoneScore(MilestonesReached(points));
}

Decimal ClubRewards::nextThreshold(const Decimal& points) {
  return getMilstoneScore(getMilestoneFromClubsScore(points));
}

// Past the end of the table this is 0, whereas getMilstoneScore falls back to the last threshold.
// Collect relies on that 0 to refuse such a milestone.
Decimal ClubRewards::getRewardForMilestone(int milestone) const {
  const auto& milestones = Tables().milestones;
  if (milestone < 1 || milestone > std::ssize(milestones)) return 0;
  return milestones[milestone - 1].reward * rewardMultiplier;
}

Decimal ClubRewards::getClubRankReward(int rank) const {
  const auto& rewards = Tables().rankRewards;
  return rank < 1 || rank > std::ssize(rewards) ? 0 : rewards[rank - 1] * rewardMultiplier;
}

// --- the day

bool ClubRewards::KnowsADay() { return Preferences::Has(kRankedOnKey); }

void ClubRewards::ForgetDay() {
  // The other marks may stay: without this key UpdateDay doesn't load them, and BeginAsNewMember
  // overwrites them.
  Preferences::Remove(kRankedOnKey);
  Preferences::Save();
}

std::optional<double> ClubRewards::UpdateDay(DateTime rankedOn) {
  // Precision that the text form drops would otherwise make the same ranking look later than the
  // stored one and start a new day.
  rankedOn = DateTime::Parse(TMRDateTime::Serialize(rankedOn)).value_or(rankedOn);  // as it's kept
  std::optional<double> passed;
  if (KnowsADay()) {
    Load();
    // An overtaken answer is of the day before. Whole days ahead are a wrong clock's.
    lastRanked = std::min(lastRanked, rankedOn + TimeSpan::Days(1));
    // With day 3 stored, an answer of day 4 gives 1 and rolls over from yesterday; day 6 gives 3,
    // a gap with missed days; day 2 gives -1 and changes no day.
    const double days = (rankedOn - lastRanked).TotalDays();
    if (days > 0) {
      RollOver(days == 1);
      passed = days;
    }
  } else {
    BeginAsNewMember();
  }
  // An answer that was overtaken by a later one must not bring its day back.
  lastRanked = std::max(lastRanked, rankedOn);
  ComputeAvailable();
  Store();
  return passed;
}

// What was collected of the day that ended is carried over; nothing of a missed day can be had.
void ClubRewards::RollOver(bool yesterday) {
  // Setting the mark to the full total leaves nothing to collect after a gap. The current marks
  // have to be copied before they are cleared below. The bonuses need no change, as their totals
  // run on from day to day.
  prev_collected_milestone = yesterday ? curr_collected_milestone : prev_total_milestone;
  prev_user_contribution = yesterday ? curr_user_contribution : 0;
  curr_collected_milestone = 0;
}

// Marks all that the club has reached so far as collected, so that only later progress pays.
// UpdateDay then sets lastRanked and returns no days, so no rollover is reported.
void ClubRewards::BeginAsNewMember() {
  lastRanked = DateTime();
  prev_collected_milestone = prev_total_milestone;
  curr_collected_milestone = std::max<Decimal>(curr_total_milestone, 0);
  curr_user_contribution = prev_user_contribution = 0;
  for (Bonus* bonus : {&rankBonus, &mvpBonus}) bonus->collected = bonus->total;
}

void ClubRewards::ComputeAvailable() {
  // Compares the milestones being worked towards. With thresholds 100, 300, 600 and 1000, 100
  // collected and a total of 700 give 4 - 2 = 2.
  auto reachedBetween = [](const Decimal& collected, const Decimal& total) {
    return getMilestoneFromClubsScore(total) - getMilestoneFromClubsScore(collected);
  };
  availableClubRankBonus = rankBonus.Available();
  availableClubMvpBonus = mvpBonus.Available();
  availableClubMilestoneBonus = reachedBetween(curr_collected_milestone, curr_total_milestone);
  availablePrevClubMilestoneBonus = reachedBetween(prev_collected_milestone, prev_total_milestone);
}

void ClubRewards::Load() {
  lastRanked = DateTime::Parse(Preferences::GetText(kRankedOnKey)).value_or(DateTime());
  prev_collected_milestone = StoredDecimal("prev_collected_milestone");
  curr_collected_milestone = StoredDecimal("curr_collected_milestone");
  prev_user_contribution = StoredDecimal("prev_user_contribution").ToInt();
  curr_user_contribution = StoredDecimal("curr_user_contribution").ToInt();
  mvpBonus.collected = StoredDecimal("collected_mvp_bonus");
  rankBonus.collected = StoredDecimal("collected_rank_bonus");
}

void ClubRewards::Store() const {
  Preferences::Set(kRankedOnKey, TMRDateTime::Serialize(lastRanked));
  Preferences::Set("prev_collected_milestone", prev_collected_milestone.ToText());
  Preferences::Set("curr_collected_milestone", curr_collected_milestone.ToText());
  Preferences::Set("prev_user_contribution", Str(prev_user_contribution));
  Preferences::Set("curr_user_contribution", Str(curr_user_contribution));
  Preferences::Set("collected_mvp_bonus", mvpBonus.collected.ToText());
  Preferences::Set("collected_rank_bonus", rankBonus.collected.ToText());
  Preferences::Save();
}

// --- collecting

Decimal ClubRewards::Pay(const Decimal& credits, const char* source) const {
  Player::Instance().AddCredits(credits, source);
  Player::Instance().SaveState(true);
  return credits;
}

// The mark only decides whether there is something to pay; the amount is what came after
// yesterday's total. With a total of 500, 300 up to yesterday and 100 collected, it pays 200.
// Credits are read before the mark moves, as they would be 0 afterwards.
Decimal ClubRewards::Collect(Bonus& bonus, const char* source) {
  const Decimal credits = bonus.Available();
  if (credits <= 0) return 0;
  bonus.collected = bonus.total;
  ComputeAvailable();
  Store();
  return Pay(credits, source);
}

Decimal ClubRewards::collectClubRankBonus() { return Collect(rankBonus, Events::CLUBS_RANK); }
Decimal ClubRewards::collectClubMvpBonus() { return Collect(mvpBonus, Events::CLUBS_MVP); }

// Serves today and yesterday alike, as collected refers to the mark of either. With 100, 300 and
// 600 all reached, taking milestone 3 first sets the mark to 600, and milestone 2 then pays 0; to
// be paid for each, collect upwards.
Decimal ClubRewards::Collect(int milestone, const Decimal& total, Decimal& collected,
                             const char* source) {
  const Decimal threshold = getMilstoneScore(milestone), credits = getRewardForMilestone(milestone);
  if (credits <= 0 || threshold > total || threshold <= collected) return 0;
  collected = threshold;
  ComputeAvailable();
  Store();
  return Pay(credits, source);
}

Decimal ClubRewards::collectClubMilestoneBonus(int milestone) {
  return Collect(milestone, curr_total_milestone, curr_collected_milestone,
                 Events::CLUBS_MILESTONE_TODAY);
}

Decimal ClubRewards::collectYesterdayClubMilestoneBonus(int milestone) {
  return Collect(milestone, prev_total_milestone, prev_collected_milestone,
                 Events::CLUBS_MILESTONE_YESTERDAY);
}

bool ClubRewards::UserIsClubsNoob() { return Preferences::GetInt(firstTimeInClubsKey) < 1; }

Decimal ClubRewards::ClubsWelcomeBonusCollect() {
  if (!UserIsClubsNoob()) return 0;
  // ForgetDay leaves this flag alone, so joining another club brings no second welcome.
  Preferences::Set(firstTimeInClubsKey, 1);
  return Pay(WelcomeBonusAmount(), Events::CLUBS_WELCOME);
}
