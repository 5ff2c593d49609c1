#include "game/sync/NewsTaken.h"

#include "game/sync/ThisServer.h"
#include "runtime/Preferences.h"

std::string NewsTaken::Key() const { return ThisServer::Key(name_); }

// An older game had one number for all servers, and the one that it came from may still wait to be
// told it.
int NewsTaken::Latest() const { return Preferences::GetInt(Key(), Preferences::GetInt(name_)); }

void NewsTaken::BeginAnew() const { Preferences::Set(Key(), 0); }

bool NewsTaken::Take(const Json& numbers) const {
  if (!numbers.IsMap()) return true;
  const int latest = Latest(), till = numbers["till"].AsInt();
  if (numbers["after"].AsInt() != latest) return false;
  // The older game's number may lie ahead of all that this server will ever give.
  const bool isForeign = !Preferences::Has(Key()) && till == latest;
  Preferences::Set(Key(), isForeign ? 0 : till);
  return true;
}
