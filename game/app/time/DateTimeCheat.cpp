/*
 * Keeps one shift in seconds, read from preferences on first use, and adds it to the system's
 * clock. Seconds gives 0 away from company devices, and Today goes by it, while the GetSimulated
 * functions go by the stored shift on any device. AddSeconds and ResetDate update memory and
 * preferences first and notify last, so that listeners already read the new time.
 */
#include "game/app/time/DateTimeCheat.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <optional>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/ValueChanged.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/time/GameClock.h"
#include "runtime/Preferences.h"

namespace {
constexpr const char* kKey = "DebugTimeDateCheat";
// Empty until first read, because 0 is a valid shift and couldn't mark that.
std::optional<int> shift;

TimeSpan Stored() { return TimeSpan::Seconds(DateTimeCheat::AdjustedSeconds()); }
}  // namespace

void DateTimeCheat::LoadSeconds() { shift = Preferences::GetInt(kKey); }

int DateTimeCheat::AdjustedSeconds() {
  if (!shift) LoadSeconds();
  return *shift;
}

int DateTimeCheat::Seconds() { return CompanyDevices::CompanyDevice() ? AdjustedSeconds() : 0; }

DateTime DateTimeCheat::UtcNow() { return GameClock::UtcNow(); }
DateTime DateTimeCheat::Now() { return GameClock::Now(); }
DateTime DateTimeCheat::Today() { return SystemClock::Now().Date() + TimeSpan::Seconds(Seconds()); }

DateTime DateTimeCheat::GetSimulatedDateTime() { return SystemClock::Now() + Stored(); }
DateTime DateTimeCheat::GetSimulatedUTCDateTime() { return SystemClock::UtcNow() + Stored(); }
std::string DateTimeCheat::GetSimulatedDate() {
  return GetSimulatedDateTime().ToText("M/d/yyyy h:mm tt");
}

void DateTimeCheat::AddSeconds(int secondsCount, bool postNotification, Component* sender) {
  using Limits = std::numeric_limits<int>;
  // Summed in 64 bits, since the sum of two ints can overflow; the clamp then stops at the ends of
  // int.
  std::int64_t sum = std::int64_t{AdjustedSeconds()} + secondsCount;
  shift = static_cast<int>(std::clamp<std::int64_t>(sum, Limits::min(), Limits::max()));
  Preferences::Set(kKey, *shift);
  Preferences::Save();
  ValueChanged::Notify("DateTime", "SimulatedDate");
  if (postNotification) NotificationCenter::PostNotification(sender, kDataReady);
}

void DateTimeCheat::AddDays(int daysCount, bool postNotification, Component* sender) {
  // kMost is 24855 days, or 2,147,472,000 seconds; one day more would overflow the product below.
  constexpr int kDay = 86400, kMost = std::numeric_limits<int>::max() / kDay;
  AddSeconds(std::clamp(daysCount, -kMost, kMost) * kDay, postNotification, sender);
}

void DateTimeCheat::ResetDate(Component* sender) {
  shift = 0;
  Preferences::Remove(kKey);
  Preferences::Save();
  ValueChanged::Notify("DateTime", "SimulatedDate");
  NotificationCenter::PostNotification(sender, kDataReady);
}
