#include "core/File.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdlib>

#include "core/Text.h"

bool IsFile(const std::string& path) {
  struct stat facts{};
  return stat(path.c_str(), &facts) == 0 && S_ISREG(facts.st_mode);
}

// Not by a stream, which takes 8 KB from the heap and copies each byte twice: at its start the game
// reads hundreds of small files.
std::optional<std::string> ReadFile(const std::string& path) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return std::nullopt;
  struct stat facts{};
  std::string bytes(fstat(file, &facts) == 0 ? facts.st_size + 1 : 1, '\0');
  std::size_t size = 0;
  ssize_t count = 0;
  while ((count = read(file, bytes.data() + size, bytes.size() - size)) > 0) {
    size += count;
    if (size == bytes.size()) bytes.resize(2 * size);  // it grows, or doesn't tell its size
  }
  close(file);
  if (count < 0) return std::nullopt;
  bytes.resize(size);
  return bytes;
}

std::string UserFolder(const char* variable, const char* belowHome) {
  const char* set = std::getenv(variable);
  if (set && *set == '/') return Str(set, "/skarnholt");
  const char* home = std::getenv("HOME");
  return Str(home && *home ? home : ".", "/", belowHome, "/skarnholt");
}

std::string NameOfDamaged(const std::string& path) {
  std::string name = path + ".damaged";
  for (int number = 2; access(name.c_str(), F_OK) == 0; ++number) {
    name = Str(path, ".damaged", number);
  }
  return name;
}

void SyncFolder(const std::string& folder) {
  const int opened = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (opened < 0) return;
  fsync(opened);
  close(opened);
}
