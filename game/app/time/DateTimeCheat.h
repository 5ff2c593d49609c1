#pragma once
// The shift of the game's clock (GameClock.h), which the staff may set on their devices to try what
// is timed.
#include <string>

#include "core/DateTime.h"

class Component;

class DateTimeCheat {
 public:
  static DateTime UtcNow();
  static DateTime Now();
  static DateTime Today();  // midnight, plus the shift
  static int Seconds();     // the shift as it counts on this device

  static int AdjustedSeconds();  // the shift as stored, on any device
  static DateTime GetSimulatedDateTime();
  static DateTime GetSimulatedUTCDateTime();
  static std::string GetSimulatedDate();

  // `postNotification` posts kDataReady, so that every timed feature reads its times anew.
  static void AddSeconds(int secondsCount, bool postNotification, Component* sender = nullptr);
  static void AddDays(int daysCount, bool postNotification, Component* sender = nullptr);
  static void ResetDate(Component* sender = nullptr);
  static void LoadSeconds();
};
