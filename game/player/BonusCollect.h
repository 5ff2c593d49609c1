#pragma once
// The free credits that the house gives every few hours. Screens show them with a
// BonusCollectButton.
#include <string>

class BonusCollect {
 public:
  static constexpr const char* COLLECT_STATE = "collect_state";
  static constexpr const char* TIMER_STATE = "timer_state";
  static inline std::string state;  // as of the last SetUpState

  static int getBonus() { return CalculateBonus(false); }
  static int CalculateBonus(bool forAnalytics);
  static double CalculateTime();                   // seconds; below 0 until the next one is ready
  static bool IsPaid() { return getBonus() > 0; }  // most economies have the wheel instead
  static bool CanCollect() { return IsPaid() && CalculateTime() > 0; }

  static void SetUpState();
  // Pays the bonus, so many times, and starts the wait for the next. False when it isn't ready.
  static bool Collect(int times = 1);
  static void SchedulePushNotifications();  // for the next two

  // For the staff: ready at once.
  static void ResetState();
  static void HardReset() { ResetState(); }
};
