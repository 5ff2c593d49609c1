#include "runtime/SaveFile.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <bit>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <string_view>
#include <utility>
#include <vector>

#include "core/File.h"
#include "core/Json.h"
#include "core/Log.h"
#include "core/OpenDatabase.h"
#include "core/Signature.h"
#include "core/Text.h"

namespace {

constexpr int kSparePlace = 1 << 20, kSpareBytes = 2 * kSparePlace;
constexpr std::uintmax_t kSmallestPage = 512;  // of SQLite's
constexpr std::size_t kPage = 4096;
constexpr const char* kCopy = "-before";
const std::string kNobodyWroteThis(64, '\0');  // zeros: what a disk returns for a lost block

// Writing the version shows at once whether the save can be written.
constexpr const char* kPrepare =
    "CREATE TABLE IF NOT EXISTS preferences(key TEXT PRIMARY KEY, value) WITHOUT ROWID;"
    "PRAGMA user_version=1";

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

// Whether enough was read to play on.
bool HasPurse(const SaveFile::Values& values) {
  return std::ranges::all_of(SaveFile::KeysOfThePurse(),
                             [&](const std::string& key) { return values.contains(key); });
}

bool IsDamage(int code) { return code == SQLITE_CORRUPT || code == SQLITE_NOTADB; }

}  // namespace

