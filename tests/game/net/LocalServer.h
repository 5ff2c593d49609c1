#pragma once
// The game server of the repository, started with a memory of its own, or with that of a folder
// which outlives it.
#include <fcntl.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <string>
#include <thread>
#include <utility>

#include "core/DateTime.h"
#include "core/Json.h"
#include "core/Text.h"
#include "game/net/HttpExchange.h"
#include "platform/LocalFile.h"
#include "runtime/scene/Frame.h"
#include "tests/core/RawLine.h"

class LocalServer {
 public:
  explicit LocalServer(const Json& settings = {}, const std::string& folder = "")
      : folder_(folder), isOurs_(folder.empty()) {
    char pattern[] = "/tmp/game_server_XXXXXX";
    if (isOurs_) folder_ = mkdtemp(pattern);
    std::filesystem::create_directories(folder_ + "/content");
    url = Str("http://unix:", folder_, ":");
    Set(settings);
    Start();
    HttpExchange::patience = 2;
  }
  ~LocalServer() {
    HttpExchange::patience = 0;
    Stop();
    if (isOurs_) std::filesystem::remove_all(folder_);
  }
  void Start() {  // also after a stop, where it was
    if (process_ > 0) return;
    int out[2];
    if (pipe(out) != 0) return;
    std::string program =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game_server";
    std::string data = DataFile(), file = folder_ + "/settings.json", game = Str(getpid());
    process_ = fork();
    if (process_ == 0) {
      dup2(out[1], 1);
      execl(program.c_str(), program.c_str(), "--game", game.c_str(), "--data", data.c_str(),
            "--settings", file.c_str(), nullptr);
      _exit(127);
    }
    close(out[1]);
    char line = 0;  // then it can be asked, but a test's first answer must come in time
    if (read(out[0], &line, 1) <= 0 || RawLine(folder_).Ask("GET", "/api/health").empty()) {
      std::fprintf(stderr, "%s didn't start\n", program.c_str());
      std::abort();
    }
    close(out[0]);
  }
  void Stop() {
    if (process_ <= 0) return;
    kill(process_, SIGKILL);
    waitpid(std::exchange(process_, 0), nullptr, 0);
  }

  std::string DataFile() const { return folder_ + "/data.db"; }
  void AddFile(const std::string& path, std::string_view bytes) {
    LocalFile::Write(folder_ + "/content/" + path, bytes);
  }
  // Tournaments, release events and letters follow the wall clock: there are none unless a test
  // asks.
  void Set(Json settings) {
    if (!settings.Has("tournaments")) settings.Set("tournaments", Json::MakeList());
    if (!settings.Has("letters")) settings.Set("letters", false);
    if (!settings.Has("release_events")) settings.Set("release_events", false);
    LocalFile::Write(folder_ + "/settings.json", settings.Write());
  }

  std::string url;

 private:
  std::string folder_;
  bool isOurs_;
  pid_t process_ = 0;
};

// The "time_shift" with which the server's clock starts on a Monday at one, far from the end of
// anything.
inline int ShiftToMonday() {
  const DateTime now = SystemClock::UtcNow();
  const int daysOfTheWeek = (now.DayOfWeek() + 6) % 7;  // that are over
  const DateTime monday = now.Date() + TimeSpan::Days(7 - daysOfTheWeek);
  return static_cast<int>((monday + TimeSpan::Minutes(61) - now).TotalSeconds());
}

// Plays on until something has happened; frames are short, as the server answers in real time.
inline bool PlayUntil(const std::function<bool()>& happened, int frames = 30000) {
  while (!happened()) {
    if (frames-- == 0) return false;
    Frame::Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return true;
}
