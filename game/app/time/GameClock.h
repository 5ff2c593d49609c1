#pragma once
// The one clock of the game, for all that waits, ends or comes once a day:
//
//   GameClock::UtcNow()      what is stored and compared (storage/DaysAndMoments.h keeps it)
//   GameClock::Now()         what the clock on the player's wall shows
//   GameClock::ServerNow()   UTC by the server's clock, for what the server dates
//
// It goes by the device, and by the shift that the staff may set on theirs (DateTimeCheat.h).
#include "core/DateTime.h"

namespace GameClock {
DateTime UtcNow();
DateTime Now();
DateTime ServerNow();  // the device's until the server has told its own
void HearServer(DateTime utc);
}  // namespace GameClock
