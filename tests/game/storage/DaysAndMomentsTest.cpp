#include <cstdlib>
#include <ctime>

#include "game/storage/DaysAndMoments.h"
#include "tests/game/app/AppTest.h"

namespace {

class DaysAndMoments : public AppTest {
 protected:
  static void LiveIn(const char* zone) {
    setenv("TZ", zone, 1);
    tzset();
  }
  const DateTime kNoon = DateTime(2027, 7, 1, 12);  // UTC
};

TEST_F(DaysAndMoments, ADayBeginsAtThePlayersMidnightWhateverTheClockDoes) {
  // The last two change their clocks at midnight itself.
  for (const char* zone : {"CET-1CEST,M3.5.0,M10.5.0/3", "IST-5:30", "CST5CDT,M3.2.0/0,M11.1.0/1",
                           "BRT3BRST,M10.3.0/0,M2.3.0/0"}) {
    LiveIn(zone);
    for (Day day = Day::Parse("2027-01-01"); day < Day::Parse("2028-01-01"); day = day + 1) {
      EXPECT_EQ(Day::Of(day.Begin()), day) << zone << day.ToText();
      EXPECT_EQ(Day::Of(day.Begin() - TimeSpan::Seconds(1)), day - 1) << zone << day.ToText();
      EXPECT_EQ(Day::Of(day.Begin(4), 4), day) << zone << day.ToText();
    }
  }
}

TEST_F(DaysAndMoments, WhatWasStoredWhileTheClockWasAYearAheadIsSoonReady) {
  constexpr StoredMoment kNextGift("gift");
  constexpr StoredDay kDrink("drink");
  constexpr StoredCount kVideos("videos");
  constexpr TimeSpan kPeriod = TimeSpan::Hours(8);
  SystemClock::Freeze(kNoon + TimeSpan::Days(365));
  kNextGift.Set(SystemClock::UtcNow() + kPeriod);
  kDrink.SetToday();
  kVideos.SetToday(3);

  SystemClock::Freeze(kNoon);
  EXPECT_EQ(kNextGift.Left(kPeriod), kPeriod);
  EXPECT_TRUE(kDrink.IsToday());
  EXPECT_EQ(kVideos.Today(), 3);
  SystemClock::Advance(TimeSpan::Hours(7));
  EXPECT_EQ(kNextGift.Left(kPeriod), TimeSpan::Hours(1)) << "it isn't put off by each look";
  SystemClock::Advance(TimeSpan::Hours(17));
  EXPECT_EQ(kNextGift.Left(kPeriod), TimeSpan());
  EXPECT_FALSE(kDrink.IsToday());
  EXPECT_EQ(kVideos.Today(), 0);
}

TEST_F(DaysAndMoments, TimesOfOlderVersionsAreRead) {
  LiveIn("CET-1CEST,M3.5.0,M10.5.0/3");
  SystemClock::Freeze(kNoon);
  constexpr StoredMoment kEnd("end", StoredMoment::Before::Local);
  Preferences::Set("end", "07/01/2027 15:00:00");
  EXPECT_EQ(kEnd.Left(TimeSpan::Days(1)), TimeSpan::Hours(1));
  kEnd.Set(kEnd.Get(TimeSpan::Days(1)));
  EXPECT_EQ(kEnd.Left(TimeSpan::Days(1)), TimeSpan::Hours(1));

  constexpr StoredMoment kSeen("seen", StoredMoment::Before::UnixSeconds);
  Preferences::Set("seen", static_cast<int>(kNoon.ToUnix()) - 60);
  EXPECT_EQ(kSeen.Since(), TimeSpan::Minutes(1));
  SystemClock::Freeze(DateTime(2040, 1, 1));
  kSeen.SetNow();
  EXPECT_EQ(kSeen.Since(), TimeSpan());
}

}  // namespace
