#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "core/DateTime.h"

namespace {

std::string Read(std::string_view text) {
  auto date = DateTime::Parse(text);
  return date ? date->ToText() : "none";
}

TEST(DateTime, ReadsEveryFormThatIsStoredOrSent) {
  const struct {
    const char* text;
    const char* date;
  } cases[] = {
      {"2024-03-07T18:05:09", "2024-03-07T18:05:09"},
      {"2024-03-07 18:05:09.25", "2024-03-07T18:05:09.2500000"},
      {"2024-03-07T18:05:09.123456789Z", "2024-03-07T18:05:09.1234567"},
      {"2024-03-01T01:30:00+02:00", "2024-02-29T23:30:00"},
      {"2024-12-31T23:30:00-0130", "2025-01-01T01:00:00"},
      {"2024-03-07", "2024-03-07T00:00:00"},
      {"03/07/2024 18:05:09", "2024-03-07T18:05:09"},
      {" 3/7/2024 6:05 PM ", "2024-03-07T18:05:00"},
      {"3/7/2024 12:00:01 am", "2024-03-07T00:00:01"},
      {"9999-12-31T23:59:59-14:00", "9999-12-31T23:59:59.9999999"},
      {"2023-02-29", "none"},
      {"13/01/2024", "none"},
      {"2024-03-07T24:00:00", "none"},
      {"2024-03-07T18:05:09 soon", "none"},
      {"3/7/2024 13:00 PM", "none"},
      {"0000-01-01", "none"},
      {"07-03-2024", "none"},
      {"", "none"},
  };
  for (const auto& c : cases) EXPECT_EQ(Read(c.text), c.date) << c.text;
}

TEST(DateTime, WritesByPattern) {
  const DateTime evening = *DateTime::Parse("2024-03-07T18:05:09.0421");
  EXPECT_EQ(evening.ToText("MM/dd/yyyy HH:mm:ss"), "03/07/2024 18:05:09");
  EXPECT_EQ(evening.ToText("yyyyMMddHHmmssfff"), "20240307180509042");
  EXPECT_EQ(evening.ToText("M/d/yy h:mm tt, dddd 'at' MMM"), "3/7/24 6:05 PM, Thursday at Mar");
  EXPECT_EQ(DateTime(2024, 1, 1).ToText("yyyy-MM-dd_hh-mm-ss-tt"), "2024-01-01_12-00-00-AM");
}

TEST(DateTime, CalendarArithmeticHolds) {
  const DateTime leap(2024, 2, 29, 12);
  EXPECT_EQ(leap.DayOfWeek(), 4);
  EXPECT_EQ(leap.AddMonths(12), DateTime(2025, 2, 28, 12));
  EXPECT_EQ(leap.AddMonths(-3), DateTime(2023, 11, 29, 12));
  EXPECT_EQ(leap + TimeSpan::Hours(13), DateTime(2024, 3, 1, 1));
  EXPECT_EQ((DateTime(2024, 3, 1) - leap).TotalHours(), 12);
  EXPECT_EQ(leap.Date(), DateTime(2024, 2, 29));
  EXPECT_EQ(DateTime(2024, 3, 0), DateTime(2024, 2, 29));
  // Beyond the calendar there is its end.
  EXPECT_EQ(DateTime() - TimeSpan::Days(1), DateTime());
  EXPECT_EQ(leap + TimeSpan::Max(), DateTime::Max());
  EXPECT_EQ(leap.AddMonths(2'000'000'000), DateTime::Max());
}

TEST(DateTime, ConvertsUnixTime) {
  EXPECT_EQ(DateTime::FromUnix(1709834709.123).ToText(), "2024-03-07T18:05:09.1230000");
  EXPECT_EQ(DateTime::FromUnix(-0.5), DateTime(1970, 1, 1) - TimeSpan::Seconds(0.5));
  EXPECT_EQ(DateTime(1970, 1, 2).ToUnix(), 86400);
  EXPECT_EQ(DateTime::FromUnix(1e300), DateTime::Max());
}

TEST(TimeSpan, IsReadAndWrittenAsText) {
  const struct {
    const char* text;
    const char* span;
  } cases[] = {
      {"1.02:03:04", "1.02:03:04"},
      {"2:30", "02:30:00"},
      {"-00:00:00.5", "-00:00:00.5000000"},
      {"3", "3.00:00:00"},
      {"99999999.00:00", "none"},
      {"1:60", "none"},
      {"1.2", "none"},
      {"10675198.23:59:59", "10675198.23:59:59"},
  };
  for (const auto& c : cases) {
    auto span = TimeSpan::Parse(c.text);
    EXPECT_EQ(span ? span->ToText() : "none", c.span) << c.text;
  }
  EXPECT_EQ(TimeSpan::Seconds(0.29), TimeSpan::Ticks(2'900'000));
}

TEST(SystemClock, FollowsTheTimeZoneAndStandsStillForTests) {
  const char* old = std::getenv("TZ");
  const std::string zone = old ? old : "";
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();

  SystemClock::Freeze(DateTime(2024, 7, 1, 23, 30));
  EXPECT_EQ(SystemClock::Now(), DateTime(2024, 7, 2, 1, 30));
  SystemClock::Advance(TimeSpan::Days(183));
  EXPECT_EQ(SystemClock::UtcNow(), DateTime(2024, 12, 31, 23, 30));
  EXPECT_EQ(SystemClock::UtcOffset(), TimeSpan::Hours(1));
  // Around the night when clocks go back.
  for (DateTime utc(2024, 10, 26, 23); utc < DateTime(2024, 10, 27, 4);
       utc = utc + TimeSpan::Hours(1)) {
    const DateTime local = SystemClock::ToLocal(utc);
    EXPECT_EQ(SystemClock::ToLocal(SystemClock::ToUtc(local)), local) << utc.ToText();
  }
  SystemClock::Thaw();
  EXPECT_GT(SystemClock::UtcNow(), DateTime(2025, 1, 1));

  zone.empty() ? unsetenv("TZ") : setenv("TZ", zone.c_str(), 1);
  tzset();
}

}  // namespace
