#include "runtime/SaveFile.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <bit>
#include <filesystem>
#include <fstream>
#include <utility>

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"

namespace {

constexpr int kSpareBytes = 1 << 20;

SaveFile::Trouble TroubleOf(int code, const std::string& file) {
  using enum Preferences::Trouble;
  if (code == SQLITE_OK) return None;
  if (code == SQLITE_BUSY || code == SQLITE_LOCKED) return Locked;
  // Where there is no room for its helper files, SQLite only says that it can't open or write.
  std::error_code error;
  auto room = std::filesystem::space(std::filesystem::path(file).parent_path(), error);
  if (code == SQLITE_FULL || (!error && room.available < kSpareBytes)) return DiskFull;
  return code == SQLITE_READONLY || code == SQLITE_CANTOPEN || code == SQLITE_PERM ? ReadOnly
                                                                                   : Other;
}

void BindValue(sqlite3_stmt* statement, int at, const SaveFile::Value& value) {
  if (auto* text = std::get_if<std::string>(&value)) {
    sqlite3_bind_text(statement, at, text->data(), static_cast<int>(text->size()), SQLITE_STATIC);
  } else if (auto* number = std::get_if<int>(&value)) {
    sqlite3_bind_int(statement, at, *number);
  } else {
    sqlite3_bind_double(statement, at, std::get<float>(value));
  }
}

// In the spare file a float is a list of its bits, as JSON can't tell 2.0 from 2.
Json ToSpare(const std::optional<SaveFile::Value>& value) {
  if (!value) return {};
  if (auto* text = std::get_if<std::string>(&*value)) return *text;
  if (auto* number = std::get_if<int>(&*value)) return *number;
  return Json::MakeList({std::bit_cast<int>(std::get<float>(*value))});
}

std::optional<SaveFile::Value> FromSpare(const Json& value) {
  if (value.IsNone()) return std::nullopt;
  if (value.IsText()) return value.AsText();
  if (value.IsList()) return std::bit_cast<float>(value[0].AsInt());
  return value.AsInt();
}

}  // namespace

SaveFile::Trouble SaveFile::Open(Values& values) {
  Close();
  std::error_code error;
  std::filesystem::create_directories(std::filesystem::path(file_).parent_path(), error);
  int code = Connect(values);
  if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) {
    PutAside();
    code = Connect(values);
  }
  if (code != SQLITE_OK) {
    Log::WarnOnce(Str(file_, ": ", sqlite3_errstr(code)));
    values.clear();
    Close();
    return TroubleOf(code, file_);
  }
  spare_ = open((file_ + "-spare").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  WriteSpare({});
  if (posix_fallocate(spare_, 0, kSpareBytes) != 0) Log::Warning("No room for a spare save");
  return Trouble::None;
}

bool SaveFile::IsGone() const { return !database_ || access(file_.c_str(), F_OK) != 0; }

int SaveFile::Connect(Values& values) {
  values.clear();
  // SQLite would open it for reading, and leave helper files behind that are read-only for good.
  if (access(file_.c_str(), F_OK) == 0 && access(file_.c_str(), W_OK) != 0) return SQLITE_READONLY;
  if (int code = sqlite3_open(file_.c_str(), &database_)) return code;
  SetPatience(2000);
  // The version is written each time: a save that takes no write must be known before play begins.
  if (int code = Run("PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL; "
                     "CREATE TABLE IF NOT EXISTS preferences(key TEXT PRIMARY KEY, value) "
                     "WITHOUT ROWID; PRAGMA user_version=1")) {
    return code;
  }
  if (int code = Commit(ReadSpare())) return code;
  return Read(values);
}

void SaveFile::PutAside() {
  Close();
  std::string aside = file_ + ".damaged";
  std::error_code error;
  for (int number = 2; std::filesystem::exists(aside, error); ++number) {
    aside = Str(file_, ".damaged", number);
  }
  Log::Error(Str(file_, " is damaged; it is kept as ", aside));
  for (const char* part : {"", "-wal", "-shm", "-spare"}) {
    std::filesystem::rename(file_ + part, aside + part, error);
  }
}

