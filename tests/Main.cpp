// Runs each test in a process and a home folder of its own, on all cores: what one test leaves
// behind never reaches another. $TEST_JOBS says how many at a time; --here runs them in this
// process, one after the other, for a debugger. The dice fall alike each time; $TEST_SEED throws
// others. All live far from Greenwich, in a zone that sets its clocks; $TEST_ZONE names another.
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <string>
#include <thread>
#include <unordered_map>
#include <vector>

#include "core/Random.h"
#include "core/Text.h"

// Fontconfig keeps a little for each thread that drew letters. On newer Debians so do SDL3, the
// graphics card's imitation, and the library of instruments with some names, whose stacks end in
// GLib.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libfontconfig\nleak:g_malloc0\nleak:libgallium\nleak:libEGL_mesa\nleak:libSDL3\n";
}

extern "C" void __lsan_do_leak_check() __attribute__((weak));
extern "C" void FcFini() __attribute__((weak));

namespace fs = std::filesystem;

namespace {

// The first to register, so the last to run when a test's process ends: all destructors are done,
// and leaks are told. What the sanitizers would still do, to take their guards off a million
// globals one by one, takes longer than most tests.
bool skipsTheRest = false;  // in a test's process
[[gnu::constructor(101)]] void LeaveQuickly() {
  on_exit(
      [](int status, void*) {
        if (!skipsTheRest) return;
        // What Fontconfig keeps counts as a leak; to see that it is a pardoned one, each test would
        // read the names of the whole program. It won't end while pictures of the game hold fonts.
        if (FcFini && !std::getenv("SKARNHOLT_PICTURES")) FcFini();
        if (__lsan_do_leak_check) __lsan_do_leak_check();  // ends the process if there are any
        std::fflush(nullptr);
        _exit(status);
      },
      nullptr);
}

constexpr int kMostSeconds = 1500;  // for one test, which may be the first to draw all art

std::vector<std::string> AllTests() {
  std::vector<std::string> names;
  const testing::UnitTest& all = *testing::UnitTest::GetInstance();
  for (int i = 0; i < all.total_test_suite_count(); ++i) {
    const testing::TestSuite& suite = *all.GetTestSuite(i);
    for (int j = 0; j < suite.total_test_count(); ++j) {
      names.push_back(Str(suite.name(), ".", suite.GetTestInfo(j)->name()));
    }
  }
  return names;
}

bool Matches(std::string_view pattern, std::string_view name) {
  if (pattern.empty()) return name.empty();
  if (pattern[0] == '*') {
    return Matches(pattern.substr(1), name) || (!name.empty() && Matches(pattern, name.substr(1)));
  }
  return !name.empty() && (pattern[0] == '?' || pattern[0] == name[0]) &&
         Matches(pattern.substr(1), name.substr(1));
}

// As GoogleTest reads it: "Wanted*:Also.*-Not*".
bool IsWanted(const std::string& name) {
  std::string filter = GTEST_FLAG_GET(filter);
  std::size_t minus = filter.find('-');
  auto any = [&](std::string_view patterns) {
    for (std::string_view pattern : Split(patterns, ':')) {
      if (Matches(pattern, name)) return true;
    }
    return false;
  };
  std::string wanted = filter.substr(0, minus);
  return any(wanted.empty() ? "*" : wanted) &&
         (minus == filter.npos || !any(filter.substr(minus + 1)));
}

struct Run {
  std::string name;
  fs::path home;
  std::chrono::steady_clock::time_point since = std::chrono::steady_clock::now();
};

// How long the slow ones took when they last ran. These begin first, so that in the end no core
// waits for one of them.
class SlowTests {
 public:
  explicit SlowTests(fs::path file) : file_(std::move(file)) {
    std::ifstream stored(file_);
    for (std::string name; stored >> name;) stored >> seconds_[name];
  }
  void Sort(std::vector<std::string>& names) const {
    std::ranges::stable_sort(names, std::greater(), [&](const std::string& name) {
      auto found = seconds_.find(name);
      return found == seconds_.end() ? 0 : found->second;
    });
  }
  void Note(const Run& run) {
    const auto took = std::chrono::steady_clock::now() - run.since;
    seconds_.erase(run.name);
    if (took >= std::chrono::seconds(5)) seconds_[run.name] = took / std::chrono::seconds(1);
  }
  void Save() const {
    std::ofstream stored(file_);
    for (const auto& [name, seconds] : seconds_) stored << name << " " << seconds << "\n";
  }

