#pragma once
// The preferences on disk: an SQLite file, and beside it a spare file whose room is taken while
// there is some. What the first refuses (a full disk, another program's lock) waits in the second
// and is found there at the next start.
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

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
  // The purse: coins, level and whatever else a damaged save must still hold to be played on.
  static inline constinit Slot<std::vector<std::string>()> KeysOfThePurse;
  // These were lost, and the save is as it was at the last start. Until the player has been told.
  static inline bool isOfLastStart = false;
  // Nor could a copy be read: only what a server knows comes back. Until the player has been told.
  static inline bool isLost = false;

  explicit SaveFile(std::string file) : file_(std::move(file)) {}
  ~SaveFile() { Close(); }
  SaveFile(const SaveFile&) = delete;

  // Only a file that is damaged is put aside, and the new one begins with what can be read of it,
  // or, if the purse is lost, with the copy that the last start made. Any other trouble leaves it
  // as it is.
  Trouble Open(Values& values);
  // Deleted since it was opened: what is written then goes nowhere. Open it anew.
  bool IsGone() const;
  // All or none. After a failure the next call must bring the same changes again.
  Trouble Write(const Changes& changes);
  // The last changes are in one of the two files.
  bool IsKept() const { return isKept_; }
  // Waits until a power cut can't take back what was written by now; false when the disk refuses.
  // It may be called from any thread, and after the end of this object.
  std::function<bool()> DiskWait() const;
  void SetPatience(int milliseconds);  // with another program's lock

 private:
  // These answer with SQLite's codes.
  int Connect(Values& values);
  int Check();
  int Read(Values& values, const std::string& part = "") const;
  int Commit(const Changes& changes);
  int Run(const char* sql);
  int ReplaceDamaged(Values& values);
  int BeginAnew(const Changes& first = {});
  int Rescue(Changes& rescued);
  int ReadPieces(const std::string& damaged, Values& values);
  int TakePagesOf(const std::string& damaged);
  int TakeNext();
  int ReadSpare(Changes& waiting);

  bool IsFromTheFuture() const;
  void KeepCopy(Changes all);
  void Close();
  void WriteSpare(const Changes& changes);
  void ClearSpare();

  class Parts;
  std::string file_;
  sqlite3* database_ = nullptr;
  std::shared_ptr<Parts> parts_;
  bool spareInUse_ = false;  // something waits there
  int spareNumber_ = 0;      // of what was written there last
  bool isKept_ = true;
  std::future<void> copying_;
};
