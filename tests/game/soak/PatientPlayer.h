#pragma once
// Somebody who keeps the game for weeks. He comes once a day at changing hours, also over midnight
// and whenever the clocks change; takes what is ready, plays some minutes, buys now and then, joins
// a club, and quits or is killed. At times he is away for days, a month or half a year. Each visit
// is a line of journal.txt in his folder. To the restless player's complaints he adds what only
// weeks show:
//
//   - what comes again and again isn't ready within its own period
//   - a notice speaks of what is over
//   - the same window greets him day after day
//   - a week has brought nothing new
//
//   LiveForDays(Diary::Shared(), "/tmp/weeks", {.days = 60});   false when something was wrong
#include <cstdint>
#include <string>

#include "core/DateTime.h"
#include "tests/game/soak/RestlessPlayer.h"

struct Weeks {
  int days = 60;
  double minutes = 6;  // of a visit
  std::uint64_t seed = 1;
  DateTime begin = DateTime(2027, 3, 10, 12);
};
// He lives in Berlin, unless TZ names another place.
bool LiveForDays(Diary& diary, const std::string& folder, const Weeks& weeks);
