#pragma once
// Opens an SQLite file as sqlite3_open does, and also on a network drive that knows no locks. There
// nobody else may have it open: see LockFile.
#include <string>

struct sqlite3;

int OpenDatabase(const std::string& file, sqlite3** database);  // answers with SQLite's code
