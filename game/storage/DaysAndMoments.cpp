#include "game/storage/DaysAndMoments.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "runtime/Preferences.h"

// --- days

Day Day::Of(DateTime utc, int beginsAt) {
  return Day((SystemClock::ToLocal(utc) - TimeSpan::Hours(beginsAt)).Date());
}

Day Day::Today(int beginsAt) { return Of(GameClock::UtcNow(), beginsAt); }

Day Day::Parse(std::string_view text) {
  return Day(DateTime::Parse(text).value_or(DateTime()).Date());
}

DateTime Day::Begin(int hour) const { return SystemClock::ToUtc(date_ + TimeSpan::Hours(hour)); }

Day Day::Next(int dayOfWeek) const { return *this + (dayOfWeek - DayOfWeek() + 7) % 7; }

Day StoredDay::Get() const {
  const Day stored = Day::Parse(Preferences::GetText(key_)), today = Day::Today();
  if (stored > today) Set(today);
  return std::min(stored, today);
}

void StoredDay::Set(Day day) const {
  Preferences::Set(key_, day.ToText());
  Preferences::Save();
}

static std::string DayOfCount(const char* key) { return Str(key, "_day"); }

int StoredCount::Today() const {
  const bool isOfToday = StoredDay(DayOfCount(key_).c_str()).IsToday();
  return isOfToday ? Preferences::GetInt(key_) : 0;
}

void StoredCount::SetToday(int count) const {
  Preferences::Set(key_, count);
  StoredDay(DayOfCount(key_).c_str()).SetToday();
}

// --- moments

void Moment::Limit(DateTime& stored, TimeSpan mostAhead) {
  stored = std::min(stored, GameClock::UtcNow() + mostAhead);
}

bool Moment::IsRecent(DateTime utc, TimeSpan age) {
  const TimeSpan since = GameClock::UtcNow() - utc;
  return since >= TimeSpan() && since < age;
}

bool Moment::IsCredible(DateTime utc) { return utc <= GameClock::UtcNow() + TimeSpan::Days(1); }

std::string Moment::ToText(DateTime utc) { return utc.ToText() + "Z"; }

std::optional<DateTime> Moment::Parse(std::string_view text) {
  const std::optional<DateTime> read = DateTime::Parse(text);
  return read && !text.ends_with('Z') ? SystemClock::ToUtc(*read) : read;
}

DateTime StoredMoment::Get(TimeSpan mostAhead) const {
  const std::string text = Preferences::GetText(key_);
  auto read = before_ == Before::Local ? Moment::Parse(text) : DateTime::Parse(text);
  if (!read && before_ == Before::UnixSeconds) {
    read = DateTime::FromUnix(ParseInt(text).value_or(0));
  }
  const DateTime stored = read.value_or(DateTime());
  DateTime limited = stored;
  Moment::Limit(limited, mostAhead);
  if (limited != stored) Set(limited);
  return limited;
}

TimeSpan StoredMoment::Left(TimeSpan mostAhead) const {
  return std::max(Get(mostAhead) - GameClock::UtcNow(), TimeSpan());
}

TimeSpan StoredMoment::Since() const { return GameClock::UtcNow() - Get(); }

void StoredMoment::Set(DateTime utc) const {
  Preferences::Set(key_, Moment::ToText(utc));
  Preferences::Save();
}

void StoredMoment::SetNow() const { Set(GameClock::UtcNow()); }
bool StoredMoment::Exists() const { return Preferences::Has(key_); }
void StoredMoment::Remove() const { Preferences::Remove(key_); }
