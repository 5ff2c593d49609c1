/*
 * Converts between tick counts, calendar parts and text, leaving the calendar rules to
 * std::chrono. Parsing passes a Scanner from helper to helper, each taking its part off the front,
 * and succeeds only if nothing is left over. Sums of a date and a span are clamped to the years 1
 * to 9999. The current time comes from the device clock unless frozenTicks, the one piece of
 * shared state, holds a moment.
 */
#include "core/DateTime.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <cmath>
#include <ctime>

#include "core/DeviceClock.h"
#include "core/Text.h"

namespace {

constexpr std::int64_t kSecond = 10'000'000;  // in ticks
constexpr std::int64_t kDay = 86400 * kSecond;
constexpr std::int64_t kUnixDays = 719'162;                    // from the year 1 to 1970
constexpr std::int64_t kMaxTicks = 3'155'378'975'999'999'999;  // the last tick of the year 9999

constexpr std::array<std::string_view, 7> kWeekdays = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                       "Thursday", "Friday", "Saturday"};
constexpr std::array<std::string_view, 12> kMonths = {
    "January", "February", "March",     "April",   "May",      "June",
    "July",    "August",   "September", "October", "November", "December"};

// The division drops the time of day. It rounds toward zero, which is the start of the day only
// for ticks of zero or more.
std::chrono::sys_days DaysOf(std::int64_t ticks) {
  return std::chrono::sys_days(std::chrono::days(ticks / kDay - kUnixDays));
}

std::chrono::year_month_day Calendar(std::int64_t ticks) { return DaysOf(ticks); }

// Pads but never cuts: 7 in two digits is "07", while 2026 in two digits stays "2026".
void AppendPadded(std::string& out, std::int64_t number, int digits) {
  const std::string text = Str(number);
  if (static_cast<int>(text.size()) < digits) out.append(digits - text.size(), '0');
  out += text;
}

// Keeps trailing zeros, so half a second is ".5000000"; a whole second adds nothing.
void AppendFraction(std::string& out, std::int64_t ticks) {
  if (ticks == 0) return;
  out += '.';
  AppendPadded(out, ticks, 7);
}

// Reads a text from left to right.
class Scanner {
 public:
  // Holds a view only: the text must outlive the scanner.
  explicit Scanner(std::string_view text) : rest_(Trim(text)) {}

  bool AtEnd() const { return rest_.empty(); }
  // The '\0' at the end is neither a digit nor a character that callers take, so their loops stop
  // without a bounds check.
  char Peek() const { return AtEnd() ? '\0' : rest_[0]; }
  bool Take(char c) {
    if (Peek() != c) return false;
    rest_.remove_prefix(1);
    return true;
  }
  void SkipBlanks() {
    while (Take(' ')) {
    }
  }
  // Any number of digits up to `most`; false for none and for more.
  bool Number(int most, int& out) {
    digits_ = 0;
    for (out = 0; Peek() >= '0' && Peek() <= '9'; rest_.remove_prefix(1)) {
      // The digits read so far are gone by now, so a caller gives up after a failure or tries on a
      // copy.
      if (++digits_ > most) return false;
      out = out * 10 + (Peek() - '0');
    }
    return digits_ > 0;
  }
  int Digits() const { return digits_; }  // of the last number
  // A fraction of a second in ticks; digits beyond the seventh are dropped.
  bool Fraction(int& out) {
    out = 0;
    // The first digit is worth a tenth of a second: ".25" gives 2 * 1,000,000 + 5 * 100,000 =
    // 2,500,000 ticks. After seven digits the scale is 0, so more are read but add nothing.
    int scale = 1'000'000;
    const std::size_t before = rest_.size();
    for (; Peek() >= '0' && Peek() <= '9'; rest_.remove_prefix(1), scale /= 10) {
      out += (Peek() - '0') * scale;
    }
    return rest_.size() < before;
  }
  bool Word(std::string_view word) {
    // Takes nothing on a mismatch, so another word can be tried at the same place.
    if (!EqualsIgnoreCase(rest_.substr(0, word.size()), word)) return false;
    rest_.remove_prefix(word.size());
    return true;
  }

 private:
  std::string_view rest_;
  int digits_ = 0;
};

// "18:05[:09[.1234567]]"
bool ReadClock(Scanner& scan, int& hour, int& minute, int& second, int& fraction) {
  // Seconds and fraction keep the caller's values when the text has none, so they must start at 0.
  if (!scan.Number(2, hour) || !scan.Take(':') || !scan.Number(2, minute)) return false;
  if (scan.Take(':') && !scan.Number(2, second)) return false;
  if (scan.Take('.') && !scan.Fraction(fraction)) return false;
  return hour < 24 && minute < 60 && second < 60;
}

