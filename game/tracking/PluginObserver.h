#pragma once
// How the wrappers of outside services are doing, for the staff. A wrapper is listed for as long as
// it lives.
#include <map>
#include <string>

namespace PluginObserverManager {
enum class ObserverType { Tracker, AdNetwork, TrackerAndAdNetwork, PurchaseBridge };

// The `errorMessage` of each by its name. What is both tracker and ad network counts as either.
std::map<std::string, std::string> Status(ObserverType type);
inline bool isPurchaseValidationWorking = true;  // as the server answered last
}  // namespace PluginObserverManager

class PluginObserver {
 public:
  PluginObserver();
  PluginObserver(const PluginObserver&) = delete;
  virtual ~PluginObserver();

  virtual PluginObserverManager::ObserverType getType() const = 0;
  virtual std::string pluginName() const = 0;
  virtual std::string errorMessage() const = 0;  // says how it is, also when all is well
  virtual bool isWorking() const = 0;
  virtual bool isInitialized() const = 0;
};
