/*
 * Keeps analytics entries as JSON lines in memory and appends them to a journal file once the
 * tracker is initialized. Record stamps and queues an entry; both it and Initialize call
 * WriteWaiting, which empties the queue.
 */
#include "game/services/analytics/JournalTracker.h"

#include <filesystem>
#include <fstream>

#include "core/DateTime.h"
#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "platform/Device.h"

void JournalTracker::Initialize() {
  initialized_ = true;
  WriteWaiting();
}

std::string JournalTracker::JournalPath(const char* ending) const {
  return Str(Device::DataFolder(), "/analytics/", ToLower(name_), ending);
}

std::string JournalTracker::errorMessage() const {
  if (!initialized_) return "Not initialized!";
  return Str(
      "Plugin initialized. ",
      isWorking() ? "Event Tracking is working correctly. " : "Event Tracking is not being used. ",
      PluginObserverManager::isPurchaseValidationWorking ? ""
                                                         : "Purchase validation not working. ");
}

void JournalTracker::Record(Json entry) {
  entry.Set("time", GameClock::UtcNow().ToText("yyyy-MM-dd HH:mm:ss"));
  // Nothing empties the queue before Initialize, so at 200 entries the oldest gives way.
  if (waiting_.size() == kMostWaiting) waiting_.pop_front();
  waiting_.push_back(entry.Write());
  if (initialized_) WriteWaiting();
}

// What the disk refuses is lost without a word: no player should hear of analytics.
void JournalTracker::WriteWaiting() {
  namespace fs = std::filesystem;
  fs::path path = JournalPath();
  for (; !waiting_.empty(); waiting_.pop_front()) {
    std::error_code failed;
    std::uintmax_t size = fs::file_size(path, failed);
    // An unreadable size is taken for a missing file. Creating the folder sets the error code
    // anew, so the write below can go ahead. Otherwise 524,200 bytes and an 88-byte entry reach
    // the limit of 524,288, and the file is moved first.
    if (failed)
      fs::create_directories(path.parent_path(), failed);
    else if (size + waiting_.front().size() >= kMostBytes)
      fs::rename(path, JournalPath(".old.jsonl"), failed);
    if (!failed) std::ofstream(path, std::ios::app) << waiting_.front() << '\n';
  }
}
