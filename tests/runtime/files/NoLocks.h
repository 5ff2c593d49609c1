#pragma once
// While this lives, no file can be locked, as on some network drives.
#include <fcntl.h>
#include <sys/file.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cerrno>
#include <cstdarg>

class NoLocks {
 public:
  explicit NoLocks(int error) { error_ = error; }
  ~NoLocks() { error_ = 0; }
  NoLocks(const NoLocks&) = delete;

  static int Control(int file, int command, void* argument) {
    const bool isLock = command == F_SETLK || command == F_SETLKW || command == F_GETLK;
    if (!isLock || !error_) return static_cast<int>(syscall(SYS_fcntl, file, command, argument));
    errno = error_;
    return -1;
  }

 private:
  static inline int error_ = 0;
};

// In place of the system's, for this program and its libraries.
extern "C" {
[[gnu::used]] inline int fcntl(int file, int command, ...) {
  std::va_list rest;
  va_start(rest, command);
  void* argument = va_arg(rest, void*);
  va_end(rest);
  return NoLocks::Control(file, command, argument);
}
[[gnu::used]] inline int fcntl64(int file, int command, ...) {
  std::va_list rest;
  va_start(rest, command);
  void* argument = va_arg(rest, void*);
  va_end(rest);
  return NoLocks::Control(file, command, argument);
}
}
