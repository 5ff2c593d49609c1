/*
 * Reads, replaces and sets aside whole files, and clears up after writers that died. WriteWhole
 * fills a draft beside the target and renames it over the target at the end, so a reader meets the
 * old content or the new, but no half. RemoveDrafts relies on the draft's name to learn which
 * process wrote it: WriterOf must understand what WriteWhole composes.
 */
#include "platform/LocalFile.h"

#include <fcntl.h>
#include <signal.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <filesystem>
#include <vector>

#include "core/File.h"
#include "core/Log.h"
#include "core/Text.h"
#include "runtime/Cache.h"

namespace fs = std::filesystem;

// A draft is named FILE.PROCESS-NUMBER. None for any other file.
static std::optional<int> WriterOf(const std::string& name) {
  // "save.json.812-3" gives 812. In "my-save.json" the dash comes before the last dot, so it is no
  // draft.
  const auto dot = name.rfind('.'), dash = name.rfind('-');
  if (dot == name.npos || dash == name.npos || dash < dot) return std::nullopt;
  const std::optional<int> process = ParseInt(name.substr(dot + 1, dash - dot - 1));
  return ParseInt(name.substr(dash + 1)) ? process : std::nullopt;
}

std::optional<std::string> LocalFile::Read(const std::string& path) { return ReadFile(path); }

static bool WriteWhole(const std::string& path, std::string_view bytes, bool waits) {
  std::error_code error;
  // A failure here needs no check, as open then fails as well.
  fs::create_directories(fs::path(path).parent_path(), error);
  // Counts up for the whole process, so that two threads writing the same path have separate
  // drafts.
  static std::atomic<int> drafts = 0;
  std::string draft = Str(path, ".", getpid(), "-", ++drafts);
  int file = open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (file < 0) return false;
  bool written = true;
  while (written && !bytes.empty()) {
    ssize_t count = write(file, bytes.data(), bytes.size());
    // A short write goes round again with the rest; zero or an error gives up.
    written = count > 0;
    if (written) bytes.remove_prefix(static_cast<std::size_t>(count));
  }
  written = written && (!waits || fsync(file) == 0);
  // close stands first so that it runs even after a failed write.
  written = close(file) == 0 && written;
  if (written) fs::rename(draft, path, error);
  if (written && !error) return true;
  fs::remove(draft, error);
  return false;
}

bool LocalFile::Write(const std::string& path, std::string_view bytes) {
  return WriteWhole(path, bytes, true);
}

bool LocalFile::WriteInPassing(const std::string& path, std::string_view bytes) {
  return WriteWhole(path, bytes, false);
}

bool LocalFile::Remove(const std::string& path) {
  std::error_code error;
  return fs::remove(path, error);
}

bool LocalFile::Exists(const std::string& path) { return IsFile(path); }

bool LocalFile::KeepDamaged(const std::string& path) {
  const std::string aside = NameOfDamaged(path);
  Log::Error(Str(path, " is damaged; it is kept as ", aside));
  std::error_code error;
  // A link gives the same content a second name and leaves the first in place, which a rename
  // would not.
  fs::create_hard_link(path, aside, error);
  if (error) fs::rename(path, aside, error);  // a disk without links
  return !error;
}

void LocalFile::RemoveDrafts(const std::string& folder) {
  std::error_code error;
  std::vector<fs::path> drafts;
  fs::recursive_directory_iterator file(folder, error);
  for (; !error && file != fs::end(file); file.increment(error)) {
    const std::optional<int> writer = WriterOf(file->path().filename());
    // Signal 0 only asks whether the process exists. ESRCH alone means that it is gone: a process
    // of another user answers EPERM and lives. Zero and negative numbers would address whole
    // groups.
    const bool isGone = writer && *writer > 0 && kill(*writer, 0) != 0 && errno == ESRCH;
    if (isGone && file->is_regular_file(error)) drafts.push_back(file->path());
  }
  // Removed after the walk, so that the folders do not change under the iterator.
  for (const fs::path& draft : drafts) fs::remove(draft, error);
}

// "a b" becomes "a_b-" and a hash of the whole name. A name of more than 100 bytes is cut and gets
// a hash, too.
std::string LocalFile::SafeName(std::string_view name) {
  std::string safe;
  for (char c : name.substr(0, 100)) {
    bool plain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
    // A dot at the start is replaced, which rules out "..", and hidden files.
    safe += plain || c == '-' || c == '_' || (c == '.' && !safe.empty()) ? c : '_';
  }
  // Names that only differ in what was replaced stay apart.
  return safe == name && !safe.empty() ? safe : Str(safe, "-", Cache::Hash(name));
}