// "Z", "+02:00", "+0200" or "+02"; nothing is no offset.
bool ReadOffset(Scanner& scan, int& minutes) {
  minutes = 0;
  if (scan.Take('Z') || scan.Take('z')) return true;
  // Noted before the sign is taken off the text.
  const bool west = scan.Peek() == '-';
  if (!scan.Take('+') && !scan.Take('-')) return true;
  int hours = 0;
  if (!scan.Number(4, hours)) return false;
  // More than two digits hold the minutes as well: "-0330" reads as 330, which splits into 3 hours
  // and 30 minutes and ends as -210.
  if (scan.Digits() > 2) {
    minutes = hours % 100;
    hours /= 100;
  } else if (scan.Take(':') && !scan.Number(2, minutes)) {
    return false;
  }
  if (hours > 14 || minutes > 59) return false;
  minutes = (hours * 60 + minutes) * (west ? -1 : 1);
  return true;
}

// Lies below the ticks of the earliest date, so it can't be mistaken for a frozen moment.
constexpr std::int64_t kRunning = -1;
std::atomic<std::int64_t> frozenTicks = kRunning;

}  // namespace

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text) {
  Scanner scan(text);
  const bool negative = scan.Take('-');
  int days = 0, hour = 0, minute = 0, second = 0, fraction = 0;
  // The first number is the days, unless a colon follows.
  Scanner ahead = scan;
  // Staying below the days of the longest span leaves room for a full clock time on top without
  // overflow.
  if (!ahead.Number(8, days) || days >= TimeSpan::Max().Days()) return std::nullopt;
  if (ahead.Peek() == ':') {
    // The number was the hour. scan still stands before it, as only the copy moved on, and
    // ReadClock reads it again.
    days = 0;
  } else {
    scan = ahead;
    if (!scan.AtEnd() && !scan.Take('.')) return std::nullopt;
    if (scan.AtEnd()) return TimeSpan((negative ? -days : days) * kDay);
  }
  if (!ReadClock(scan, hour, minute, second, fraction) || !scan.AtEnd()) return std::nullopt;
  const std::int64_t ticks =
      days * kDay + (hour * 3600 + minute * 60 + second) * kSecond + fraction;
  // The sign covers the whole sum: "-1.12:00:00" is minus 36 hours.
  return TimeSpan(negative ? -ticks : ticks);
}

