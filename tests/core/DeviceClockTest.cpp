#include <gtest/gtest.h>

#include "core/DeviceClock.h"

namespace {

TEST(DeviceClock, WhoSetsItMovesNothingUntilTheNextStart) {
  const DateTime start = DeviceClock::UtcNow();
  auto minutes = [&] { return (DeviceClock::UtcNow() - start).TotalMinutes(); };
  for (double days : {-4000.0, -0.1, 2.0, 4000.0}) {
    DeviceClock::Set(TimeSpan::Days(days));
    EXPECT_NEAR(minutes(), 0, 1) << days;
  }
  DeviceClock::Set({});
}

}  // namespace
