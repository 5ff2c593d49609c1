/*
 * Keeps one stored moment and counts the days since; reading it before there is one stores the
 * current time, so the count then starts at 0.
 */
#include "game/player/LastPurchaseDate.h"

#include "game/app/time/GameClock.h"
#include "game/storage/DaysAndMoments.h"

static constexpr StoredMoment kLastPurchase("LastPurchaseDate");

DateTime lastPurchaseDate() {
  if (!kLastPurchase.Exists()) kLastPurchase.SetNow();
  return kLastPurchase.Get();
}

void SetLastPurchaseDate(DateTime date) { kLastPurchase.Set(date); }

int DaysSinceLastPurchase() {
  const DateTime last = lastPurchaseDate();  // first, as it may be set by this
  return (GameClock::UtcNow() - last).Days();
}
