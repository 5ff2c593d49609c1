/*
 * Answers every query about a happy hour with false at compile time, so a bonus branch guarded by
 * it is never taken.
 */
#pragma once
// Happy hours. Features ask before they add their bonus; this game never holds one.
#include <string_view>

struct SpecialsManager {
  // The name is ignored, so an unknown or empty one also gives false and never an error.
  static constexpr bool IsActive(std::string_view /*happyHour*/) { return false; }

  // Pass these constants rather than their names as text, for the two can differ: double_xp stands
  // for "2x_xp".
  static constexpr const char* bonus_each_2_hours = "bonus_each_2_hours";
  static constexpr const char* double_xp = "2x_xp";
  static constexpr const char* triple_xp = "3x_xp";
  static constexpr const char* double_bonus_collect = "2x_bonus_collect";
  static constexpr const char* half_extra_on_purchase = "50percent_extra_on_purchase";
  static constexpr const char* extra_bonus_spins = "5_extra_spins";
  static constexpr const char* double_levelup_reward = "2x_levelup_reward";
  static constexpr const char* half_price_tournament = "half_price_tournament";
  static constexpr const char* double_xp_tournament = "2x_xp_tournament";
  static constexpr const char* ten_xp_top_tournament = "10x_xp_tournament_top5";
  static constexpr const char* double_vip_points_purchase = "2x_vip_points_with_purchase";
  static constexpr const char* quarter_extra_on_purchase = "25percent_extra_on_purchase";
};
