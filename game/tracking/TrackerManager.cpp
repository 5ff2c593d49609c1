/*
 * Keeps the list of back-ends and repeats each call to all of them in turn. An event either goes
 * out at once or, with CacheEvent::Yes, waits in a queue until flush; the queue is then emptied
 * one event per task, each task asking for the next. The list, the queue and the names already
 * sent once live in one shared FanOut. Back-ends are held as plain pointers that are not owned
 * here.
 */
#include "game/tracking/TrackerManager.h"

#include <algorithm>
#include <deque>
#include <exception>
#include <set>
#include <typeinfo>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/singletons/Singletons.h"
#include "game/app/time/GameThreadingHandler.h"
#include "game/tracking/Tracker.h"

namespace {

struct FanOut {
  // Not owned. ~Tracker removes its own entry, so no pointer outlives its object.
  std::vector<Tracker*> trackers;
  std::deque<Json> cachedEvents;
  // Shared by both forms of trackOnce: a name sent once with a property is not sent later without
  // one.
  std::set<std::string, std::less<>> trackOnceEventsFired;
  bool initialized = false;
};

// Never destroyed: back-ends still sign off while the program ends.
FanOut& TheFanOut() {
  static FanOut* fanOut = new FanOut;
  return *fanOut;
}

template <class Call>
void ToEveryTracker(Call call) {
  const std::vector<Tracker*>& trackers = TheFanOut().trackers;
  // An index survives a call that adds a back-end, where an iterator would dangle if the vector
  // grew. The newcomer is then reached in the same round.
  for (std::size_t i = 0; i < trackers.size(); ++i) {
    Tracker& tracker = *trackers[i];
    // The try is inside the loop so that one failure skips one back-end and not those after it.
    // Exceptions not derived from std::exception pass through.
    try {
      call(tracker);
    } catch (const std::exception& error) {
      Log::Error(Str(Singletons::TypeName(typeid(tracker)), " failed: ", error.what()));
    }
  }
}

// Asked by track and trackCharge. Identities, properties and increments go out without it.
bool IsTrackingAllowed() {
  return !CompanyDevices::CompanyDevice() || CompanyDevices::TrackingAllowed;
}

void ReplayOldestEvent() {
  std::deque<Json>& cached = TheFanOut().cachedEvents;
  // Several flushes may each have a task pending, so a task can find the queue already empty.
  if (cached.empty()) return;  // cleared or flushed meanwhile
  // Taken out of the queue before any back-end runs, since one of them may cache another event or
  // clear the queue.
  Json data = std::move(cached.front());
  cached.pop_front();
  // A copy, so a back-end that changes the data can't change the name seen by the next one. The
  // "eventName" entry itself stays in the data.
  std::string name = data["eventName"].AsText();
  ToEveryTracker([&](Tracker& tracker) {
    Log::Info("GB: tracker: " + Singletons::TypeName(typeid(tracker)));
    Log::Info("GB: eventName: " + name);
    tracker.track(name, data);
  });
  // Asks for the next event only after this one is done: three cached events take three tasks, and
  // the last finds nothing more to ask for.
  TrackerManager::flush();
}

}  // namespace

namespace TrackerManager {

void track(std::string_view eventName, Json data, CacheEvent cacheEvent) {
  if (!IsTrackingAllowed()) return;
  // Back-ends look up and add entries by name, so anything but a map, such as the default
  // argument, becomes an empty map.
  if (!data.IsMap()) data = Json::MakeMap();
  if (cacheEvent == CacheEvent::Yes) {
    // The queue holds only the data, so the name travels inside it until ReplayOldestEvent reads
    // it back.
    data.Set("eventName", eventName);
    TheFanOut().cachedEvents.push_back(std::move(data));
    return;
  }
  // One object serves the whole round, which is how additions by one back-end reach the next.
  ToEveryTracker([&](Tracker& tracker) { tracker.track(eventName, data); });
}

void track(std::string_view eventName, std::string_view propertyName, Json propertyValue) {
  Json data;
  data.Set(propertyName, std::move(propertyValue));
  track(eventName, std::move(data));
}

void trackOnce(std::string_view eventName) {
  // emplace reports true only for a name that is new to the set, and marks it in the same step.
  if (TheFanOut().trackOnceEventsFired.emplace(eventName).second) track(eventName);
}

void trackOnce(std::string_view eventName, std::string_view propertyName, Json propertyValue) {
  if (TheFanOut().trackOnceEventsFired.emplace(eventName).second)
    track(eventName, propertyName, std::move(propertyValue));
}

void trackCharge(std::string_view quantity, const Json& data) {
  if (!IsTrackingAllowed()) return;
  // Goes straight to the back-ends' overrides, past the lists of AddEvent and the counters of
  // Tracker::track.
  ToEveryTracker([&](Tracker& tracker) { tracker.trackCharge(quantity, data); });
}

void identify(std::string_view id) {
  ToEveryTracker([&](Tracker& tracker) { tracker.identify(id); });
}

void superProperty(std::string_view propertyName, std::string_view propertyValue) {
  ToEveryTracker([&](Tracker& tracker) { tracker.superProperty(propertyName, propertyValue); });
}

void peopleProperty(std::string_view propertyName, std::string_view propertyValue) {
  ToEveryTracker([&](Tracker& tracker) { tracker.peopleProperty(propertyName, propertyValue); });
}

void increment(std::string_view eventName, int eventValue) {
  ToEveryTracker([&](Tracker& tracker) { tracker.increment(eventName, eventValue); });
}

void peopleIncrement(std::string_view eventName, int eventValue) {
  ToEveryTracker([&](Tracker& tracker) { tracker.peopleIncrement(eventName, eventValue); });
}

void flush() {
  if (!TheFanOut().cachedEvents.empty()) GameThreadingHandler::Execute(ReplayOldestEvent);
}

void clearCache() { TheFanOut().cachedEvents.clear(); }

void addTracker(Tracker* tracker) {
  std::vector<Tracker*>& trackers = TheFanOut().trackers;
  // A back-end added twice would get each event twice.
  if (std::ranges::find(trackers, tracker) == trackers.end()) trackers.push_back(tracker);
}

void removeTracker(Tracker* tracker) { std::erase(TheFanOut().trackers, tracker); }

const std::vector<Tracker*>& Trackers() { return TheFanOut().trackers; }

void InitializeTrackers() {
  ToEveryTracker([](Tracker& tracker) { tracker.Initialize(); });
  // Set even if a back-end failed to start. One added later is not started until this is called
  // again.
  TheFanOut().initialized = true;
}

bool Initialized() { return TheFanOut().initialized; }

}  // namespace TrackerManager
