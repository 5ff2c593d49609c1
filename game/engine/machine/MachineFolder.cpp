#include "game/engine/machine/MachineFolder.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <set>

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/machine/MachineType.h"
#include "runtime/Resources.h"

namespace {

struct Home {
  std::string folder, title, type, mode;
  int number;  // of a type that MachineType.h doesn't list; else 0
};
using Homes = std::map<std::string, Home, std::less<>>;

// By level. Read at first use, perhaps on a thread of the sampler.
const Homes& MachineHomes() {
  static const Homes homes = [] {
    Homes found;
    for (const std::string& name : Resources::List("machines", "/lobby.json")) {
      const std::string folder = "machines/" + name;
      const Json lobby = Json::Parse(Resources::ReadText(folder + "/lobby.json").value_or(""));
      const std::string level = lobby["levelName"].AsText();
      const Home home{folder, lobby["displayName"].AsText(), lobby["machineType"].AsText(),
                      lobby["factoryMode"].AsText(), lobby["machineNumber"].AsInt()};
      const bool isNew = found.emplace(level, home).second;
      if (level.empty() || !isNew) Log::Error(Str(folder, ": no levelName of its own"));
    }
    return found;
  }();
  return homes;
}

std::string LettersOf(std::string_view name) {
  std::string letters = ToLower(Replace(name, "ñ", "n"));  // folders have no accents
  std::erase_if(letters, [](unsigned char c) { return !std::isalnum(c); });
  return letters;
}

}  // namespace

std::vector<std::string> MachineLevels() {
  std::vector<std::string> levels;
  for (const auto& [level, home] : MachineHomes()) levels.push_back(level);
  return levels;
}

std::string MachineFolder(std::string_view level) {
  auto found = MachineHomes().find(level);
  return found == MachineHomes().end() ? Str("machines/", level) : found->second.folder;
}

std::string MachineTitle(std::string_view level) {
  auto found = MachineHomes().find(level);
  return found == MachineHomes().end() ? Str(level) : found->second.title;
}

std::string MachineCalled(std::string_view anyName) {
  const std::string letters = LettersOf(anyName);
  for (const auto& [level, home] : MachineHomes()) {
    if (LettersOf(home.title) == letters || LettersOf(level) == letters) return level;
  }
  return Str(anyName);
}

const EnumNames& NamesOf(MachineType) {
  static const EnumNames names = [] {
    std::string members = kMachineTypes;
    for (const auto& [level, home] : MachineHomes()) {
      if (home.number > 0) members += Str(", ", home.type, " = ", home.number);
    }
    return EnumNames(members, false);
  }();
  return names;
}

std::vector<MachineType> MachineTypes() {
  std::set<MachineType> types;
  for (const auto& [level, home] : MachineHomes()) {
    if (const auto type = ParseEnum<MachineType>(home.type)) types.insert(*type);
  }
  return {types.begin(), types.end()};
}

std::string RulesName(MachineType type, FactoryMode mode) {
  const std::string name = EnumName(type);
  if (MachineHomes().contains(name)) return name;
  for (const auto& [level, home] : MachineHomes()) {
    if (home.type == name && (home.mode.empty() || home.mode == EnumName(mode))) return level;
  }
  return name;
}

bool HasModes(MachineType type) {
  return std::ranges::any_of(MachineHomes(), [name = EnumName(type)](const auto& entry) {
    return entry.second.type == name && !entry.second.mode.empty();
  });
}
