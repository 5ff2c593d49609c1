/*
 * Adds the shift that counts on this device to the system's clock, and for ServerNow the server's
 * lead too.
 */
#include "game/app/time/GameClock.h"

#include "game/app/time/DateTimeCheat.h"

static TimeSpan serverIsAhead;

static TimeSpan Shift() { return TimeSpan::Seconds(DateTimeCheat::Seconds()); }

DateTime GameClock::UtcNow() { return SystemClock::UtcNow() + Shift(); }
DateTime GameClock::Now() { return SystemClock::Now() + Shift(); }
DateTime GameClock::ServerNow() { return UtcNow() + serverIsAhead; }
// Measured against the unshifted clock: against the shifted one, the difference would cancel the
// staff's shift in ServerNow.
void GameClock::HearServer(DateTime utc) { serverIsAhead = utc - SystemClock::UtcNow(); }
