#pragma once
// Times in the server's tables that lie further ahead than they can. Either the computer's clock
// was ahead when they were stored, or it is behind now, and nothing tells which. So they move back
// to now, and return to where they were once the clock has jumped past them.
#include <string>
#include <vector>

#include "server/Database.h"

class TimesAhead {
 public:
  struct Column {
    std::string table, name;
    long long unit = 1;              // seconds
    long long mostAhead = 0;         // seconds
    std::string condition = "TRUE";  // for the rows that may be moved
  };
  explicit TimesAhead(Database& data);
  void Limit(const Column& column, long long now);  // and again at each Check
  void Check(long long now);

 private:
  void MoveBack(const Column& column, long long now);
  Database& data_;
  std::vector<Column> columns_;
};
