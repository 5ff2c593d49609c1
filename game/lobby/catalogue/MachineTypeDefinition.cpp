#include "game/lobby/catalogue/MachineTypeDefinition.h"

#include <map>

#include "core/ClassTable.h"
#include "game/app/data/JsonRecord.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/RulesName.h"
#include "runtime/Resources.h"

REGISTER_CLASS(MachineTypeDefinition)
void MachineTypeDefinition::Describe(ClassTable<MachineTypeDefinition>& t) {
  t.Field("freeSpinUITemplates", &MachineTypeDefinition::freeSpinUITemplates)
      .Field("additionalUITemplates", &MachineTypeDefinition::additionalUITemplates)
      .Field("freeSpinStatusUI", &MachineTypeDefinition::freeSpinStatusUI)
      .Field("reelFX", &MachineTypeDefinition::reelFX)
      .Field("winBoxFXDefinition", &MachineTypeDefinition::winBoxFXDefinition)
      .Field("hasAssetBundle", &MachineTypeDefinition::hasAssetBundle);
}

const MachineTypeDefinition& MachineTypeDefinition::Get(MachineType type, FactoryMode mode) {
  static std::map<std::string, MachineTypeDefinition> definitions;
  auto [entry, isNew] = definitions.try_emplace(RulesName(type, mode));
  if (isNew && type != MachineType::None) {
    JsonRecord::Read(entry->second,
                     Resources::ReadJson(MachineFolder(entry->first) + "/rules.json")["lobby"]);
  }
  return entry->second;
}

const MachineTypeDefinition& MachineTypeDefinition::Current() {
  const SlotMachine* machine = SlotsEngine::Instance()->machine();
  return Get(machine ? machine->type : MachineType::None, SlotsEngine::Instance()->factoryMode());
}
