#pragma once
// A disk that forgets what was never synced, as a power cut makes it. For the files of one folder,
// without those below it:
//
//   PowerCut disk(folder);   also hears the processes that are forked from now on
//   ...                      somebody writes, and is killed or closes the files
//   disk.Strike();           the folder holds what a power cut would have left
//
// It hears every sync of this program, SQLite's too, and keeps what the file held then in a folder
// beside the other. A new name is kept with its file's own sync; one that was changed or removed,
// only with its folder's.
#include <fcntl.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <mutex>
#include <string>

#include "core/Text.h"

class PowerCut {
 public:
  explicit PowerCut(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    watched_ = std::filesystem::canonical(folder);
    kept_ = watched_.string() + ".disk";
    BeginAnew();
  }
  ~PowerCut() {
    watched_.clear();
    std::filesystem::remove_all(kept_);
  }
  PowerCut(const PowerCut&) = delete;

  // The system writes some files by itself in time; those for which `isLucky` holds.
  void Strike(const std::function<bool()>& isLucky = [] { return false; }) {
    Names names = ReadNames();
    for (const auto& [name, id] : NamesNow()) {
      if (isLucky()) {
        Keep(watched_ / name, id);
        names[name] = id;
      }
      std::filesystem::remove(watched_ / name);
    }
    for (const auto& [name, id] : names) {
      std::ofstream(watched_ / name);  // whose contents were never synced is empty
      std::error_code never;
      std::filesystem::copy_file(kept_ / id, watched_ / name,
                                 std::filesystem::copy_options::overwrite_existing, never);
    }
    BeginAnew();
  }

  // False for files that are none of ours. The others needn't wait for the real disk.
  static bool Hear(int file) {
    if (watched_.empty()) return false;
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    std::error_code error;
    const auto path = std::filesystem::read_symlink(Str("/proc/self/fd/", file), error);
    if (path == watched_) WriteNames(NamesNow());
    if (path == watched_) return true;
    if (path.parent_path() != watched_ || !std::filesystem::exists(path, error)) return false;
    const std::string id = IdOf(path);
    Keep(path, id);
    Names names = ReadNames();
    if (names.try_emplace(path.filename(), id).second) WriteNames(names);
    return true;
  }

 private:
  using Names = std::map<std::string, std::string>;  // and the files that have them

  static void BeginAnew() {
    std::filesystem::remove_all(kept_);
    std::filesystem::create_directories(kept_);
    for (const auto& [name, id] : NamesNow()) Keep(watched_ / name, id);
    WriteNames(NamesNow());
  }

  // Numbers of files are given anew, but not in the same moment.
  static std::string IdOf(const std::filesystem::path& path) {
    struct statx facts{};
    statx(AT_FDCWD, path.c_str(), 0, STATX_INO | STATX_BTIME, &facts);
    return Str(facts.stx_ino, "-", facts.stx_btime.tv_sec, "-", facts.stx_btime.tv_nsec);
  }

  static Names NamesNow() {
    Names names;
    for (const auto& entry : std::filesystem::directory_iterator(watched_)) {
      if (entry.is_regular_file()) names[entry.path().filename()] = IdOf(entry.path());
    }
    return names;
  }

  static Names ReadNames() {
    Names names;
    std::ifstream list(kept_ / "names");
    for (std::string id, name; list >> id && std::getline(list >> std::ws, name);) names[name] = id;
    return names;
  }

  // Whole or not at all: the writer may be killed here, too.
  static void Replace(const std::string& name,
                      const std::function<void(const std::string&)>& write) {
    const std::string draft = kept_ / "draft";
    write(draft);
    std::filesystem::rename(draft, kept_ / name);
  }
  static void WriteNames(const Names& names) {
    Replace("names", [&](const std::string& draft) {
      std::ofstream list(draft);
      for (const auto& [name, id] : names) list << id << " " << name << "\n";
    });
  }
  static void Keep(const std::filesystem::path& file, const std::string& id) {
    Replace(id, [&](const std::string& draft) {
      std::filesystem::copy_file(file, draft, std::filesystem::copy_options::overwrite_existing);
    });
  }

  static inline std::filesystem::path watched_, kept_;
};

// In place of the system's, for this program and its libraries.
extern "C" {
[[gnu::used]] inline int fsync(int file) {
  return PowerCut::Hear(file) ? 0 : static_cast<int>(syscall(SYS_fsync, file));
}
[[gnu::used]] inline int fdatasync(int file) {
  return PowerCut::Hear(file) ? 0 : static_cast<int>(syscall(SYS_fdatasync, file));
}
}
