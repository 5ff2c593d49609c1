#pragma once
// Times in the server's tables that lie further ahead than they can. Either the computer's clock
// was ahead when they were stored, or it is behind now, and nothing tells which. So they move back
// to now, and return to where they were once the clock has jumped past them.
#include <string>

#include "server/Database.h"

struct TimeColumn {
  std::string table, name;
  long long unit = 1;              // seconds
  long long mostAhead = 0;         // seconds
  std::string condition = "TRUE";  // for the rows that may be moved
};

// Whenever the clock is read anew.
void LimitTimes(Database& data, const TimeColumn& column, long long now);
