#include "platform/LocalFile.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "core/Text.h"
#include "runtime/Cache.h"

namespace fs = std::filesystem;

std::optional<std::string> LocalFile::Read(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::ostringstream bytes;
  if (!file || !(bytes << file.rdbuf())) return std::nullopt;
  return std::move(bytes).str();
}

bool LocalFile::Write(const std::string& path, std::string_view bytes) {
  std::error_code error;
  fs::create_directories(fs::path(path).parent_path(), error);
  static std::atomic<int> drafts = 0;
  std::string draft = Str(path, ".", getpid(), "-", ++drafts);
  int file = open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (file < 0) return false;
  bool written = true;
  while (written && !bytes.empty()) {
    ssize_t count = write(file, bytes.data(), bytes.size());
    written = count > 0;
    if (written) bytes.remove_prefix(static_cast<std::size_t>(count));
  }
  written = written && fsync(file) == 0;
  written = close(file) == 0 && written;
  if (written) fs::rename(draft, path, error);
  if (written && !error) return true;
  fs::remove(draft, error);
  return false;
}

bool LocalFile::Remove(const std::string& path) {
  std::error_code error;
  return fs::remove(path, error);
}

bool LocalFile::Exists(const std::string& path) {
  std::error_code error;
  return fs::is_regular_file(path, error);
}

std::string LocalFile::SafeName(std::string_view name) {
  std::string safe;
  for (char c : name.substr(0, 100)) {
    bool plain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
    safe += plain || c == '-' || c == '_' || (c == '.' && !safe.empty()) ? c : '_';
  }
  // Names that only differ in what was replaced stay apart.
  return safe == name && !safe.empty() ? safe : Str(safe, "-", Cache::Hash(name));
}
