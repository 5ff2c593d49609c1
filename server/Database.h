#pragma once
// The server's memory: one SQLite file. Of a damaged one a copy stays beside it, and a new one
// begins.
#include <functional>
#include <map>
#include <string>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

// Does it again, for a few seconds, as long as it throws: a disk may take the next time what it has
// just refused.
void InsistOn(const std::function<void()>& work);

class Database {
 public:
  explicit Database(const std::string& file);  // throws when it can't be opened
  ~Database();
  Database(const Database&) = delete;

  using Row = std::vector<std::string>;
  // Values stand for the statement's "?", one for each.
  std::vector<Row> Run(const std::string& sql, const std::vector<std::string>& values = {});
  // All that the work changes stays, or nothing when it throws. It may be part of a larger one.
  void Transact(const std::function<void()>& work);
  // For tables that older versions made without it.
  void AddColumn(const std::string& table, const std::string& name, const std::string& kind);
  // Drops all but the newest of the table's rows for which the condition holds.
  void KeepNewest(int count, const std::string& table, const std::string& condition,
                  const std::vector<std::string>& values);

 private:
  void Open(const std::string& file);
  void Close();
  [[noreturn]] void Fail();
  sqlite3_stmt* Prepared(const std::string& sql);

  sqlite3* database_ = nullptr;
  std::map<std::string, sqlite3_stmt*> statements_;  // to understand each but once
};
