/*
 * Writes dates as text and reads them back, with two answers to unreadable text: the caller's
 * default in silence, or the game's shifted UTC time with a logged error.
 */
#include "game/app/time/TMRDateTime.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/time/GameClock.h"

std::string TMRDateTime::Serialize(DateTime dateTime) {
  return dateTime.ToText("MM/dd/yyyy HH:mm:ss");
}

DateTime TMRDateTime::Parse(std::string_view text, DateTime defaultValue) {
  return DateTime::Parse(text).value_or(defaultValue);
}

DateTime TMRDateTime::Parse(std::string_view text) {
  if (auto read = DateTime::Parse(text)) return *read;
  Log::Error(Str("TMRDateTime.Parse(). Couldn't parse: ", text, ", returning DateTime.UtcNow."));
  return GameClock::UtcNow();
}
