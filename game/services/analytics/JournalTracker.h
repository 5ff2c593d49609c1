#pragma once
// The base of the back-ends whose service a desktop doesn't have. What they would upload goes to
// analytics/NAME.jsonl in the data folder instead, one JSON object a line, and no further. A full
// file becomes NAME.old.jsonl in place of the one before.
#include <deque>
#include <string>

#include "game/tracking/PluginObserver.h"
#include "game/tracking/Tracker.h"

class JournalTracker : public Tracker, public PluginObserver {
 public:
  static constexpr std::size_t kMostBytes = 512 << 10;  // of one file

  explicit JournalTracker(std::string name) : name_(std::move(name)) {}
  void Initialize() override;  // what came before has waited for this
  std::string JournalPath(const char* ending = ".jsonl") const;

  PluginObserverManager::ObserverType getType() const override {
    return PluginObserverManager::ObserverType::Tracker;
  }
  std::string pluginName() const override { return name_; }
  std::string errorMessage() const override;
  bool isWorking() const override { return isEventTrackingWorking; }
  bool isInitialized() const override { return initialized_; }

 protected:
  void Record(Json entry);  // with the time

 private:
  static constexpr std::size_t kMostWaiting = 200;
  void WriteWaiting();

  std::string name_;
  std::deque<std::string> waiting_;
  bool initialized_ = false;
};
