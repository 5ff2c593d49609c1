#pragma once
// How the game counts days and keeps times. The clock on the wall jumps twice a year, players
// travel, and a computer may once have been a year ahead: what is stored here bears all three.
//
// What a player has once a day goes by a day of his own, which is stored as a date:
//
//   constexpr StoredDay kFreeDrink("free_drink");
//   if (kFreeDrink.IsToday()) return;
//   kFreeDrink.SetToday();
//
// or, where it may be had several times, by a StoredCount of today's.
//
// When something ends, or has happened, is a moment: a DateTime in UTC, also where it is an hour
// of the player's clock. Whoever reads one says how far ahead it can lie at most:
//
//   constexpr StoredMoment kNextGift("next_gift");
//   kNextGift.Set(GameClock::UtcNow() + kPeriod);
//   if (kNextGift.Left(kPeriod) == TimeSpan()) ...
//   DateTime goalsEnd = (Day::Today(4) + 1).Begin(4);  // at four in the morning
//
// Moment serves those that lie in a record of their own.
#include <compare>
#include <optional>
#include <string>
#include <string_view>

#include "core/DateTime.h"
#include "game/app/time/GameClock.h"

// Begins at midnight by the player's clock, or at the hour that is named.
class Day {
 public:
  constexpr Day() = default;  // long ago
  static Day Of(DateTime utc, int beginsAt = 0);
  static Day Today(int beginsAt = 0);
  static Day Parse(std::string_view text);  // of a date, with or without a time

  DateTime Begin(int hour = 0) const;                  // that hour of this day, as a moment
  int DayOfWeek() const { return date_.DayOfWeek(); }  // 0 is Sunday
  Day Next(int dayOfWeek) const;                       // this day itself, or later
  std::string ToText() const { return date_.ToText("yyyy-MM-dd"); }

  Day operator+(int days) const { return Day(date_ + TimeSpan::Days(days)); }
  Day operator-(int days) const { return *this + -days; }
  int operator-(Day earlier) const { return (date_ - earlier.date_).Days(); }
  constexpr auto operator<=>(const Day&) const = default;

 private:
  constexpr explicit Day(DateTime date) : date_(date) {}
  DateTime date_;
};

namespace Moment {
// A time that lies further ahead was stored while the clock was wrong: it becomes the furthest that
// it can be. Keep the result, or each start would put the wait off anew.
void Limit(DateTime& stored, TimeSpan mostAhead = {});

// Less than so long ago. A moment ahead isn't: the clock has been set back since.
bool IsRecent(DateTime utc, TimeSpan age);

// The sender's clock may be a little ahead. What lies days ahead was dated while a clock was wrong.
bool IsCredible(DateTime utc);

std::string ToText(DateTime utc);  // "2027-03-28T01:00:00Z"
// Without the Z it is a local time, as the game once stored them.
std::optional<DateTime> Parse(std::string_view text);
}  // namespace Moment

// In the preferences; never later than today.
class StoredDay {
 public:
  constexpr explicit StoredDay(const char* key) : key_(key) {}
  Day Get() const;  // long ago when there is none
  bool IsToday() const { return Get() == Day::Today(); }
  void SetToday() const { Set(Day::Today()); }
  void Set(Day day) const;

 private:
  const char* key_;
};

// How often something was done today, in the preferences.
class StoredCount {
 public:
  constexpr explicit StoredCount(const char* key) : key_(key) {}
  int Today() const;
  void SetToday(int count) const;

 private:
  const char* key_;
};

// In the preferences.
class StoredMoment {
 public:
  enum class Before { Utc, Local, UnixSeconds };  // how an older version of the game kept it
  constexpr explicit StoredMoment(const char* key, Before before = Before::Utc)
      : key_(key), before_(before) {}

  DateTime Get(TimeSpan mostAhead = {}) const;  // long ago when there is none
  TimeSpan Left(TimeSpan mostAhead) const;      // none when it is over
  TimeSpan Since() const;
  void Set(DateTime utc) const;
  void SetNow() const;
  bool Exists() const;
  void Remove() const;

 private:
  const char* key_;
  Before before_;
};