std::string TimeSpan::ToText() const {
  // The sign is taken off first, because the parts and the remainder of a negative count would be
  // negative too.
  const TimeSpan span = ticks_ < 0 ? -*this : *this;
  std::string out = ticks_ < 0 ? "-" : "";
  if (span.Days() > 0) out += Str(span.Days(), '.');
  AppendPadded(out, span.Hours(), 2);
  out += ':';
  AppendPadded(out, span.Minutes(), 2);
  out += ':';
  AppendPadded(out, span.Seconds(), 2);
  AppendFraction(out, span.Ticks() % kSecond);
  return out;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
  using namespace std::chrono;
  // Starts at the first of the month and adds months and days as plain counts, which makes them
  // carry: month 13 is January of the next year, and day 0 of March 2026 is one day before 1
  // March, 28 February. The year is clamped to what the calendar type can hold.
  const year_month_day first =
      (std::chrono::year(std::clamp(year, 0, 10'000)) / January + months(month - 1)) / 1;
  const std::int64_t days = sys_days(first).time_since_epoch().count() + kUnixDays + day - 1;
  // The 64-bit factors keep large hours and minutes from overflowing an int.
  const std::int64_t seconds = hour * std::int64_t{3600} + minute * std::int64_t{60} + second;
  ticks_ = std::clamp<std::int64_t>(days * kDay + seconds * kSecond, 0, kMaxTicks);
}

DateTime DateTime::FromUnix(double seconds) {
  // Both limits lie outside the years 1 to 9999, so the sum is still clamped to the first or last
  // date, while the ticks fit 64 bits. fmax passes over a NaN, which therefore becomes the lower
  // limit.
  const double within = std::fmin(std::fmax(seconds, -1e11), 3e11);
  return DateTime(1970, 1, 1) + TimeSpan::Ticks(std::llround(within * 1e3) * (kSecond / 1000));
}

DateTime DateTime::Max() { return DateTime(kMaxTicks); }

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  Scanner scan(text);
  int parts[3] = {};
  if (!scan.Number(4, parts[0])) return std::nullopt;
  // Four digits in front mean year, month, day; fewer mean month, day, year, which is accepted
  // with slashes only.
  const bool yearFirst = scan.Digits() == 4;
  const char separator = scan.Peek();
  if (separator != '/' && !(separator == '-' && yearFirst)) return std::nullopt;
  if (!scan.Take(separator) || !scan.Number(2, parts[1])) return std::nullopt;
  if (!scan.Take(separator) || !scan.Number(yearFirst ? 2 : 4, parts[2])) return std::nullopt;
  // Number sets only an upper limit, so a short year as in "1/2/26" is refused here.
  if (!yearFirst && scan.Digits() != 4) return std::nullopt;
  const int year = parts[yearFirst ? 0 : 2];
  const int month = parts[yearFirst ? 1 : 0];
  const int day = parts[yearFirst ? 2 : 1];
  const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month),
                                         std::chrono::day(day)};
  // The constructor would carry 30 February into March, so dates that don't exist must be refused
  // before it.
  if (year == 0 || !date.ok()) return std::nullopt;

  int hour = 0, minute = 0, second = 0, fraction = 0, offset = 0;
  if (!scan.AtEnd()) {
    // A blank is only looked at here and skipped below; a "T" is taken.
    if (!scan.Take('T') && scan.Peek() != ' ') return std::nullopt;
    scan.SkipBlanks();
    if (!ReadClock(scan, hour, minute, second, fraction)) return std::nullopt;
    scan.SkipBlanks();
    const bool afternoon = scan.Word("PM");
    if (afternoon || scan.Word("AM")) {
      if (hour < 1 || hour > 12) return std::nullopt;
      // 12 AM becomes 0, 12 PM stays 12 and 1 PM becomes 13.
      hour = hour % 12 + (afternoon ? 12 : 0);
    }
    if (!ReadOffset(scan, offset) || !scan.AtEnd()) return std::nullopt;
  }
  // The offset is subtracted to reach UTC: 08:40 with "+02:00" becomes 06:40. Without an offset
  // the clock time stays as written.
  return DateTime(year, month, day, hour, minute, second) +
         TimeSpan::Ticks(fraction - offset * 60 * kSecond);
}

int DateTime::Year() const { return static_cast<int>(Calendar(ticks_).year()); }
int DateTime::Month() const { return static_cast<int>(unsigned(Calendar(ticks_).month())); }
int DateTime::Day() const { return static_cast<int>(unsigned(Calendar(ticks_).day())); }
int DateTime::Hour() const { return static_cast<int>(ticks_ / (3600 * kSecond) % 24); }
int DateTime::Minute() const { return static_cast<int>(ticks_ / (60 * kSecond) % 60); }
int DateTime::Second() const { return static_cast<int>(ticks_ / kSecond % 60); }
// Day 0, 1 January of the year 1, is a Monday, hence the 1 added for a week that starts on Sunday.
int DateTime::DayOfWeek() const { return static_cast<int>((ticks_ / kDay + 1) % 7); }
DateTime DateTime::Date() const { return DateTime(ticks_ - ticks_ % kDay); }

double DateTime::ToUnix() const {
  // Subtracts in whole ticks first, since the smaller number loses less when it becomes a double.
  return static_cast<double>(ticks_ - kUnixDays * kDay) / static_cast<double>(kSecond);
}

DateTime DateTime::operator+(TimeSpan span) const {
  // The sum of spans stops at the longest span instead of wrapping, so the clamp sees the right
  // side: adding TimeSpan::Max gives the last date.
  const std::int64_t ticks = (TimeSpan::Ticks(ticks_) + span).Ticks();
  return DateTime(std::clamp<std::int64_t>(ticks, 0, kMaxTicks));
}

DateTime DateTime::operator-(TimeSpan span) const { return *this + -span; }

DateTime DateTime::AddMonths(int months) const {
  using std::chrono::last;
  const auto date = Calendar(ticks_);
  // Months beyond either end of the calendar; the sum below would wrap.
  if (months < -120'000 || months > 120'000) return months < 0 ? DateTime() : Max();
  const auto month = date.year() / date.month() + std::chrono::months(months);
  // A day that the new month lacks becomes its last: 31 January 2026 plus one month is 28
  // February. The time of day is added back afterwards.
  const auto lastDay = (month / last).day();
  return DateTime(static_cast<int>(month.year()), static_cast<int>(unsigned(month.month())),
                  static_cast<int>(unsigned(std::min(date.day(), lastDay)))) +
         TimeSpan::Ticks(ticks_ % kDay);
}

