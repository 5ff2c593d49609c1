#pragma once
// The preferences on disk: an SQLite file, and beside it a spare file whose room is taken while
// there is some. What the first refuses (a full disk, another program's lock) waits in the second
// and is found there at the next start.
#include <map>
#include <optional>
#include <string>
#include <variant>

#include "core/Slot.h"
#include "runtime/Preferences.h"

struct sqlite3;

class SaveFile {
 public:
  using Value = std::variant<std::string, int, float>;
  using Values = std::map<std::string, Value, std::less<>>;
  using Changes = std::map<std::string, std::optional<Value>>;  // none: removed
  using Trouble = Preferences::Trouble;

  // Asked before a deleted folder is made anew; false when another copy of the game has it by now.
  static inline constinit Slot<bool()> ClaimFolder{[] { return true; }};

  explicit SaveFile(std::string file) : file_(std::move(file)) {}
  ~SaveFile() { Close(); }
  SaveFile(const SaveFile&) = delete;

  // Only a file that is damaged is put aside; any other trouble leaves it as it is.
  Trouble Open(Values& values);
  // Deleted since it was opened: what is written then goes nowhere. Open it anew.
  bool IsGone() const;
  // All or none. After a failure the next call must bring the same changes again.
  Trouble Write(const Changes& changes);
  void SetPatience(int milliseconds);  // with another program's lock

 private:
  // These answer with SQLite's codes.
  int Connect(Values& values);
  int Read(Values& values);
  int Commit(const Changes& changes);
  int Run(const char* sql);

  void PutAside();
  void Close();
  Changes ReadSpare() const;
  void WriteSpare(const Changes& changes);

  std::string file_;
  sqlite3* database_ = nullptr;
  int spare_ = -1;
  bool spareInUse_ = true;  // until it was read
};
