#pragma once
// For tests and benchmarks that go through every machine, by the names in MachineLevels.
#include <string>

#include "core/Json.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/MachineSampler.h"
#include "runtime/Resources.h"

inline SampleOrder SampleOrderFor(const std::string& level) {
  const Json& lobby = Resources::ReadJson(MachineFolder(level) + "/lobby.json");
  return {.type = ParseEnum<MachineType>(lobby["machineType"].AsText()).value(),
          .mode = ParseEnum<FactoryMode>(lobby["factoryMode"].AsText()).value_or(FactoryMode{})};
}
