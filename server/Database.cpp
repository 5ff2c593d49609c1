#include "server/Database.h"

#include <sqlite3.h>

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <thread>
#include <utility>

#include "core/File.h"
#include "core/Log.h"
#include "core/OpenDatabase.h"
#include "core/Text.h"

namespace {

constexpr std::uintmax_t kSmallestPage = 512;  // of SQLite's

struct DamagedData : std::runtime_error {
  using runtime_error::runtime_error;
};

// SQLite's log goes first, or a new file would delete it. After a kill halfway, the next start
// does the rest.
void PutAside(const std::string& file) {
  const std::string aside = NameOfDamaged(file);
  Log::Error(Str(file, " is damaged; it is kept as ", aside));
  for (const char* part : {"-shm", "-wal", ""}) {
    if (IsFile(file + part)) std::filesystem::rename(file + part, aside + part);
  }
  SyncFolder(std::filesystem::path(file).parent_path());
}

}  // namespace

void InsistOn(const std::function<void()>& work) {
  using std::chrono::milliseconds;
  for (milliseconds pause{10};; pause *= 2) {
    try {
      return work();
    } catch (const std::exception& error) {
      if (pause > milliseconds(1500)) throw;
      Log::Warning(Str("The server's data: ", error.what()));
    }
    std::this_thread::sleep_for(pause);
  }
}

Database::Database(const std::string& file) {
  bool isReadable = false;
  InsistOn([&] {
    try {
      Open(file);
    } catch (const DamagedData&) {
      // Or the disk refused to read, which SQLite reports in the same way. So the file counts as
      // damaged only if it still does after all of it could be read.
      auto read = [](const std::string& part) { return !IsFile(part) || ReadFile(part); };
      if (std::exchange(isReadable, false)) {
        PutAside(file);
      } else {
        isReadable = read(file) && read(file + "-wal");
      }
      throw;
    }
  });
}

Database::~Database() { Close(); }

void Database::Open(const std::string& file) {
  // SQLite deletes its log if the file holds less than a page, though the log may hold everything.
  std::error_code none;
  if (IsFile(file + "-wal") && std::filesystem::file_size(file, none) < kSmallestPage) {
    std::filesystem::resize_file(file, kSmallestPage);
  }
  try {
    if (OpenDatabase(file, &database_) != SQLITE_OK) Fail();
    // SQLite opens a file that can't be written for reading, and says so only at the first write.
    auto isReadOnly = [&] { return sqlite3_db_readonly(database_, "main") == 1; };
    if (isReadOnly()) throw std::runtime_error("It can't be written");
    sqlite3_busy_timeout(database_, 8000);  // another copy may be making its tables
    // Closing writes the log into the file; not before all is known to be whole.
    sqlite3_db_config(database_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    // One bad page could end all seasons, or the payments of clubs.
    const std::string verdict = Run("PRAGMA quick_check(1)")[0][0];
    if (verdict != "ok") throw DamagedData(verdict);
    if (isReadOnly()) throw DamagedData("It calls for a later SQLite");
    sqlite3_db_config(database_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
    Run("PRAGMA journal_mode=WAL");
    Run("PRAGMA synchronous=FULL");   // what a game was told outlasts a power cut
    Run("PRAGMA temp_store=MEMORY");  // a full disk has no room for helper files
    Transact([] {});                  // or the log may be open for reading alone
  } catch (...) {
    Close();
    throw;
  }
}

void Database::Close() {
  for (const auto& [sql, statement] : statements_) sqlite3_finalize(statement);
  statements_.clear();
  sqlite3_close(std::exchange(database_, nullptr));
}

void Database::Fail() {
  const int code = sqlite3_errcode(database_);
  const std::string error = sqlite3_errmsg(database_);
  // The last is what the check says of a file that calls for a later SQLite.
  const bool isDamage = code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR;
  if (isDamage) throw DamagedData(error);
  throw std::runtime_error(error);
}

sqlite3_stmt* Database::Prepared(const std::string& sql) {
  sqlite3_stmt*& statement = statements_[sql];
  if (!statement && sqlite3_prepare_v3(database_, sql.c_str(), -1, SQLITE_PREPARE_PERSISTENT,
                                       &statement, nullptr) != SQLITE_OK) {
    Fail();
  }
  return statement;
}

std::vector<Database::Row> Database::Run(const std::string& sql,
                                         const std::vector<std::string>& values) {
  sqlite3_stmt* statement = Prepared(sql);
  auto finish = [](sqlite3_stmt* used) {
    sqlite3_reset(used);
    sqlite3_clear_bindings(used);
  };
  const std::unique_ptr<sqlite3_stmt, decltype(finish)> used(statement);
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
  if (step != SQLITE_DONE) Fail();
  return rows;
}

void Database::Transact(const std::function<void()>& work) {
  const bool isPart = !sqlite3_get_autocommit(database_);
  Run(isPart ? "SAVEPOINT part" : "BEGIN IMMEDIATE");
  try {
    work();
    Run(isPart ? "RELEASE part" : "COMMIT");
  } catch (...) {
    // The disk may have refused the commit itself. A transaction that stayed open would take in all
    // that follows, and never keep it. SQLite may also have rolled everything back by itself.
    if (!sqlite3_get_autocommit(database_)) {
      Run(isPart ? "ROLLBACK TO part" : "ROLLBACK");
      if (isPart) Run("RELEASE part");
    }
    throw;
  }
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
