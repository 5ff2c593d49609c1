/*
 * Reads which help pages and line pictures a machine has from its rules.json. Current takes the
 * machine type and factory mode from the running engine, and LoadAsset does the reading for any
 * rules name.
 */
#include "game/lobby/help/PaytableDefinition.h"

#include "core/ClassTable.h"
#include "core/Text.h"
#include "game/app/data/JsonRecord.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "runtime/Resources.h"

REGISTER_CLASS(PaytableDefinition)
void PaytableDefinition::Describe(ClassTable<PaytableDefinition>& t) {
  t.Field("pages", &PaytableDefinition::pages);
  t.Field("paytableLines", &PaytableDefinition::paytableLines);
}

PaytableDefinition PaytableDefinition::Current() {
  const SlotsEngine* engine = SlotsEngine::Instance();
  // Without an engine or a machine this gives the default record, which has the three standard
  // pages and no line types.
  if (!engine || !engine->machine()) return {};
  return LoadAsset(RulesName(engine->machine()->type, engine->factoryMode()));
}

PaytableDefinition PaytableDefinition::LoadAsset(const std::string& rulesName) {
  PaytableDefinition definition;
  JsonRecord::Read(definition, Resources::ReadJson(MachineFolder(rulesName) +
                                                   "/rules.json")["lobby"]["paytable"]);
  return definition;
}
