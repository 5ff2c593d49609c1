#include "core/File.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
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

// Some network drives know no locks, and others none for folders: then a file in this computer's
// memory is locked instead.
bool LockFile(int file, bool waits) {
  int result = 0;
  while ((result = flock(file, waits ? LOCK_EX : LOCK_EX | LOCK_NB)) != 0 && errno == EINTR) {
  }
  if (result == 0 || errno == EWOULDBLOCK) return result == 0;
  struct stat facts{};
  if (fstat(file, &facts) != 0) return true;
  const std::string name =
      Str("/dev/shm/skarnholt-", getuid(), "-", facts.st_dev, "-", facts.st_ino);
  const int standIn = open(name.c_str(), O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600);
  struct flock all{};
  all.l_type = F_WRLCK;
  while ((result = fcntl(standIn, waits ? F_SETLKW : F_SETLK, &all)) != 0 && errno == EINTR) {
  }
  return result == 0 || (errno != EACCES && errno != EAGAIN);
}

void SyncFolder(const std::string& folder) {
  const int opened = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (opened < 0) return;
  fsync(opened);
  close(opened);
}