 private:
  fs::path file_;
  std::map<std::string, long> seconds_;
};

// The player's own files are left alone.
int RunHere(const fs::path& home) {
  for (const char* folder : {"HOME", "XDG_DATA_HOME", "XDG_CONFIG_HOME", "XDG_STATE_HOME"}) {
    setenv(folder, home.c_str(), 1);
  }
  setenv("SKARNHOLT_SERVER", "http://127.0.0.1:1", 1);  // not that of a game being played here
  const char* zone = std::getenv("TEST_ZONE");
  setenv("TZ", zone ? zone : "<+1245>-12:45<+1345>,M9.5.0/2:45,M4.1.0/3:45", 1);
  tzset();
  const char* asked = std::getenv("TEST_SEED");
  const int seed = asked ? std::atoi(asked) : 1;
  Random::Rules().Seed(seed);
  Random::Looks().Seed(seed);
  return RUN_ALL_TESTS();
}

// On a terminal, each line takes the place of the last. A log gets none.
void TellOnTerminal(const std::string& line) {
  if (isatty(STDERR_FILENO)) std::cerr << Str("\r", line, "\033[K");
}

pid_t Begin(const Run& run) {
  std::cout.flush();
  pid_t child = fork();
  if (child != 0) return child;
  skipsTheRest = true;
  fs::create_directory(run.home);
  std::string log = run.home / "log";
  if (!std::freopen(log.c_str(), "w", stdout) || dup2(fileno(stdout), fileno(stderr)) < 0) _exit(1);
  alarm(kMostSeconds);
  GTEST_FLAG_SET(filter, run.name);
  std::exit(RunHere(run.home));
}

}  // namespace

int main(int argc, char** argv) {
  GTEST_FLAG_SET(brief, true);  // before it is read
  testing::InitGoogleTest(&argc, argv);
  std::string folder = fs::temp_directory_path() / "skarnholt_XXXXXX";
  if (!mkdtemp(folder.data())) return 1;
  setenv("XDG_CACHE_HOME", (folder + "/cache").c_str(), 0);  // drawn art serves all tests
  bool here = argc > 1 && std::string_view(argv[1]) == "--here";
  if (here || GTEST_FLAG_GET(list_tests)) {
    int failed = RunHere(folder);
    fs::remove_all(folder);
    return failed;
  }

  const char* asked = std::getenv("TEST_JOBS");
  std::size_t jobs =
      std::max(1, asked ? std::atoi(asked) : int(std::thread::hardware_concurrency()));
  std::unordered_map<pid_t, Run> running;
  SlowTests slow(fs::path(std::getenv("XDG_CACHE_HOME")) /
                 Str(fs::path(argv[0]).filename(), ".slow"));
  std::vector<std::string> names = AllTests();
  std::erase_if(names, [](const std::string& name) {
    return !IsWanted(name) || Contains(name, "DISABLED_");
  });
  slow.Sort(names);
  int passed = 0, failed = 0;
  auto tellProgress = [&] {
    TellOnTerminal(Str(fs::path(argv[0]).filename().string(), ": ", passed, " of ", names.size(),
                       " passed", failed ? Str(", ", failed, " failed") : ""));
  };
  auto finishOne = [&] {
    int status = 0;
    auto run = running.extract(wait(&status)).mapped();
    slow.Note(run);
    if (status == 0) {
      ++passed;
    } else {
      ++failed;
      TellOnTerminal("");
      std::ifstream log(run.home / "log");
      std::cout << log.rdbuf();
      std::cout.clear();  // an empty log marks the stream as failed
      if (WIFSIGNALED(status)) {
        std::cout << (WTERMSIG(status) == SIGALRM ? "took too long" : "ended by a signal") << "\n";
      }
      std::cout << "[  FAILED  ] " << run.name << "\n\n";
    }
    fs::remove_all(run.home);
    tellProgress();
  };
  tellProgress();
  for (const std::string& name : names) {
    if (running.size() == jobs) finishOne();
    Run run{name, fs::path(folder) / Replace(name, "/", "_")};
    pid_t child = Begin(run);
    running.emplace(child, std::move(run));
  }
  while (!running.empty()) finishOne();
  slow.Save();
  fs::remove_all(folder);
  TellOnTerminal("");
  std::cout << passed << " passed, " << failed << " failed\n";
  return failed > 0;
}
