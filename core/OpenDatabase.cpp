#include "core/OpenDatabase.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <cerrno>

// SQLite takes their answer for another program's lock. Only to be asked when it has failed:
// closing the file ends all locks that this program has on it.
static bool KnowsNoLocks(const std::string& path) {
  const int file = open(path.c_str(), O_RDWR | O_CLOEXEC);
  struct flock all{};
  all.l_type = F_WRLCK;
  const bool isRefused = file >= 0 && fcntl(file, F_SETLK, &all) != 0;
  const int why = errno;
  close(file);
  return isRefused && why != EACCES && why != EAGAIN;
}

int OpenDatabase(const std::string& file, sqlite3** database) {
  if (int code = sqlite3_open(file.c_str(), database)) return code;
  auto run = [&](const char* sql) {
    return sqlite3_exec(*database, sql, nullptr, nullptr, nullptr);
  };
  if (run("PRAGMA schema_version") == SQLITE_OK || !KnowsNoLocks(file)) return SQLITE_OK;
  sqlite3_close(*database);
  constexpr int kAsAlways = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE;
  const int code = sqlite3_open_v2(file.c_str(), database, kAsAlways, "unix-none");
  return code ? code : run("PRAGMA locking_mode=EXCLUSIVE");  // its log needs locks otherwise
}
