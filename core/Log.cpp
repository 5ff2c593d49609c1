#include "core/Log.h"

#include <atomic>
#include <cstdio>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <unordered_set>
#include <vector>

#include "core/LogPause.h"

namespace {

thread_local int pauses = 0;

using Listener = std::function<void(LogLevel, std::string_view)>;

struct State {
  std::mutex mutex;
  std::map<int, std::shared_ptr<Listener>> listeners;
  int lastListener = 0;
  std::unordered_set<std::string> warned;
  std::atomic<bool> quiet = false;
};

// Never destroyed: other static objects log until the very end.
State& Shared() {
  static State& state = *new State;
  return state;
}

void Write(LogLevel level, std::string_view text) {
  if (pauses > 0) return;
  State& state = Shared();
  if (!state.quiet) {
    constexpr std::string_view kPrefix[] = {"", "Warning: ", "Error: "};
    std::string line(kPrefix[static_cast<int>(level)]);
    line.append(text) += '\n';
    std::fwrite(line.data(), 1, line.size(), stderr);  // one call, so that lines stay whole
  }
  // Called without the lock: a listener may log, listen or leave.
  std::vector<std::shared_ptr<Listener>> listeners;
  {
    std::lock_guard lock(state.mutex);
    for (const auto& [number, listener] : state.listeners) listeners.push_back(listener);
  }
  for (const auto& listener : listeners) (*listener)(level, text);
}

}  // namespace

void Log::Info(std::string_view text) { Write(LogLevel::Info, text); }
void Log::Warning(std::string_view text) { Write(LogLevel::Warning, text); }
void Log::Error(std::string_view text) { Write(LogLevel::Error, text); }

void Log::WarnOnce(std::string_view text) {
  if (pauses > 0) return;
  {
    std::lock_guard lock(Shared().mutex);
    if (!Shared().warned.emplace(text).second) return;
  }
  Warning(text);
}

void Log::Quiet(bool quiet) { Shared().quiet = quiet; }

int Log::Listen(std::function<void(LogLevel, std::string_view)> listener) {
  std::lock_guard lock(Shared().mutex);
  int number = ++Shared().lastListener;
  Shared().listeners.emplace(number, std::make_shared<Listener>(std::move(listener)));
  return number;
}

void Log::Unlisten(int listener) {
  std::lock_guard lock(Shared().mutex);
  Shared().listeners.erase(listener);
}

LogPause::LogPause() { ++pauses; }
LogPause::~LogPause() { --pauses; }