// What a power cut must find on the disk: SQLite's log, which takes each write first, and the
// spare.
class SaveFile::Parts {
 public:
  explicit Parts(const std::string& file)
      : log(open((file + "-wal").c_str(), O_RDONLY | O_CLOEXEC)),
        spare(open((file + "-spare").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {}

  bool Sync() {
    std::lock_guard lock(mutex_);
    return log.Sync() && spare.Sync();
  }

  struct Part {
    explicit Part(int file) : file(file) {}
    ~Part() { close(file); }
    // There is no log where programs can't share memory; SQLite then syncs each write itself.
    bool Sync() {
      if (file < 0 || !isNew.exchange(false)) return true;
      const bool isDone = fdatasync(file) == 0;
      if (!isDone) isNew = true;
      return isDone;
    }
    const int file;
    std::atomic<bool> isNew = true;  // written since it was last synced
  };
  Part log, spare;

 private:
  std::mutex mutex_;  // even with nothing new, wait for a sync that is running
};

SaveFile::Trouble SaveFile::Open(Values& values) {
  Close();
  std::error_code error;
  std::filesystem::path folder = std::filesystem::path(file_).parent_path();
  std::filesystem::create_directories(folder, error);
  // A kill came while a new save took a damaged one's place.
  int code = !IsFile(file_) && IsFile(file_ + "-next") ? TakeNext() : SQLITE_OK;
  const bool isNew = code == SQLITE_OK && access(file_.c_str(), F_OK) != 0;
  const std::string copy = file_ + kCopy;
  // Whoever deletes a save wants a new game, which makes its own copy: the old one gives way.
  if (isNew && IsFile(copy)) std::filesystem::rename(copy, NameOfDamaged(file_), error);
  // SQLite takes less than a page for a new save, and deletes the log, though all may be in it.
  const bool hasMore = IsFile(file_ + "-wal") || IsFile(copy);
  if (hasMore && std::filesystem::file_size(file_, error) < kSmallestPage) {
    std::filesystem::resize_file(file_, kSmallestPage, error);
  }
  if (code == SQLITE_OK) code = Connect(values);
  if (IsDamage(code)) {  // or the disk couldn't read it, which SQLite calls the same
    Close();
    auto isReadable = [](const std::string& part) { return !IsFile(part) || ReadFile(part); };
    code = isReadable(file_) && isReadable(file_ + "-wal") ? Connect(values) : SQLITE_IOERR;
  }
  if (IsDamage(code)) code = ReplaceDamaged(values);
  if (code == SQLITE_OK) {
    parts_ = std::make_shared<Parts>(file_);
    if (spareInUse_) ClearSpare();
    if (spareInUse_) code = SQLITE_READONLY;  // it would undo at the next start what is played now
  }
  if (code != SQLITE_OK) {
    Log::WarnOnce(Str(file_, ": ", sqlite3_errstr(code)));
    values.clear();
    Close();
    return TroubleOf(code, file_);
  }
  std::filesystem::remove(file_ + "-next", error);  // of a damage that has passed
  // Each place has a block at least, should there be no room for more.
  for (int place = 0; place < 2; ++place) WriteSpare({});
  if (posix_fallocate(parts_->spare.file, 0, kSpareBytes) != 0) {
    Log::Warning("No room for a spare save");
  }
  isKept_ = true;
  SyncFolder(folder);
  for (; isNew && folder.has_relative_path(); folder = folder.parent_path()) {
    SyncFolder(folder.parent_path());  // may be as new
  }
  if (HasPurse(values)) KeepCopy(Changes(values.begin(), values.end()));
  return Trouble::None;
}

// Copies the save at each start, for a later start that can't read the purse. On a thread, so that
// the first picture needn't wait for a slow disk; the older copy stays until this one is on it.
void SaveFile::KeepCopy(Changes all) {
  copying_ = std::async(std::launch::async, [copy = file_ + kCopy, all = std::move(all)] {
    SaveFile draft(copy + "-new");
    int code = draft.BeginAnew(all);
    draft.Close();
    if (code == SQLITE_OK && rename(draft.file_.c_str(), copy.c_str()) == 0) {
      SyncFolder(std::filesystem::path(copy).parent_path());
    } else {
      unlink(draft.file_.c_str());
    }
  });
}

bool SaveFile::IsGone() const { return !database_ || access(file_.c_str(), F_OK) != 0; }

int SaveFile::Connect(Values& values) {
  values.clear();
  // SQLite would open it for reading, and leave helper files behind that are read-only for good.
  if (access(file_.c_str(), F_OK) == 0 && access(file_.c_str(), W_OK) != 0) return SQLITE_READONLY;
  if (IsFromTheFuture()) return SQLITE_CORRUPT;
  if (int code = OpenDatabase(file_, &database_)) return code;
  SetPatience(2000);
  if (int code = Run("PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL")) return code;
  if (int code = Check()) return code;  // before anything is written over it
  // A kill leaves changes in the log alone, where later damage would lose them.
  Run("PRAGMA wal_checkpoint");
  if (int code = Run(kPrepare)) return code;
  Changes waiting;
  if (int code = ReadSpare(waiting)) return code;
  spareInUse_ = !waiting.empty();
  if (int code = Commit(waiting)) return code;
  return Read(values);
}

// A damaged bit can make it look like a later SQLite's, which this one would refuse for good.
bool SaveFile::IsFromTheFuture() const {
  const std::string first = ReadFile(file_).value_or("").substr(0, kPage);
  auto isOver = [&](std::size_t at, std::uint8_t newest) {
    return static_cast<std::uint8_t>(first[at]) > newest;
  };
  return first.size() == kPage && (isOver(18, 2) || isOver(47, 4));
}

// Neither check is enough alone: reading takes a block of zeros for rows that were never written,
// and SQLite's own check misses one in the middle of a long text.
int SaveFile::Check() {
  sqlite3_stmt* check = nullptr;
  int code = sqlite3_prepare_v2(database_, "PRAGMA quick_check(1)", -1, &check, nullptr);
  if (code != SQLITE_OK) return code;
  code = sqlite3_step(check);
  if (code == SQLITE_ROW) {
    auto* verdict = reinterpret_cast<const char*>(sqlite3_column_text(check, 0));
    code = verdict && std::string_view(verdict) == "ok" ? SQLITE_OK : SQLITE_CORRUPT;
  }
  sqlite3_finalize(check);
  if (code != SQLITE_OK) return code;
  Values values;
  code = Read(values);
  return code == SQLITE_ERROR ? SQLITE_OK : code;  // a new save has no table yet
}

// Puts a new save with what can be read in its place. The damaged one stays until the new one is
// whole on the disk, so that neither a full disk nor a power cut costs both.
int SaveFile::ReplaceDamaged(Values& values) {
  Changes rescued;
  if (int code = Rescue(rescued)) return code;
  SaveFile next(file_ + "-next");
  int code = next.BeginAnew(rescued);
  next.Close();
  if (code == SQLITE_OK) code = TakeNext();
  return code == SQLITE_OK ? Connect(values) : code;
}

int SaveFile::BeginAnew(const Changes& first) {
  std::error_code error;
  for (const char* part : {"", "-wal", "-shm"}) std::filesystem::remove(file_ + part, error);
  int code = OpenDatabase(file_, &database_);
  if (code == SQLITE_OK) code = Run(kPrepare);
  return code == SQLITE_OK ? Commit(first) : code;
}

// What can be read of a damaged save, and what waited beside it. If the purse is lost, the copy of
// the last start counts instead: all of it, so that its parts fit together.
int SaveFile::Rescue(Changes& rescued) {
  Changes waiting;
  if (int code = ReadSpare(waiting)) return code;
  for (const std::string& source : {file_, file_ + kCopy}) {
    if (!IsFile(source)) continue;
    Values values;
    if (int code = ReadPieces(source, values)) return code;
    for (const auto& [key, value] : waiting) {
      values.erase(key);
      if (value) values[key] = *value;
    }
    if (!HasPurse(values)) continue;
    rescued = Changes(values.begin(), values.end());
    isOfLastStart = source != file_;
    return SQLITE_OK;
  }
  isLost = true;
  return SQLITE_OK;
}

int SaveFile::ReadPieces(const std::string& damaged, Values& values) {
  int trouble = SQLITE_OK;  // of the disk: what it refuses today is no damage
  SaveFile copy(file_ + "-next");
  if (int code = copy.TakePagesOf(damaged)) return code;
  copy.Run("PRAGMA writable_schema=ON");  // else SQLite reads nothing of a file that was cut short
  auto read = [&](const std::string& part) {
    const int code = copy.Read(values, part);
    if (code == SQLITE_IOERR || code == SQLITE_CANTOPEN || code == SQLITE_FULL) trouble = code;
  };
  // Each of these stops at the first damage that it meets.
  std::vector<std::string> starts = KeysOfThePurse();
  for (char letter = '0'; letter <= '~'; ++letter) starts.emplace_back(1, letter);
  for (const char* order : {"", " ORDER BY key DESC"}) read(order);
  for (const std::string& key : starts) {
    read(Str(" WHERE key >= '", key, "'"));
    read(Str(" WHERE key < '", key, "' ORDER BY key DESC"));
  }
  return trouble;
}

// Takes the damaged save's pages, but for the first, which comes from a new save: it only says how
// to read the others, and without it SQLite reads nothing.
int SaveFile::TakePagesOf(const std::string& damaged) {
  int code = BeginAnew();
  if (code == SQLITE_OK) code = Run("PRAGMA journal_mode=WAL");
  Close();
  if (code != SQLITE_OK) return code;
  std::string first = ReadFile(file_).value_or("").substr(0, kPage);
  std::optional<std::string> pages = ReadFile(damaged);
  if (first.size() < kPage || !pages) return SQLITE_IOERR;
  first.replace(28, 4, kNobodyWroteThis, 0, 4);  // how many there are; SQLite then counts them
  std::ofstream file(file_);
  file << pages->replace(0, kPage, first);
  file.close();
  std::error_code error;
  const std::string log = damaged + "-wal";
  if (IsFile(log)) std::filesystem::copy_file(log, file_ + "-wal", error);
  return file && !error ? OpenDatabase(file_, &database_) : SQLITE_FULL;
}

// Puts the damaged save aside, then the new one in its place. The next start finishes what a kill
// or the disk has cut short.
int SaveFile::TakeNext() {
  Close();
  const std::string aside = NameOfDamaged(file_);
  Log::Error(Str(file_, " is damaged; it is kept as ", aside));
  std::error_code error;
  for (const char* part : {"", "-wal", "-shm", "-spare"}) {
    std::filesystem::rename(file_ + part, aside + part, error);
    if (error && error != std::errc::no_such_file_or_directory) return SQLITE_IOERR;
  }
  // What takes the copy's place may be half a game.
  std::filesystem::create_hard_link(file_ + kCopy, aside + kCopy, error);
  SyncFolder(std::filesystem::path(file_).parent_path());
  std::filesystem::rename(file_ + "-next", file_, error);
  return error ? SQLITE_IOERR : SQLITE_OK;
}

void SaveFile::Close() {
  copying_ = {};  // waits for it
  sqlite3_close(std::exchange(database_, nullptr));
  if (!std::exchange(parts_, nullptr)) return;
  if (!spareInUse_) unlink((file_ + "-spare").c_str());
}

void SaveFile::SetPatience(int milliseconds) { sqlite3_busy_timeout(database_, milliseconds); }

int SaveFile::Run(const char* sql) {
  return sqlite3_exec(database_, sql, nullptr, nullptr, nullptr);
}

int SaveFile::Read(Values& values, const std::string& part) const {
  sqlite3_stmt* rows = nullptr;
  int code = sqlite3_prepare_v2(database_, Str("SELECT key, value FROM preferences", part).c_str(),
                                -1, &rows, nullptr);
  if (code != SQLITE_OK) return code;
  auto text = [&](int column) {
    auto* letters = reinterpret_cast<const char*>(sqlite3_column_text(rows, column));
    return std::string(letters ? letters : "", sqlite3_column_bytes(rows, column));
  };
  bool isWhole = true;
  while ((code = sqlite3_step(rows)) == SQLITE_ROW) {
    Value& value = values[text(0)];
    int type = sqlite3_column_type(rows, 1);
    if (type == SQLITE_INTEGER) {
      value = sqlite3_column_int(rows, 1);
    } else if (type == SQLITE_FLOAT) {
      value = static_cast<float>(sqlite3_column_double(rows, 1));
    } else if (value = text(1); Contains(std::get<std::string>(value), kNobodyWroteThis)) {
      values.erase(text(0));
      isWhole = false;
    }
  }
  sqlite3_finalize(rows);
  if (code != SQLITE_DONE) return code;
  return isWhole ? SQLITE_OK : SQLITE_CORRUPT;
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
    code = sqlite3_reset(statement);  // says how the step went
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
  parts_->log.isNew = true;
  if (code == SQLITE_OK && spareInUse_) ClearSpare();
  if (code != SQLITE_OK && !spareInUse_) WriteSpare(changes);
  if (code == SQLITE_OK) isKept_ = true;
  return TroubleOf(code, file_);
}

std::function<bool()> SaveFile::DiskWait() const {
  return [parts = parts_, isKept = isKept_] { return isKept && parts && parts->Sync(); };
}

// Writes over older changes, which needs no new room, and in two places by turns: whatever cuts a
// write short, the last good one is whole.
void SaveFile::WriteSpare(const Changes& changes) {
  if (spareInUse_) parts_->Sync();
  Json map = Json::MakeMap();
  for (const auto& [key, value] : changes) map.EditEntries().emplace_back(key, ToSpare(value));
  const int number = spareNumber_ + 1;
  const std::string text = Str(number, " ", map.Write()), line = Str(Md5Sum(text), text, "\n");
  const off_t place = number % 2 * kSparePlace;
  isKept_ = std::ssize(line) <= kSparePlace &&
            pwrite(parts_->spare.file, line.data(), line.size(), place) == std::ssize(line);
  if (!isKept_) Log::WarnOnce(Str("Can't write ", file_, "-spare"));
  if (spareInUse_ || !changes.empty()) parts_->spare.isNew = true;
  if (isKept_) spareInUse_ = !changes.empty();
  // The next one takes the other place, unless this one failed and a good one waits there.
  if (isKept_ || !spareInUse_) spareNumber_ = number;
}

// What waited here would undo any later save. So first the disk gets the save that now holds it,
// and then this is cleared before the next one.
void SaveFile::ClearSpare() {
  parts_->Sync();
  WriteSpare({});
  if (isKept_) WriteSpare({});  // else the older place may be the last good one some day
  if (!isKept_) spareInUse_ = ftruncate(parts_->spare.file, 0) != 0;  // which needs no room at all
  parts_->Sync();
}

int SaveFile::ReadSpare(Changes& waiting) {
  spareNumber_ = 0;
  const std::string name = file_ + "-spare";
  if (access(name.c_str(), F_OK) != 0) return SQLITE_OK;
  const std::optional<std::string> read = ReadFile(name);
  if (!read) return SQLITE_IOERR;
  const std::string_view file = *read;
  std::string_view newest = Split(file, '\n')[0];  // all that older games wrote, without a sum
  for (std::size_t place = 0; place < file.size(); place += kSparePlace) {
    const std::string_view line = Split(file.substr(place, kSparePlace), '\n')[0];
    const std::string_view text = line.substr(std::min(line.size(), Md5Sum("").size()));
    const int number = ParseInt(text.substr(0, text.find(' '))).value_or(0);
    if (number <= spareNumber_ || !line.starts_with(Md5Sum(text))) continue;
    spareNumber_ = number;
    newest = text.substr(text.find(' ') + 1);
  }
  const Json map = Json::Parse(newest);
  for (const auto& [key, value] : map.Entries()) waiting[key] = FromSpare(value);
  return SQLITE_OK;
}
