#pragma once
// While this lives, no file grows beyond a size: a full disk, as near as a test can get without
// being root.
#include <sys/resource.h>

#include <csignal>

class NoRoom {
 public:
  explicit NoRoom(rlim_t bytes) {
    std::signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &former_);
    rlimit limit{bytes, former_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
  }
  ~NoRoom() { setrlimit(RLIMIT_FSIZE, &former_); }

 private:
  rlimit former_;
};
