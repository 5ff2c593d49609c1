#pragma once
// The one door to analytics. It hands each call to every back-end, which decides for itself which
// events it wants:
//
//   TrackerManager::track(Events::MAX_BET, "Count", "1");
//   TrackerManager::track(Events::LEVEL_UP, Json::MakeMap({{"Current Level", level}}));
//
// On the staff's devices events and charges are dropped until CompanyDevices::TrackingAllowed. A
// back-end that fails is logged and stops neither the others nor the caller.
#include <string_view>
#include <vector>

#include "core/Json.h"
#include "game/tracking/Events.h"

class Tracker;

namespace TrackerManager {

// Not a bool, which would let track(event, "Count", 1) pass for a cached event.
enum class CacheEvent { No, Yes };

void track(std::string_view eventName, Json data = {}, CacheEvent cacheEvent = CacheEvent::No);
void track(std::string_view eventName, std::string_view propertyName, Json propertyValue);
// Only the first time in the life of the process.
void trackOnce(std::string_view eventName);
void trackOnce(std::string_view eventName, std::string_view propertyName, Json propertyValue);
void trackCharge(std::string_view quantity, const Json& data);  // a purchase; its price as text

void identify(std::string_view id);
void superProperty(std::string_view propertyName, std::string_view propertyValue);
void peopleProperty(std::string_view propertyName, std::string_view propertyValue);
void increment(std::string_view eventName, int eventValue);
void peopleIncrement(std::string_view eventName, int eventValue);

void flush();  // sends the cached events, one a task
void clearCache();

// Called in the order in which they were added. One that is destroyed leaves by itself.
void addTracker(Tracker* tracker);
void removeTracker(Tracker* tracker);
const std::vector<Tracker*>& Trackers();
void InitializeTrackers();  // starts their services; a second call does no harm
bool Initialized();

}  // namespace TrackerManager
