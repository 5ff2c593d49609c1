#include "server/Database.h"

#include <sqlite3.h>

#include <stdexcept>

#include "core/Text.h"

Database::Database(const std::string& file) {
  if (sqlite3_open(file.c_str(), &database_) != SQLITE_OK) {
    std::string error = sqlite3_errmsg(database_);
    sqlite3_close(database_);
    throw std::runtime_error(file + ": " + error);
  }
  sqlite3_busy_timeout(database_, 2000);
  Run("PRAGMA journal_mode=WAL");
  Run("PRAGMA synchronous=FULL");  // what a game was told outlasts a power cut
}

Database::~Database() {
  for (const auto& [sql, statement] : statements_) sqlite3_finalize(statement);
  sqlite3_close(database_);
}

sqlite3_stmt* Database::Prepared(const std::string& sql) {
  sqlite3_stmt*& statement = statements_[sql];
  if (!statement && sqlite3_prepare_v3(database_, sql.c_str(), -1, SQLITE_PREPARE_PERSISTENT,
                                       &statement, nullptr) != SQLITE_OK) {
    throw std::runtime_error(sqlite3_errmsg(database_));
  }
  return statement;
}

std::vector<Database::Row> Database::Run(const std::string& sql,
                                         const std::vector<std::string>& values) {
  sqlite3_stmt* statement = Prepared(sql);
  for (std::size_t i = 0; i < values.size(); ++i) {
    sqlite3_bind_text(statement, static_cast<int>(i) + 1, values[i].data(),
                      static_cast<int>(values[i].size()), SQLITE_STATIC);
  }
  std::vector<Row> rows;
  int step;
  while ((step = sqlite3_step(statement)) == SQLITE_ROW) {
    Row& row = rows.emplace_back();
    for (int i = 0; i < sqlite3_column_count(statement); ++i) {
      auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
      row.emplace_back(text ? text : "", sqlite3_column_bytes(statement, i));
    }
  }
  std::string error = step == SQLITE_DONE ? "" : sqlite3_errmsg(database_);
  sqlite3_reset(statement);
  sqlite3_clear_bindings(statement);
  if (!error.empty()) throw std::runtime_error(error);
  return rows;
}

void Database::Transact(const std::function<void()>& work) {
  Run("SAVEPOINT work");
  try {
    work();
  } catch (...) {
    Run("ROLLBACK TO work");
    Run("RELEASE work");
    throw;
  }
  Run("RELEASE work");
}

void Database::AddColumn(const std::string& table, const std::string& name,
                         const std::string& kind) {
  if (Run("SELECT 1 FROM pragma_table_info(?) WHERE name = ?", {table, name}).empty()) {
    Run(Str("ALTER TABLE ", table, " ADD COLUMN ", name, " ", kind));
  }
}

void Database::KeepNewest(int count, const std::string& table, const std::string& condition,
                          const std::vector<std::string>& values) {
  Run(Str("DELETE FROM ", table, " WHERE rowid IN (SELECT rowid FROM ", table, " WHERE ", condition,
          " ORDER BY rowid DESC LIMIT -1 OFFSET ", count, ")"),
      values);
}
