/*
 * Looks up a goal's identifier in a fixed table that gives its tracker task, the kind of its value
 * and the key of its button's caption.
 */
#include "game/goals/daily/GoalKind.h"

#include <algorithm>

// The result refers to static data, so callers may keep the reference. For example,
// "goal_win_above_num" yields WinAboveAmount with an Amount, which makes IsThreshold true, while
// "goal_spin_num_times" yields a Count and makes it false. Rows with {} as their task have none,
// and a row that stops early takes the defaults: Unnamed and no caption.
const GoalKind& GoalKind::Of(std::string_view identifier) {
  using enum ChallengeType;
  using enum Value;
  // clang-format off
  static constexpr GoalKind kKinds[] = {
      {"goal_spin_num_times", PaidSpins, Count},
      {"goal_spin_num_times_on_machine", SpinOnMachine, Count, "spin_times_on_machine"},
      {"goal_get_num_big_wins", GetBigWin, Count},
      {"goal_win_num_free_spins", EarnFreeSpins, Count},
      {"goal_level_up_num_times", LevelUp, Count},
      {"goal_win_num_twinvales", WinTwinvale, Count},
      {"goal_retry_free_spins_num_times", RespinFreeSpins, Count},
      {"goal_earn_num_vip_points", EarnVIPPoints, Count, "store"},
      {"goal_gain_num_vip_levels", GainVIPLevel, Count, "store"},
      {"goal_reach_level", RecordPlayerLevel, Level},
      {"goal_bet_above_num", BetAboveAmount, Amount},
      {"goal_win_above_num", WinAboveAmount, Amount},
      {"goal_big_win_above_num", BigWinAboveAmount, Amount},
      {"goal_win_above_num_in_free_spins", WinAboveAmountInFreeSpins, Amount},
      {"goal_place_num_in_tournament", PlaceInTournament, Place},
      {"goal_collect_login_bonus", CollectLoginBonus, Unnamed},
      {"goal_play_any_machine", PlayAnyAmountMachines, Unnamed},
      {"goal_play_first_locked_machine", {}, Unnamed},
      {"goal_win_jackpot", WinJackpot, Unnamed},
      {"goal_subscribe_by_email", RecordEmailAdded, Unnamed, "setup_email"},
      {"goal_do_facebook_action", FacebookTask},
      {"goal_connect_to_facebook", {}, Unnamed, "facebook"},
      {"goal_invite_on_facebook", {}, Unnamed, "facebook"},
      {"goal_post_tweet", ShareToTwitter, Unnamed, "tweet"},
      {"goal_sub_corbelltide_youtube", SubscribeCorbelltide, Unnamed,
       "subscribe"},
      {"daily_goals_join_a_club", JoinClub, Unnamed, "gildmoor_league_upper"},
  };
  // clang-format on
  static constexpr GoalKind kUnknown{};
  // The match is exact, case included. An unknown identifier gets the blank kind, so callers never
  // have to test for null, but they must allow for an empty task.
  auto found = std::ranges::find(kKinds, identifier, &GoalKind::identifier);
  return found == std::end(kKinds) ? kUnknown : *found;
}
