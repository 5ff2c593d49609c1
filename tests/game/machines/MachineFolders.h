#pragma once
// Every machine that has a folder, for the tests and benchmarks that go through them all.
#include <string>
#include <vector>

#include "core/Json.h"
#include "core/Text.h"
#include "game/engine/machine/MachineSampler.h"
#include "runtime/Resources.h"

inline std::vector<std::string> MachineFolders() {
  return Resources::List("machines", "/lobby.json");
}

inline SampleOrder SampleOrderFor(const std::string& folder) {
  const Json& lobby = Resources::ReadJson(Str("machines/", folder, "/lobby.json"));
  return {.type = ParseEnum<MachineType>(lobby["machineType"].AsText()).value(),
          .mode = ParseEnum<FactoryMode>(lobby["factoryMode"].AsText()).value_or(FactoryMode{})};
}
