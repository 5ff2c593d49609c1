/*
 * Works out the moment of boot from the wall clock once, at the first UtcNow, and from then on
 * adds the time since boot to it.
 */
#include "core/DeviceClock.h"

#include <atomic>
#include <ctime>

namespace {

std::atomic<TimeSpan> setAhead;

TimeSpan Read(clockid_t clock) {
  timespec time = {};
  clock_gettime(clock, &time);
  return TimeSpan::Ticks(time.tv_sec * 10'000'000 + time.tv_nsec / 100);
}

}  // namespace

DateTime DeviceClock::Shown() {
  static const DateTime k1970(1970, 1, 1);
  return k1970 + Read(CLOCK_REALTIME) + setAhead.load();
}

DateTime DeviceClock::UtcNow() {
  const TimeSpan sinceBoot = Read(CLOCK_BOOTTIME);  // sleep counts, and nobody can set it
  // A Set after the first UtcNow moves only Shown.
  static const DateTime boot = Shown() - sinceBoot;
  return boot + sinceBoot;
}

void DeviceClock::Set(TimeSpan ahead) { setAhead = ahead; }
