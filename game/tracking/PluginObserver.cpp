#include "game/tracking/PluginObserver.h"

#include <vector>

// Never destroyed: wrappers still sign off while the program ends.
static std::vector<const PluginObserver*>& Observers() {
  static auto* observers = new std::vector<const PluginObserver*>;
  return *observers;
}

PluginObserver::PluginObserver() { Observers().push_back(this); }
PluginObserver::~PluginObserver() { std::erase(Observers(), this); }

std::map<std::string, std::string> PluginObserverManager::Status(ObserverType type) {
  bool takesBoth = type == ObserverType::Tracker || type == ObserverType::AdNetwork;
  std::map<std::string, std::string> status;
  for (const PluginObserver* observer : Observers()) {
    ObserverType its = observer->getType();
    if (its == type || (takesBoth && its == ObserverType::TrackerAndAdNetwork))
      status[observer->pluginName()] = observer->errorMessage();
  }
  return status;
}
