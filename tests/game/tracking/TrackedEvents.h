#pragma once
// Hears every analytics event for as long as it lives.
#include <functional>
#include <map>

#include "game/tracking/Tracker.h"
#include "game/tracking/TrackerManager.h"

class TrackedEvents : public Tracker {
 public:
  TrackedEvents() {
    AddEvent(Pattern{"."});
    TrackerManager::addTracker(this);
  }
  using Tracker::trackEvent;
  void trackEvent(std::string_view event, Json& data) override {
    last[std::string(event)] = data;
    ++count[std::string(event)];
    if (onEvent) onEvent(event, data);
  }

  std::map<std::string, Json> last;
  std::map<std::string, int> count;
  std::function<void(std::string_view event, const Json& data)> onEvent;
};