void SaveFile::Close() {
  sqlite3_close(std::exchange(database_, nullptr));
  if (spare_ < 0) return;
  close(std::exchange(spare_, -1));
  if (!spareInUse_) unlink((file_ + "-spare").c_str());
}

void SaveFile::SetPatience(int milliseconds) { sqlite3_busy_timeout(database_, milliseconds); }

int SaveFile::Run(const char* sql) {
  return sqlite3_exec(database_, sql, nullptr, nullptr, nullptr);
}

int SaveFile::Read(Values& values) {
  sqlite3_stmt* rows = nullptr;
  int code =
      sqlite3_prepare_v2(database_, "SELECT key, value FROM preferences", -1, &rows, nullptr);
  if (code != SQLITE_OK) return code;
  auto text = [&](int column) {
    auto* letters = reinterpret_cast<const char*>(sqlite3_column_text(rows, column));
    return std::string(letters ? letters : "", sqlite3_column_bytes(rows, column));
  };
  while ((code = sqlite3_step(rows)) == SQLITE_ROW) {
    Value& value = values[text(0)];
    int type = sqlite3_column_type(rows, 1);
    if (type == SQLITE_INTEGER) {
      value = sqlite3_column_int(rows, 1);
    } else if (type == SQLITE_FLOAT) {
      value = static_cast<float>(sqlite3_column_double(rows, 1));
    } else {
      value = text(1);
    }
  }
  sqlite3_finalize(rows);
  return code == SQLITE_DONE ? SQLITE_OK : code;
}

int SaveFile::Commit(const Changes& changes) {
  if (changes.empty()) return SQLITE_OK;
  sqlite3_stmt *set = nullptr, *remove = nullptr;
  auto prepare = [&](const char* sql, sqlite3_stmt** statement) {
    return sqlite3_prepare_v2(database_, sql, -1, statement, nullptr);
  };
  int code = Run("BEGIN IMMEDIATE");
  if (code == SQLITE_OK) code = prepare("INSERT OR REPLACE INTO preferences VALUES(?, ?)", &set);
  if (code == SQLITE_OK) code = prepare("DELETE FROM preferences WHERE key = ?", &remove);
  for (const auto& [key, value] : changes) {
    if (code != SQLITE_OK) break;
    sqlite3_stmt* statement = value ? set : remove;
    sqlite3_bind_text(statement, 1, key.data(), static_cast<int>(key.size()), SQLITE_STATIC);
    if (value) BindValue(statement, 2, *value);
    sqlite3_step(statement);
    code = sqlite3_reset(statement);  // tells how the step went
  }
  sqlite3_finalize(set);
  sqlite3_finalize(remove);
  if (code == SQLITE_OK) code = Run("COMMIT");
  if (code != SQLITE_OK) Run("ROLLBACK");
  return code;
}

SaveFile::Trouble SaveFile::Write(const Changes& changes) {
  // The spare goes first, so that it is never older than the save, whenever the game is killed.
  if (spareInUse_) WriteSpare(changes);
  int code = Commit(changes);
  if (code == SQLITE_OK && spareInUse_) WriteSpare({});
  if (code != SQLITE_OK && !spareInUse_) WriteSpare(changes);
  return TroubleOf(code, file_);
}

// One line of JSON, written over the last one: that needs no new room.
void SaveFile::WriteSpare(const Changes& changes) {
  Json map = Json::MakeMap();
  for (const auto& [key, value] : changes) map.EditEntries().emplace_back(key, ToSpare(value));
  std::string line = map.Write() + "\n";
  if (pwrite(spare_, line.data(), line.size(), 0) != std::ssize(line)) {
    Log::WarnOnce(Str("Can't write ", file_, "-spare"));
  }
  spareInUse_ = !changes.empty();
}

SaveFile::Changes SaveFile::ReadSpare() const {
  std::string line;
  std::ifstream file(file_ + "-spare");
  std::getline(file, line);
  Changes changes;
  const Json map = Json::Parse(line);
  for (const auto& [key, value] : map.Entries()) changes[key] = FromSpare(value);
  return changes;
}
