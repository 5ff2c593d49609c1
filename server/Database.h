#pragma once
// The server's memory: one SQLite file.
#include <string>
#include <vector>

struct sqlite3;

class Database {
 public:
  explicit Database(const std::string& file);  // throws when it can't be opened
  ~Database();
  Database(const Database&) = delete;

  using Row = std::vector<std::string>;
  // Values stand for the statement's "?", one for each.
  std::vector<Row> Run(const std::string& sql, const std::vector<std::string>& values = {});

 private:
  sqlite3* database_ = nullptr;
};
