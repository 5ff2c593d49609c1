#pragma once
// Every machine that has a folder, for the tests and benchmarks that go through them all.
#include <filesystem>
#include <set>
#include <string>

#include "core/Json.h"
#include "core/Text.h"
#include "game/engine/machine/MachineSampler.h"
#include "runtime/Resources.h"

inline std::set<std::string> MachineFolders() {
  std::set<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(Resources::Root() + "/machines")) {
    if (exists(entry.path() / "lobby.json")) names.insert(entry.path().filename());
  }
  return names;
}

inline SampleOrder SampleOrderFor(const std::string& folder) {
  const Json& lobby = Resources::ReadJson(Str("machines/", folder, "/lobby.json"));
  return {.type = ParseEnum<MachineType>(lobby["machineType"].AsText()).value(),
          .mode = ParseEnum<FactoryMode>(lobby["factoryMode"].AsText()).value_or(FactoryMode{})};
}