std::string DateTime::ToText() const {
  std::string out = ToText("yyyy-MM-ddTHH:mm:ss");
  AppendFraction(out, ticks_ % kSecond);
  return out;
}

std::string DateTime::ToText(std::string_view pattern) const {
  std::string out;
  for (std::size_t i = 0; i < pattern.size();) {
    const char letter = pattern[i];
    if (letter == '\'' || letter == '"') {
      // An unclosed quote runs to the end of the pattern; i then lies past the end and the loop
      // stops.
      const std::size_t end = std::min(pattern.find(letter, i + 1), pattern.size());
      out += pattern.substr(i + 1, end - i - 1);
      i = end + 1;
      continue;
    }
    // Takes a whole run of the same letter, as its length chooses the form: "M" is 3, "MM" is 03,
    // "MMM" is Mar and "MMMM" is March.
    const std::size_t end = std::min(pattern.find_first_not_of(letter, i), pattern.size());
    const int count = static_cast<int>(end - i);
    i = end;
    const auto name = [&](std::string_view full) { out += count == 3 ? full.substr(0, 3) : full; };
    switch (letter) {
      case 'y':
        // Up to two letters give the year within its century: 2005 is "5" for "y" and "05" for
        // "yy".
        AppendPadded(out, count > 2 ? Year() : Year() % 100, count);
        break;
      case 'M':
        if (count > 2)
          name(kMonths[Month() - 1]);
        else
          AppendPadded(out, Month(), count);
        break;
      case 'd':
        if (count > 2)
          name(kWeekdays[DayOfWeek()]);
        else
          AppendPadded(out, Day(), count);
        break;
      case 'H':
        AppendPadded(out, Hour(), count);
        break;
      case 'h':
        // Maps 0 to 12, 12 to 12 and 13 to 1.
        AppendPadded(out, (Hour() + 11) % 12 + 1, count);
        break;
      case 'm':
        AppendPadded(out, Minute(), count);
        break;
      case 's':
        AppendPadded(out, Second(), count);
        break;
      case 'f': {
        std::string digits;
        // Padded to all seven digits before the cut, so leading zeros count. The rest is dropped,
        // not rounded: 1,239,999 ticks as "fff" give "123".
        AppendPadded(digits, ticks_ % kSecond, 7);
        out += digits.substr(0, count);
        break;
      }
      case 't':
        out += std::string_view(Hour() < 12 ? "AM" : "PM").substr(0, count);
        break;
      default:
        out.append(count, letter);
    }
  }
  return out;
}

namespace SystemClock {

DateTime UtcNow() {
  // Read once into a local, so a Thaw on another thread can't slip in between the test and the
  // use.
  if (std::int64_t ticks = frozenTicks; ticks != kRunning) return DateTime::FromTicks(ticks);
  return DeviceClock::UtcNow();
}

DateTime Now() { return ToLocal(UtcNow()); }

TimeSpan UtcOffset() {
  // One reading serves both sides; two would add the time that passed between them to the offset.
  const DateTime now = UtcNow();
  return ToLocal(now) - now;
}

DateTime ToLocal(DateTime utc) {
  const std::time_t seconds = utc.Ticks() / kSecond - kUnixDays * 86400;
  std::tm local = {};
  localtime_r(&seconds, &local);
  // tm_gmtoff is the offset in seconds east of UTC at that very moment, daylight saving included.
  return utc + TimeSpan::Ticks(local.tm_gmtoff * kSecond);
}

DateTime ToUtc(DateTime local) {
  // The offset of that moment; it is the same when read a few hours aside, but for clock changes.
  const DateTime guess = local - (ToLocal(local) - local);
  // The first guess takes the offset as if local were UTC, which can fall on the wrong side of a
  // clock change; this takes it again at the guess. If +1 turns to +2 at 01:00 UTC, local 01:30
  // first gets +2 and the guess 23:30, where +1 holds, so the result is 00:30.
  const DateTime utc = local - (ToLocal(guess) - guess);
  // In a skipped hour no moment reads as local, the check fails and the later candidate is taken.
  return ToLocal(utc) == local ? utc : std::max(guess, utc);
}

void Freeze(DateTime utc) { frozenTicks = utc.Ticks(); }
// Counts from the frozen moment if there is one, so repeated steps add up.
void Advance(TimeSpan span) { Freeze(UtcNow() + span); }
void Thaw() { frozenTicks = kRunning; }

}  // namespace SystemClock
