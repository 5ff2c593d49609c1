#pragma once
// Dates, times and spans, counted in ticks of 100 ns since the year 1. One invariant text form,
// whatever the device's language. A date knows nothing of time zones: the name of a variable that
// holds one says whether it is UTC or local.
#include <compare>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

class TimeSpan {
 public:
  constexpr TimeSpan() = default;
  static constexpr TimeSpan Ticks(std::int64_t ticks) { return TimeSpan(ticks); }
  static constexpr TimeSpan Seconds(double s) { return Nearest(s * 1e7); }
  static constexpr TimeSpan Minutes(double m) { return Seconds(m * 60); }
  static constexpr TimeSpan Hours(double h) { return Seconds(h * 3600); }
  static constexpr TimeSpan Days(double d) { return Seconds(d * 86400); }
  static constexpr TimeSpan Max() { return TimeSpan(std::numeric_limits<std::int64_t>::max()); }
  // "[-][days.]hours:minutes[:seconds[.fraction]]", or days alone.
  static std::optional<TimeSpan> Parse(std::string_view text);

  constexpr std::int64_t Ticks() const { return ticks_; }
  constexpr double TotalSeconds() const { return static_cast<double>(ticks_) / 1e7; }
  constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
  constexpr double TotalHours() const { return TotalSeconds() / 3600; }
  constexpr double TotalDays() const { return TotalSeconds() / 86400; }
  // The parts of a clock that counts down: 1.02:03:04 has 1 day, 2 hours, 3 minutes, 4 seconds.
  constexpr int Days() const { return static_cast<int>(ticks_ / 864'000'000'000); }
  constexpr int Hours() const { return static_cast<int>(ticks_ / 36'000'000'000 % 24); }
  constexpr int Minutes() const { return static_cast<int>(ticks_ / 600'000'000 % 60); }
  constexpr int Seconds() const { return static_cast<int>(ticks_ / 10'000'000 % 60); }

  // Stay within the longest span, which stands for "never".
  constexpr TimeSpan operator+(TimeSpan o) const {
    std::int64_t sum = 0;
    if (!__builtin_add_overflow(ticks_, o.ticks_, &sum)) return TimeSpan(sum);
    return ticks_ < 0 ? -Max() : Max();
  }
  constexpr TimeSpan operator-(TimeSpan o) const { return *this + -o; }
  constexpr TimeSpan operator-() const { return TimeSpan(-ticks_); }
  constexpr auto operator<=>(const TimeSpan&) const = default;

  std::string ToText() const;  // "1.02:03:04", with ".1234567" where there is a fraction

 private:
  constexpr explicit TimeSpan(std::int64_t ticks) : ticks_(ticks) {}
  static constexpr TimeSpan Nearest(double ticks) {
    if (!(ticks > -9.2e18)) return -Max();
    if (ticks > 9.2e18) return Max();
    return TimeSpan(static_cast<std::int64_t>(ticks + (ticks < 0 ? -0.5 : 0.5)));
  }
  std::int64_t ticks_ = 0;
};

class DateTime {
 public:
  constexpr DateTime() = default;  // the earliest date, 1 January of the year 1
  // Parts beyond their range carry over: the 0th of March is the last day of February.
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  static constexpr DateTime FromTicks(std::int64_t ticks) { return DateTime(ticks); }
  static DateTime FromUnix(double seconds);  // to the nearest millisecond
  static DateTime Max();
  // Reads the invariant form, ISO 8601 (with or without "T", fraction, "Z" or offset, which is
  // applied) and "month/day/year [hour:minute[:second]] [AM|PM]".
  static std::optional<DateTime> Parse(std::string_view text);

  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const;
  int Minute() const;
  int Second() const;
  int DayOfWeek() const;  // 0 is Sunday
  DateTime Date() const;  // midnight of the same day
  constexpr std::int64_t Ticks() const { return ticks_; }
  double ToUnix() const;

  // Stay within the earliest and the latest date.
  DateTime operator+(TimeSpan span) const;
  DateTime operator-(TimeSpan span) const;
  TimeSpan operator-(DateTime o) const { return TimeSpan::Ticks(ticks_ - o.ticks_); }
  DateTime AddMonths(int months) const;
  constexpr auto operator<=>(const DateTime&) const = default;

  std::string ToText() const;  // "2026-12-26T08:40:05", with ".1234567" where there is a fraction
  // Letters as in "yyyy-MM-dd HH:mm:ss.fff", "M/d/yyyy", "h:mm tt", "MMM dddd"; English names.
  // What is 'quoted' or no such letter stands for itself.
  std::string ToText(std::string_view pattern) const;

 private:
  constexpr explicit DateTime(std::int64_t ticks) : ticks_(ticks) {}
  std::int64_t ticks_ = 0;
};

// The device's clock; a test may set it.
namespace SystemClock {
DateTime UtcNow();
DateTime Now();        // in the device's time zone
TimeSpan UtcOffset();  // Now less UtcNow
DateTime ToLocal(DateTime utc);
DateTime ToUtc(DateTime local);  // of a time that the clock skips, the first after it
void Freeze(DateTime utc);       // UtcNow stands still until Thaw
void Advance(TimeSpan span);     // freezes a running clock
void Thaw();
}  // namespace SystemClock

template <class T>
struct TextForm;  // core/Convert.h
template <>
struct TextForm<DateTime> {
  static std::optional<DateTime> Read(std::string_view text) { return DateTime::Parse(text); }
  static std::string Write(DateTime value) { return value.ToText(); }
};
template <>
struct TextForm<TimeSpan> {
  static std::optional<TimeSpan> Read(std::string_view text) { return TimeSpan::Parse(text); }
  static std::string Write(TimeSpan value) { return value.ToText(); }
};
