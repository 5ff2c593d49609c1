#include "core/DeviceClock.h"

#include <atomic>
#include <ctime>

namespace {

// All clocks of a virtual computer may stand still for a while, and only this one be put right.
constexpr TimeSpan kLongestSleep = TimeSpan::Days(30);

std::atomic<TimeSpan> setAhead;

TimeSpan Read(clockid_t clock) {
  timespec time = {};
  clock_gettime(clock, &time);
  return TimeSpan::Ticks(time.tv_sec * 10'000'000 + time.tv_nsec / 100);
}

}  // namespace

DateTime DeviceClock::UtcNow() {
  static const DateTime k1970(1970, 1, 1);
  const DateTime shown = k1970 + Read(CLOCK_REALTIME) + setAhead.load();
  const TimeSpan sinceBoot = Read(CLOCK_BOOTTIME);  // nobody can set it
  static std::atomic<DateTime> boot = shown - sinceBoot;
  const DateTime counted = boot.load() + sinceBoot;
  if (shown <= counted || shown > counted + kLongestSleep) return counted;
  boot = shown - sinceBoot;
  return shown;
}

void DeviceClock::Set(TimeSpan ahead) { setAhead = ahead; }
