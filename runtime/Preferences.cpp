#include "runtime/Preferences.h"

#include <sqlite3.h>

#include <filesystem>
#include <map>
#include <set>
#include <utility>
#include <variant>
#include <vector>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/scene/Frame.h"

namespace {

using Value = std::variant<std::string, int, float>;
std::map<std::string, Value, std::less<>> values;
std::set<std::string, std::less<>> changed;  // and not on disk yet
sqlite3* database = nullptr;
bool saveAsked = false;
std::vector<std::function<void()>>& Additions() {
  static std::vector<std::function<void()>> additions;
  return additions;
}

bool Run(const char* sql) {
  char* error = nullptr;
  if (sqlite3_exec(database, sql, nullptr, nullptr, &error) == SQLITE_OK) return true;
  Log::Error(Str("Preferences: ", error ? error : "?"));
  sqlite3_free(error);
  return false;
}

bool Read() {
  sqlite3_stmt* rows = nullptr;
  if (sqlite3_prepare_v2(database, "SELECT key, value FROM preferences", -1, &rows, nullptr)) {
    return false;
  }
  int step;
  while ((step = sqlite3_step(rows)) == SQLITE_ROW) {
    std::string key = reinterpret_cast<const char*>(sqlite3_column_text(rows, 0));
    switch (sqlite3_column_type(rows, 1)) {
      case SQLITE_INTEGER:
        values[key] = sqlite3_column_int(rows, 1);
        break;
      case SQLITE_FLOAT:
        values[key] = static_cast<float>(sqlite3_column_double(rows, 1));
        break;
      default: {
        auto* text = reinterpret_cast<const char*>(sqlite3_column_text(rows, 1));
        values[key] = std::string(text ? text : "", sqlite3_column_bytes(rows, 1));
      }
    }
  }
  sqlite3_finalize(rows);
  return step == SQLITE_DONE;
}

bool OpenDatabase(const std::string& file) {
  if (sqlite3_open(file.c_str(), &database) != SQLITE_OK) return false;
  sqlite3_busy_timeout(database, 2000);
  return Run("PRAGMA journal_mode=WAL") && Run("PRAGMA synchronous=NORMAL") &&
         Run("CREATE TABLE IF NOT EXISTS preferences(key TEXT PRIMARY KEY, value) WITHOUT ROWID") &&
         Read();
}

void Store(std::string_view key, Value value) {
  auto found = values.find(key);
  if (found != values.end() && found->second == value) return;
  values.insert_or_assign(std::string(key), std::move(value));
  changed.emplace(key);
}

}  // namespace

void Preferences::Open(const std::string& file) {
  Close();
  static bool joined = false;
  if (!std::exchange(joined, true)) {
    Frame::At(Frame::Phase::Save, [] {
      if (saveAsked) Flush();
    });
  }
  if (file.empty()) return;
  std::error_code error;
  std::filesystem::create_directories(std::filesystem::path(file).parent_path(), error);
  if (OpenDatabase(file)) return;
  // What can't be read is put aside, so that the game starts all the same.
  sqlite3_close(std::exchange(database, nullptr));
  values.clear();
  Log::Error(Str(file, " is damaged; it is kept as ", file, ".damaged"));
  for (const char* part : {"", "-wal", "-shm"}) {
    std::filesystem::rename(file + part, file + ".damaged" + part, error);
  }
  if (!OpenDatabase(file)) {
    Log::Error(Str("Can't write ", file, ": nothing will be remembered"));
    sqlite3_close(std::exchange(database, nullptr));
  }
}

void Preferences::Close() {
  if (database) Flush();
  sqlite3_close(std::exchange(database, nullptr));
  values.clear();
  changed.clear();
  saveAsked = false;
}

bool Preferences::Has(std::string_view key) { return values.contains(key); }

std::string Preferences::GetText(std::string_view key, std::string_view fallback) {
  auto found = values.find(key);
  if (found == values.end()) return std::string(fallback);
  return std::visit([](const auto& value) { return Str(value); }, found->second);
}

int Preferences::GetInt(std::string_view key, int fallback) {
  auto found = values.find(key);
  if (found == values.end()) return fallback;
  if (auto* number = std::get_if<int>(&found->second)) return *number;
  if (auto* number = std::get_if<float>(&found->second)) return static_cast<int>(*number);
  return ParseInt(std::get<std::string>(found->second)).value_or(fallback);
}

float Preferences::GetFloat(std::string_view key, float fallback) {
  auto found = values.find(key);
  if (found == values.end()) return fallback;
  if (auto* number = std::get_if<float>(&found->second)) return *number;
  if (auto* number = std::get_if<int>(&found->second)) return static_cast<float>(*number);
  return ParseFloat(std::get<std::string>(found->second)).value_or(fallback);
}

void Preferences::Set(std::string_view key, std::string_view value) {
  Store(key, std::string(value));
}
void Preferences::Set(std::string_view key, const char* value) { Store(key, std::string(value)); }
void Preferences::Set(std::string_view key, int value) { Store(key, value); }
void Preferences::Set(std::string_view key, float value) { Store(key, value); }

void Preferences::Remove(std::string_view key) {
  auto found = values.find(key);
  if (found == values.end()) return;
  values.erase(found);
  changed.emplace(key);
}

void Preferences::RemoveAll() {
  for (const auto& [key, value] : values) changed.insert(key);
  values.clear();
}

void Preferences::Save() { saveAsked = true; }

void Preferences::BeforeWrite(std::function<void()> add) { Additions().push_back(std::move(add)); }

bool Preferences::Flush() {
  for (const auto& add : Additions()) add();
  saveAsked = false;
  if (!database || changed.empty()) return true;
  if (!Run("BEGIN IMMEDIATE")) return false;
  sqlite3_stmt* set = nullptr;
  sqlite3_stmt* remove = nullptr;
  sqlite3_prepare_v2(database, "INSERT OR REPLACE INTO preferences VALUES(?, ?)", -1, &set,
                     nullptr);
  sqlite3_prepare_v2(database, "DELETE FROM preferences WHERE key = ?", -1, &remove, nullptr);
  bool written = set && remove;
  for (const std::string& key : changed) {
    auto found = values.find(key);
    sqlite3_stmt* statement = found == values.end() ? remove : set;
    sqlite3_bind_text(statement, 1, key.data(), static_cast<int>(key.size()), SQLITE_STATIC);
    if (found != values.end()) {
      if (auto* text = std::get_if<std::string>(&found->second)) {
        sqlite3_bind_text(set, 2, text->data(), static_cast<int>(text->size()), SQLITE_STATIC);
      } else if (auto* number = std::get_if<int>(&found->second)) {
        sqlite3_bind_int(set, 2, *number);
      } else {
        sqlite3_bind_double(set, 2, std::get<float>(found->second));
      }
    }
    written = written && sqlite3_step(statement) == SQLITE_DONE;
    sqlite3_reset(statement);
  }
  sqlite3_finalize(set);
  sqlite3_finalize(remove);
  if (written && Run("COMMIT")) {
    changed.clear();
    return true;
  }
  Run("ROLLBACK");
  return false;
}
