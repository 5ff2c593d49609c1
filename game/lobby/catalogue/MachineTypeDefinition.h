#pragma once
// What the screens of all machines of one type have in common: the part "lobby" of
// machines/TITLE/rules.json.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineTypeFwd.h"

struct MachineTypeDefinition {
  static void Describe(ClassTable<MachineTypeDefinition>& t);
  // All defaults when it has none.
  static const MachineTypeDefinition& Get(MachineType type, FactoryMode mode = {});
  static const MachineTypeDefinition& Current();  // of the machine that is played

  // Templates.
  std::vector<std::string> freeSpinUITemplates, additionalUITemplates;
  std::string freeSpinStatusUI;
  std::vector<std::string> reelFX;
  std::string winBoxFXDefinition;
  bool hasAssetBundle = false;  // its art comes from the content server
};
