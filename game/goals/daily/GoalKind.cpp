#include "game/goals/daily/GoalKind.h"

#include <algorithm>

const GoalKind& GoalKind::Of(std::string_view identifier) {
  using enum ChallengeType;
  using enum Value;
  // clang-format off
  static constexpr GoalKind kKinds[] = {
      {"goal_spin_num_times", PaidSpins, Count, "Spin {0} times"},
      {"goal_spin_num_times_on_machine", SpinOnMachine, Count, "Spin {0} times on {1}",
       "spin_times_on_machine", "Spin {0} times on {1}"},
      {"goal_get_num_big_wins", GetBigWin, Count, "Get {0} Big Wins"},
      {"goal_win_num_free_spins", EarnFreeSpins, Count, "Win {0} Free Spins"},
      {"goal_level_up_num_times", LevelUp, Count, "Level Up {0} times"},
      {"goal_win_num_twinvales", WinTwinvale, Count, "Win {0} Twinvales"},
      {"goal_retry_free_spins_num_times", RespinFreeSpins, Count,
       "Respin your Free Spins {0} times"},
      {"goal_earn_num_vip_points", EarnVIPPoints, Count, "Earn {0} VIP Points", "store", "Store"},
      {"goal_gain_num_vip_levels", GainVIPLevel, Count, "Gain {0} VIP Levels", "store", "Store"},
      {"goal_reach_level", RecordPlayerLevel, Level, "Reach Level {0}"},
      {"goal_bet_above_num", BetAboveAmount, Amount, "Bet above {0} #currency"},
      {"goal_win_above_num", WinAboveAmount, Amount, "Win above {0} #currency in one spin"},
      {"goal_big_win_above_num", BigWinAboveAmount, Amount, "Get a Big Win above {0} #currency"},
      {"goal_win_above_num_in_free_spins", WinAboveAmountInFreeSpins, Amount,
       "Win above {0} in Free Spins"},
      {"goal_place_num_in_tournament", PlaceInTournament, Place, "Place {0} in a Tournament"},
      {"goal_collect_login_bonus", CollectLoginBonus, Unnamed, "Collect Bonus #currency"},
      {"goal_play_any_machine", PlayAnyAmountMachines, Unnamed, "Play any machine"},
      {"goal_play_first_locked_machine", {}, Unnamed, "Unlock and play {0}"},
      {"goal_win_jackpot", WinJackpot, Unnamed, "Win the Jackpot"},
      {"goal_subscribe_by_email", RecordEmailAdded, Unnamed, "Add your Email",
       "setup_email", "Setup Email"},
      {"goal_do_facebook_action", FacebookTask},
      {"goal_connect_to_facebook", {}, Unnamed, "Connect to Facebook", "facebook", "Facebook"},
      {"goal_invite_on_facebook", {}, Unnamed, "Invite friends on Facebook",
       "facebook", "Facebook"},
      {"goal_post_tweet", ShareToTwitter, Unnamed, "Post a Tweet", "tweet", "Tweet"},
      {"goal_sub_corbelltide_youtube", SubscribeCorbelltide, Unnamed,
       "Subscribe to the Corbelltide channel", "subscribe", "Subscribe"},
      {"daily_goals_join_a_club", JoinClub, Unnamed, "Join a club",
       "gildmoor_league_upper", "Gildmoor League"},
  };
  // clang-format on
  static constexpr GoalKind kUnknown{};
  auto found = std::ranges::find(kKinds, identifier, &GoalKind::identifier);
  return found == std::end(kKinds) ? kUnknown : *found;
}
