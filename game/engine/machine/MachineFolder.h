#pragma once
// Each machine lies in one folder, which bears the name that players know. What is stored and sent
// knows the machine by its level's name, which its lobby.json states and which never changes:
//
//   MachineFolder("Zuviviva")          "machines/CoconutCatapult"
//   MachineCalled("coconut catapult")  "Zuviviva"
#include <string>
#include <string_view>
#include <vector>

#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineTypeFwd.h"

std::vector<std::string> MachineLevels();           // sorted
std::string MachineFolder(std::string_view level);  // "machines/NAME" where there is no such level
std::string MachineTitle(std::string_view level);   // none: the name itself
std::string MachineCalled(std::string_view anyName);  // by title or level; none: the name itself

std::vector<MachineType> MachineTypes();  // of all levels, by number

// A machine's rules lie in the folder of its level. Most levels bear the name of their type; where
// one doesn't, or several share a type, lobby.json says whose rules it plays by.
std::string RulesName(MachineType type, FactoryMode mode = {});
bool HasModes(MachineType type);  // several games share it, and a FactoryMode tells them apart
