#include "runtime/Cache.h"

#include <unistd.h>
#include <xxhash.h>

#include <atomic>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <shared_mutex>
#include <utility>

#include "core/File.h"
#include "core/Log.h"
#include "core/Text.h"

namespace fs = std::filesystem;

namespace {

struct Header {
  char kind[4] = {'S', 'K', 'C', '1'};
  std::uint32_t unused = 0;
  std::uint64_t inputs = 0;
  std::uint64_t bytes = 0;
  std::uint64_t sum = 0;
};

std::mutex mutex;
std::shared_mutex writers;  // locked for good when nothing more is to be written

std::string& Folder() {
  static std::string& folder =  // outlives all threads
      *new std::string(UserFolder("XDG_CACHE_HOME", ".cache"));
  return folder;
}

fs::path PathOf(std::string_view name) {
  std::lock_guard lock(mutex);
  return Folder().empty() ? fs::path() : fs::path(Folder()) / name;
}

}  // namespace

std::string Cache::SetFolder(std::string folder) {
  std::lock_guard lock(mutex);
  return std::exchange(Folder(), std::move(folder));
}

std::uint64_t Cache::Hash(std::string_view inputs, std::uint64_t more) {
  return XXH3_64bits_withSeed(inputs.data(), inputs.size(), more);
}

std::optional<std::string> Cache::Read(std::string_view name, std::uint64_t inputs) {
  fs::path path = PathOf(name);
  if (path.empty()) return std::nullopt;
  std::ifstream file(path, std::ios::binary);
  Header header;
  const Header expected;
  std::error_code error;
  if (!file.read(reinterpret_cast<char*>(&header), sizeof header) ||
      std::memcmp(header.kind, expected.kind, sizeof header.kind) != 0 || header.inputs != inputs ||
      header.bytes + sizeof header != fs::file_size(path, error) || error) {
    return std::nullopt;
  }
  std::string bytes(header.bytes, '\0');
  file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  if (!file || Hash(bytes) != header.sum) return std::nullopt;
  return bytes;
}

void Cache::Write(std::string_view name, std::uint64_t inputs, std::string_view bytes) {
  fs::path path = PathOf(name);
  std::shared_lock writing(writers, std::try_to_lock);
  if (path.empty() || !writing) return;
  std::error_code error;
  fs::create_directories(path.parent_path(), error);
  // Written beside it and then renamed: another game that runs never reads half a file.
  static std::atomic<int> count = 0;
  fs::path draft = path;
  draft += Str('.', getpid(), '.', ++count);
  Header header;
  header.inputs = inputs;
  header.bytes = bytes.size();
  header.sum = Hash(bytes);
  std::ofstream file(draft, std::ios::binary);
  file.write(reinterpret_cast<const char*>(&header), sizeof header);
  file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  file.close();
  if (file) fs::rename(draft, path, error);
  if (!file || error) {
    Log::WarnOnce(Str("Can't write to the cache below ", path.parent_path().string()));
    fs::remove(draft, error);
  }
}

void Cache::Close() { writers.lock(); }
