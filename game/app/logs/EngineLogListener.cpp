/*
 * Collects errors from the log in a short queue, under a lock that writers and readers share.
 */
#include "game/app/logs/EngineLogListener.h"

#include <deque>
#include <mutex>

#include "core/Log.h"
#include "game/app/config/CompanyDevices.h"

namespace {
std::mutex entriesLock;  // errors come from any thread
std::deque<std::string> entries;
}  // namespace

void EngineLogListener::RegisterForLogs() {
  static bool registered = false;
  // The flag is set only after the device check, so a refused call doesn't block a later one.
  if (registered || !CompanyDevices::CompanyDevice()) return;
  registered = true;
  Log::Listen([](LogLevel level, std::string_view text) {
    if (level != LogLevel::Error) return;
    std::lock_guard lock(entriesLock);
    // Only a repeat of the newest entry is dropped: A, A, B, A is kept as A, B, A.
    if (!entries.empty() && entries.back() == text) return;
    if (entries.size() == MAX_LOGS) entries.pop_front();
    entries.emplace_back(text);
  });
}

std::vector<std::string> EngineLogListener::Entries() {
  std::lock_guard lock(entriesLock);
  return {entries.begin(), entries.end()};
}
