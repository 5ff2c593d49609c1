#include "game/app/bus/FD.h"

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/logs/D.h"
#include "game/app/singletons/Singletons.h"
#include "platform/Device.h"

namespace {

struct Manager {
  Ref<Component> component;
  IFeature* feature = nullptr;
  FeatureActions actions;
};
std::map<std::string, Manager, std::less<>> managers;
std::map<std::string, bool, std::less<>> switches;  // what the remote settings say
std::map<std::string, Signal<const std::any&>, std::less<>> listeners;

Manager* Find(std::string_view name) {
  auto found = managers.find(name);
  return found != managers.end() && found->second.component ? &found->second : nullptr;
}

}  // namespace

FeatureActions& FD::Register(Component* manager, IFeature* feature) {
  std::string name = Singletons::TypeName(typeid(*manager));
  if (Find(name)) {
    static FeatureActions ignored;
    return ignored = {};
  }
  managers[name] = {manager, feature, {}};
  return managers[name].actions;
}

void FD::DeRegisterManager(std::string_view manager) {
  if (auto found = managers.find(manager); found != managers.end()) managers.erase(found);
}

Component* FD::GetManager(std::string_view name) {
  Manager* manager = Find(name);
  return manager ? manager->component.Get() : nullptr;
}

bool FD::IsAvailable(std::string_view name) {
  Manager* manager = Find(name);
  auto enabled = switches.find(name);
  return manager && (enabled == switches.end() || enabled->second) &&
         manager->feature->IsAvailable();
}

std::any FD::Run(std::string_view name, std::string_view actionName,
                 const Arguments& actionParams) {
  if (!IsAvailable(name)) return {};
  Manager* manager = Find(name);
  auto found = manager->actions.actions_.find(actionName);
  if (found == manager->actions.actions_.end()) return {};
  auto action = found->second;  // the manager may leave meanwhile
  if (actionParams.size() < action.parameters) return {};
  std::any result;
  try {
    result = action.call(manager->component, actionParams);
  } catch (const std::exception& error) {
    D::LogClientError(
        "EV", "fd", Str("FeatureDelegator Exception trying to execute ", name, ":", error.what()));
    return {};
  }
  if (auto heard = listeners.find(Str(name, "_", actionName)); heard != listeners.end()) {
    heard->second.Emit(result);
  }
  return result;
}

Signal<const std::any&>& FD::Listeners(std::string_view manager, std::string_view actionName) {
  return listeners[Str(manager, "_", actionName)];
}

void FD::ApplyFeatures(const Json& features) {
  switches.clear();
  for (const auto& [name, config] : features.Entries()) {
    if (name == "amb") continue;  // read by the ads
    if (!Find(name)) {
      Log::WarnOnce("FD knob feature name received doesn't match with any register manager: " +
                    name);
    }
    switches[name] = IsFeatureEnabled(config);
  }
}

bool FD::IsFeatureEnabled(const Json& config) {
  const Json* here = config.Find(Device::PlatformLetter());
  if (!here) return true;
  float version = (*here)["v"].AsFloat();
  bool newEnough = version <= 0 || version <= ParseFloat(Device::ClientVersion()).value_or(0);
  bool staffOnly = here->Has("allUsers") && !(*here)["allUsers"].AsBool();
  return newEnough && (!staffOnly || CompanyDevices::CompanyDevice());
}
