#include "game/player/LastPurchaseDate.h"

#include "game/app/time/DateTimeCheat.h"
#include "runtime/Preferences.h"

static constexpr const char* LAST_PURCHASE_DATE = "LastPurchaseDate";

DateTime lastPurchaseDate() {
  if (!Preferences::Has(LAST_PURCHASE_DATE)) SetLastPurchaseDate(DateTimeCheat::UtcNow());
  return DateTime::Parse(Preferences::GetText(LAST_PURCHASE_DATE)).value_or(DateTime());
}

void SetLastPurchaseDate(DateTime date) {
  Preferences::Set(LAST_PURCHASE_DATE, date.ToText());
  Preferences::Save();
}

int DaysSinceLastPurchase() {
  const DateTime last = lastPurchaseDate();  // first, as it may be set by this
  return (DateTimeCheat::UtcNow() - last).Days();
}
